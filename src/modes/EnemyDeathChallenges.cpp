#include "modes/EnemyDeathChallenges.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"

AIActor* EnemyDeathChallenges::FindKilled(bool fatal, HealthHaver* target) {
    if (!fatal || !target || target->IsBoss()) return nullptr;
    AIActor* enemy = target->aiActor();
    if (!enemy || !enemy->IsNormalEnemy) return nullptr;
    for (const char* spared : {"Rozidivuva", "Zerovoze", "Poislet"})
        if (enemy->Name().starts_with(spared)) return nullptr;
    return enemy;
}
