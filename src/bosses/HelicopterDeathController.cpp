/*
 * Names HelicopterDeathController in CLASS with OrvikBehaviour as its base; both hooks call
 * NotBuiltYet.
 */
#include "bosses/HelicopterDeathController.h"

CLASS(HelicopterDeathController, OrvikBehaviour);

void HelicopterDeathController::WhenStarted() { NotBuiltYet(); }
void HelicopterDeathController::WhenDestroyed() { NotBuiltYet(); }
