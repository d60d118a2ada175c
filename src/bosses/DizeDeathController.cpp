/*
 * Registers the death controller, which has no fields to list.
 */
#include "bosses/DizeDeathController.h"

CLASS(DizeDeathController, OrvikBehaviour);

void DizeDeathController::WhenStarted() { NotBuiltYet(); }
void DizeDeathController::WhenDestroyed() { NotBuiltYet(); }
