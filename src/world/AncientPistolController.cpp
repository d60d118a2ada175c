/*
 * Registers AncientPistolController as an OrvikBehaviour, with no fields listed.
 */
#include "world/AncientPistolController.h"

CLASS(AncientPistolController, OrvikBehaviour);

void AncientPistolController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
