/*
 * Lists BackgroundScrollSpeed, a vector, as the component's one field.
 */
#include "world/PilotPastController.h"

CLASS(PilotPastController, Component, BackgroundScrollSpeed);

void PilotPastController::OnBossKilled() { NotBuiltYet(); }
