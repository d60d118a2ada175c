/*
 * Names RozidivuvaBodyPickupController in CLASS with center and buffEffect; both hooks call
 * NotBuiltYet.
 */
#include "bosses/RozidivuvaBodyPickupController.h"

CLASS(RozidivuvaBodyPickupController, OrvikBehaviour, center, buffEffect);

void RozidivuvaBodyPickupController::WhenStarted() { NotBuiltYet(); }
void RozidivuvaBodyPickupController::WhenDestroyed() { NotBuiltYet(); }
