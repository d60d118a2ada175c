/*
 * Registers the corpse with all its public fields: animations, enemy, offsets, times and the
 * room-clear switch. The actor comes separately, through Init.
 */
#include "bosses/CorpseSpawnController.h"

CLASS(CorpseSpawnController, OrvikBehaviour, PrespawnAnim, SpawnAnim, EnemyGuid, LeftSpawnOffset, RightSpawnOffset,
      PrespawnTime, AdditionalPrespawnTime, CancelOnRoomClear);

void CorpseSpawnController::Init(AIActor* aiActor) { NotBuiltYet(); }
void CorpseSpawnController::EachFrame() { NotBuiltYet(); }
void CorpseSpawnController::WhenDestroyed() { NotBuiltYet(); }
