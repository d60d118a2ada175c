/*
 * Spawns a silencer wave at the enemy's centre, with ForceNoDamage set before it is triggered; an
 * enemy without a rigidbody gets no wave, and the call simply returns.
 */
#include "ai/EnemyGrip.h"

#include "actors/AIActor.h"
#include "items/active/SilencerInstance.h"
#include "physics/SpeculativeRigidbody.h"

void EnemyGrip::ForceBlank(const AIActor& enemy, float radius, float timeAtMaxRadius) {
    constexpr float kSpeed = 50;
    if (!enemy.specRigidbody()) return;
    auto* wave = GameObject::Create("silencer")->AddComponent<SilencerInstance>();
    wave->ForceNoDamage = true;
    wave->TriggerSilencer(enemy.specRigidbody()->UnitCenter(), kSpeed, radius, nullptr, 0, 0, 0, 0, 0, 0,
                          timeAtMaxRadius, nullptr, false, true);
}
