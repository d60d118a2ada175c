/*
 * Spawns the shots that items fire by themselves, and sorts projectile prefabs by the components
 * they carry. Plain shots are handed back to the caller at once, while a beam is run by a
 * coroutine that keeps moving and turning it until its time is up.
 */
#include "combat/guns/BurstShots.h"

#include "combat/beams/BeamController.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/modifiers/GoopModifier.h"
#include "combat/modifiers/SpawnProjModifier.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "items/active/BlackHoleDoer.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/SpawnManager.h"

bool BurstShots::IsBeam(const Projectile& original) { return original.GetComponent<BeamController>(); }
bool BurstShots::IsBlackHole(const Projectile& original) { return original.GetComponent<BlackHoleDoer>(); }
bool BurstShots::IsFiredOnce(const Projectile& original) {
    return IsBeam(original) || IsBlackHole(original) || original.GetComponent<ExplosiveModifier>() ||
           original.GetComponent<SpawnProjModifier>();
}

Projectile* BurstShots::Spawn(const Projectile* original, PlayerController* source, Vector2 position, float angle) {
    // The source must not be null, as its rigidbody becomes the shooter. The result is null if
    // nothing was spawned or the object has no Projectile.
    GameObject* object =
        SpawnManager::SpawnProjectile(original->gameObject(), position, Quaternion::Euler(0, 0, angle), true);
    auto* projectile = object ? object->GetComponent<Projectile>() : nullptr;
    if (!projectile) return nullptr;
    projectile->SetOwner(source);
    projectile->SetShooter(source->specRigidbody());
    return projectile;
}

void BurstShots::RemoveGoop(Projectile* projectile) {
    if (auto* goop = projectile->GetComponent<GoopModifier>()) GameObject::Destroy(goop);
}

FreeRoutine BurstShots::FireShortBeam(Ref<Projectile> original, Ref<PlayerController> source, float angle,
                                      float seconds, float sweepDegrees, std::function<Vector2()> place,
                                      std::function<void(Projectile*)> prepare) {
    // Arguments are taken by value because the coroutine goes on after its caller has returned.
    GameObject* object = SpawnManager::SpawnProjectile(original->gameObject(), place(), {}, true);
    Ref<BeamController> beam = object ? object->GetComponent<BeamController>() : nullptr;
    if (!beam) co_return;
    beam->projectile()->SetOwner(source);
    beam->Owner = source;
    beam->HitsPlayers = false;
    beam->HitsEnemies = true;
    beam->Direction = OrvikMathCollege::DegreesToVector(angle);
    beam->Origin = place();
    // Runs after owner and aim are set, and before the beam gets its first frame.
    prepare(beam->projectile());
    co_await NextFrame();
    co_await Over(seconds, [&] {
        if (!beam) return false;
        // The frames' shares add up to the whole sweep: 90 degrees over 2 seconds turn the beam by
        // 4.5 degrees in a frame of 0.1 seconds.
        beam->Direction = Rotate(beam->Direction, OrvikTime::DeltaTime() / seconds * sweepDegrees);
        beam->Origin = place();
        beam->LateUpdatePosition(place());
        return true;
    });
    // The beam may have been destroyed in the meantime, so it is tested again.
    if (beam) beam->CeaseAttack();
}
