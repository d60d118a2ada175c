/*
 * Decides which kills count for the challenges that react to them; an enemy without a
 * ChallengePart counts, provided it passes the other tests.
 */
#include "modes/EnemyDeathChallenges.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"

CLASS(ChallengePart, Component, GhostChance, DiesInPeace);

AIActor* EnemyDeathChallenges::FindKilled(bool fatal, HealthHaver* target) {
    if (!fatal || !target || target->IsBoss()) return nullptr;
    AIActor* enemy = target->aiActor();
    if (!enemy || !enemy->IsNormalEnemy) return nullptr;
    const auto* part = enemy->GetComponent<ChallengePart>();
    return part && part->DiesInPeace ? nullptr : enemy;
}
