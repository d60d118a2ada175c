/*
 * Launches a rocket at a random active player whenever the time since the last one exceeds
 * TimeBetweenRockets. In multiplayer the vice client doesn't keep that time: FireRocket on the
 * other side launches its rocket and sends a number for the target, from which FireRocketForNet
 * does the same here. Both end in Launch, whose count lets EachFrame call Cleanup once when a
 * ceasefire begins.
 */
#include "modes/SkyRocketChallengeModifier.h"

#include "bosses/common/BossKillCam.h"
#include "combat/shots/SkyRocket.h"
#include "core/OrvikTime.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/SpawnManager.h"

CLASS(SkyRocketChallengeModifier, ChallengeModifier, Rocket, TimeBetweenRockets);

static bool IsCeasefire() { return BossKillCam::BossDeathCamRunning || GameManager::Instance()->PreventPausing(); }

void SkyRocketChallengeModifier::EachFrame() {
    if (!GameNetPortal::IsMultiplayerMode() || !GameNetPortal::IsViceClient()) {
        m_elapsedSinceRocket += OrvikTime::DeltaTime();
        if (m_elapsedSinceRocket > TimeBetweenRockets) {
            m_elapsedSinceRocket = 0;
            FireRocket();
        }
    }
    if (m_spawnedRockets > 0 && IsCeasefire()) Cleanup();
}
void SkyRocketChallengeModifier::WhenDestroyed() { Cleanup(); }

static const WorldEvent<int> s_rocket("CreateFireRocketSync", EventPath::FromHost,
                                      &SkyRocketChallengeModifier::FireRocketForNet);

void SkyRocketChallengeModifier::FireRocket() {
    // The timer has been reset already, so a rocket due during a ceasefire is dropped, not put
    // off.
    if (IsCeasefire()) return;
    const PlayerController* player = GameManager::Instance()->GetRandomActivePlayer();
    if (!player) return;
    Launch(player->specRigidbody());
    s_rocket.Tell(player->IsPrimaryPlayer() ? 1 : 2);
}

// The host's player is the other one here.
void SkyRocketChallengeModifier::FireRocketForNet(int flag) {
    GameManager* game = GameManager::Instance();
    const PlayerController* player = flag == 1 ? game->SecondaryPlayer() : OwnPlayer();
    if (player) Launch(player->specRigidbody());
}

void SkyRocketChallengeModifier::Launch(SpeculativeRigidbody* target) {
    GameObject* object = SpawnManager::SpawnProjectile(Rocket, {}, {}, true);
    object->GetComponent<SkyRocket>()->Target = target;
    // Lowers the object by the sprite's own height in it: with the sprite at 2, the object goes
    // down by 2.
    if (const auto* sprite = object->GetComponentInChildren<spkSprite>())
        object->transform()->SetPosition(object->transform()->Position() -
                                         Vector3(0, sprite->transform()->LocalPosition().y, 0));
    m_spawnedRockets++;
}

void SkyRocketChallengeModifier::Cleanup() {
    // Back to 0, so that the search below isn't repeated in each frame of a ceasefire. It finds
    // other SkyRockets too, not just those launched here.
    m_spawnedRockets = 0;
    for (SkyRocket* rocket : FindAll<SkyRocket>()) rocket->DieInAir();
}
