/*
 * Names VadedurodoDeathController in CLASS with no fields; both hooks call NotBuiltYet.
 */
#include "bosses/VadedurodoDeathController.h"

CLASS(VadedurodoDeathController, OrvikBehaviour);

void VadedurodoDeathController::WhenStarted() { NotBuiltYet(); }
void VadedurodoDeathController::WhenDestroyed() { NotBuiltYet(); }
