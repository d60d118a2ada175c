/*
 * Registers each trap in a run-wide list while it exists and turns an accepted trigger into one
 * projectile. TriggerTrap lets the base class handle the trigger first, then shoots from
 * shootPoint along shootDirection and plays the muzzle effect there. The projectile is spawned
 * from the module's current one and then told who shot it.
 */
#include "world/traps/ProjectileTrapController.h"

#include "combat/guns/ProjectileModule.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/audio/Audio.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"

CLASS(ProjectileTrapController, BasicTrapController, projectileModule, OverrideProjectile, overrideProjectileData,
      shootDirection, shootVfx, shootPoint);

void ProjectileTrapController::WhenStarted() {
    BasicTrapController::WhenStarted();
    StaticReferenceManager::AllProjectileTraps.emplace_back(this);
}

void ProjectileTrapController::WhenDestroyed() {
    BasicTrapController::WhenDestroyed();
    std::erase(StaticReferenceManager::AllProjectileTraps, this);
}

void ProjectileTrapController::TriggerTrap(SpeculativeRigidbody* target) {
    // Asked before the base runs, so that whatever the base changes in handling the trigger can't
    // cancel this shot.
    const bool isAccepted = CanBeTriggered();
    BasicTrapController::TriggerTrap(target);
    if (!isAccepted) return;
    if (projectileModule->shootStyle == ProjectileModule::ShootStyle::Beam)
        return Log::Warning("Unsupported shootstyle Beam.");
    const Vector2 direction(DungeonData::GetIntVector2FromDirection(shootDirection));
    // Both shot and effect get the same direction, so the flash points where the bullet flies.
    ShootProjectileInDirection(shootPoint->Position(), direction);
    shootVfx.SpawnAtLocalPosition(Vector3::Zero(), ToAngle(direction), shootPoint);
}

void ProjectileTrapController::ShootProjectileInDirection(Vector3 spawnPosition, Vector2 direction) {
    Audio::Post("Play_TRP_bullet_shot_01", gameObject());
    GameObject* made = SpawnManager::SpawnProjectile(projectileModule->GetCurrentProjectile()->gameObject(),
                                                     spawnPosition, Quaternion::Euler(0, 0, ToAngle(direction)), true);
    auto* bullet = made ? made->GetComponent<Projectile>() : nullptr;
    if (!bullet) return;
    // Overrides go onto the spawned projectile, not onto the module's own, which stays as it was
    // configured.
    if (OverrideProjectile) bullet->baseData.SetAll(overrideProjectileData);
    bullet->SetShooter(specRigidbody());
    bullet->TrapOwner = this;
    bullet->OwnerName = SourceName();
}
