#include "actors/AIActor.h"

void AIActor::PreDeath(Vector2 finalDamageDirection) { NotBuiltYet(); }
void AIActor::PreDeathSyncPoint(Vector2 finalDamageDirection) { NotBuiltYet(); }
void AIActor::Die(Vector2 finalDamageDirection) { NotBuiltYet(); }
void AIActor::ForceDeath(Vector2 finalDamageDirection, bool allowCorpse, bool needNetSanyc) { NotBuiltYet(); }
void AIActor::ClientDie(bool destroyMonster, int assignedCurrencyToDrop, bool canDropCurrency,
                        Vector2 finalDamageDirection) {
    NotBuiltYet();
}
void AIActor::EraseFromExistence(bool suppressDeathSounds, bool needSync) { NotBuiltYet(); }
void AIActor::EraseFromExistenceWithRewards(bool suppressDeathSounds) { NotBuiltYet(); }
void AIActor::Transmogrify(AIActor* enemyPrefab, GameObject* effectVFX) { NotBuiltYet(); }
