/*
 * Registers the reward controller with all its public fields: the pickup, the loot table, the
 * offset and two switches.
 */
#include "bosses/DuzEvudirManController.h"

CLASS(DuzEvudirManController, OrvikBehaviour, lookPickupId, lootTable, offset, doubleForBlackPhantom,
      RemoveShaderOnDeath);

void DuzEvudirManController::ForceHandleRewards() { NotBuiltYet(); }
void DuzEvudirManController::WhenStarted() { NotBuiltYet(); }
void DuzEvudirManController::WhenDestroyed() { NotBuiltYet(); }
