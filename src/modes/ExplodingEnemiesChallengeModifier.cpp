/*
 * Sets off an explosion at the centre of each enemy whose death FindKilled accepts. The damage
 * events of the own players lead to HandleDamage, which explodes on this machine first and in
 * multiplayer then reports it through the enemy's network state.
 */
#include "modes/ExplodingEnemiesChallengeModifier.h"

#include "actors/AIActor.h"
#include "combat/shots/ExplosionData.h"
#include "engine/net/Network.h"
#include "modes/EnemyDeathChallenges.h"
#include "net/GameNetPortal.h"
#include "net/MonsterStateNbe.h"
#include "net/NetProcessMgr.h"
#include "player/PlayerController.h"
#include "world/explosions/Exploder.h"

CLASS(ExplodingEnemiesChallengeModifier, ChallengeModifier, explosion);

void ExplodingEnemiesChallengeModifier::WhenStarted() {
    for (PlayerController* player : OwnPlayers())
        player->OnAnyEnemyReceivedDamage.Add<&ExplodingEnemiesChallengeModifier::HandleDamage>(this);
}
void ExplodingEnemiesChallengeModifier::WhenDestroyed() {
    // Mirrors WhenStarted, so that the players hold no handler of a destroyed modifier.
    for (PlayerController* player : OwnPlayers())
        player->OnAnyEnemyReceivedDamage.Remove<&ExplodingEnemiesChallengeModifier::HandleDamage>(this);
}

void ExplodingEnemiesChallengeModifier::HandleDamage(float, bool fatal, HealthHaver* target) {
    const AIActor* enemy = EnemyDeathChallenges::FindKilled(fatal, target);
    if (!enemy) return;
    Exploder::Explode(enemy->CenterPosition(), explosion, Vector2());
    MonsterStateNbe* state = nullptr;
    // The state is found by the enemy's network id. If there is none, the explosion stays local.
    if (GameNetPortal::IsMultiplayerMode() &&
        GameNetPortal::Instance()->NetProcessMgr->TryGetMonsterNbeViaNetObjId(enemy->NetObjID, state))
        state->SyncMonsetrDieExplodeServerRpc(Network::LocalClientId());
}
