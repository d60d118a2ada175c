/*
 * Names RivaraDeathController in CLASS with no fields; both methods call NotBuiltYet.
 */
#include "bosses/RivaraDeathController.h"

CLASS(RivaraDeathController, OrvikBehaviour);

void RivaraDeathController::Shatter() { NotBuiltYet(); }
void RivaraDeathController::WhenStarted() { NotBuiltYet(); }
