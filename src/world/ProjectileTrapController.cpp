/*
 * Lists the module, direction, effect and shooting point, and overrides BasicTrapController's
 * TriggerTrap.
 */
#include "world/ProjectileTrapController.h"

CLASS(ProjectileTrapController, BasicTrapController, projectileModule, shootDirection, shootVfx, shootPoint);

void ProjectileTrapController::TriggerTrap(SpeculativeRigidbody* target) { NotBuiltYet(); }
