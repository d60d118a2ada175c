/*
 * Names the dancers and their floors to CLASS, without OnPanic.
 */
#include "world/NightclubCrowdController.h"

CLASS(NightclubCrowdController, Component, Dancers, DanceFloors);
