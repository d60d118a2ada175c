/*
 * Names TrapSpawnerController in CLASS with the trap, its effect, and the places and times for
 * both.
 */
#include "bosses/TrapSpawnerController.h"

CLASS(TrapSpawnerController, OrvikBehaviour, Trap, PoofVfx, RoomPositionOffsets, SpawnDelays, VfxOffset, VfxLeadTime,
      AdditionalTriggerDelayTime, SpawnOnIntroFinished, DestroyOnDeath);

void TrapSpawnerController::WhenStarted() { NotBuiltYet(); }
void TrapSpawnerController::WhenDestroyed() { NotBuiltYet(); }
