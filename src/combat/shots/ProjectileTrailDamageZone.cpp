/*
 * Waits out a delay, burns the enemies that overlap its body at that moment, and despawns after a
 * further wait.
 */
#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/SpawnManager.h"

// Burns the enemies that stand in it, once, and is gone.
class ProjectileTrailDamageZone : public Component {
public:
    float delayTime = 0.5f;
    float additionalDestroyTime = 0.5f;
    float damageToDeal = 5;
    bool AppliesFire = false;
    Ref<GameActorFireEffect> FireEffect;

    void OnSpawned() override { StartRoutine(HandleSpawnBehavior()); }

private:
    Routine HandleSpawnBehavior() {
        co_await GameSeconds(delayTime);
        // The overlap is asked for a single time, so an enemy that leaves before delayTime has
        // passed, or enters afterwards, takes nothing. By default the burn comes after 0.5 s and
        // the end 0.5 s later.
        for (SpeculativeRigidbody* body :
             PhysicsEngine::Instance()->GetOverlappingRigidbodies(GetComponent<SpeculativeRigidbody>()))
            if (AIActor* enemy = body ? body->aiActor() : nullptr; enemy && enemy->healthHaver()) Burn(enemy);
        co_await Seconds(additionalDestroyTime);
        SpawnManager::Despawn(gameObject());
    }
    void Burn(AIActor* enemy) const {
        enemy->healthHaver()->ApplyDamage(damageToDeal, {}, "", CoreDamageTypes::Fire);
        // The damage is of the Fire type either way; the flag decides about the lasting effect
        // alone.
        if (AppliesFire) enemy->ApplyEffect(FireEffect);
    }
};
CLASS(ProjectileTrailDamageZone, Component, delayTime, additionalDestroyTime, damageToDeal, AppliesFire, FireEffect);
