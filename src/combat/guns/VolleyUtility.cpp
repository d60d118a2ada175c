/*
 * Builds projectiles straight from templates, so shots need a module or a projectile but no gun. A
 * volley hands its modules on one by one; each gives a template, which is spawned, given its owner
 * and then passed to that owner's post-processing. A mirrored module yields a second projectile,
 * reflected across the line of fire, which ends with the stats of the first. The order matters:
 * the caller's preparation and the volley's speed factor come before the items of a player change
 * the shot.
 */
#include "combat/guns/VolleyUtility.h"

#include "actors/AIShooter.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/SpawnManager.h"

namespace {
// What both projectiles of a mirrored module have in common; offset, turn and inversion are passed
// to Spawn on their own, because they differ.
struct Shot {
    Vector2 shootPoint;
    float fireAngle;
    GameActor* owner;
    bool treatedAsNonProjectileForChallenge;
};

Projectile* Spawn(const Projectile* original, const Shot& shot, Vector3 offset, float turn, bool inverted) {
    // The offset turns with the fire angle but not with the spread, so spread changes where a shot
    // flies and not where it starts. With a fire angle of 90 and a turn of 10, an offset of (1, 0)
    // lies one unit above the shoot point, and the shot flies at 100 degrees.
    Vector3 position = ToVector3ZisY(shot.shootPoint) + Quaternion::AroundZ(shot.fireAngle) * offset;
    Quaternion rotation = Quaternion::AroundZ(shot.fireAngle + turn);
    auto* projectile =
        SpawnManager::SpawnProjectile(original->gameObject(), position, rotation, true)->GetComponent<Projectile>();
    if (shot.owner) {
        projectile->SetOwner(shot.owner);
        projectile->SetShooter(shot.owner->specRigidbody());
    }
    if (shot.treatedAsNonProjectileForChallenge) projectile->TreatedAsNonProjectileForChallenge = true;
    projectile->Inverted = inverted;
    return projectile;
}

void PostProcess(Projectile* projectile, GameActor* owner) {
    projectile->PlayerProjectileSourceGameTimeslice = Time::GameTime();
    if (auto* player = As<PlayerController>(owner)) player->DoPostProcessProjectile(projectile);
}

// What the module fires next; null when there is nothing.
Projectile* TemplateOf(ProjectileModule* module, float chargeTime) {
    if (module->shootStyle != ProjectileModule::ShootStyle::Charged) {
        Projectile* original = module->GetCurrentProjectile();
        if (!original) module->IncrementShootCount();
        return original;
    }
    auto* charge = module->GetChargeProjectile(chargeTime);
    Projectile* original = charge ? charge->Projectile.Get() : nullptr;
    // Set on the template before the spawn, and it stays set there for later shots.
    if (original) original->pierceMinorBreakables = true;
    return original;
}
}  // namespace

void VolleyUtility::FireVolley(const ProjectileVolleyData* sourceVolley, Vector2 shootPoint, Vector2 aimDirection,
                               GameActor* possibleOwner, bool treatedAsNonProjectileForChallenge) {
    // One angle serves all modules. The charge time passed on is 0, so a charged module fires only
    // if it has a projectile for that.
    float angle = OrvikMathCollege::Atan2Degrees(aimDirection);
    for (const Ref<ProjectileModule>& module : sourceVolley->projectiles)
        ShootSingleProjectile(module, sourceVolley, shootPoint, angle, 0, possibleOwner,
                              treatedAsNonProjectileForChallenge);
}

void VolleyUtility::ShootSingleProjectile(ProjectileModule* mod, const ProjectileVolleyData* volley, Vector2 shootPoint,
                                          float fireAngle, float chargeTime, GameActor* possibleOwner,
                                          bool treatedAsNonProjectileForChallenge,
                                          const std::function<void(Projectile*)>& prepare) {
    Projectile* original = TemplateOf(mod, chargeTime);
    if (!original) return;
    Shot shot = {shootPoint, fireAngle, possibleOwner, treatedAsNonProjectileForChallenge};
    // Asked once and negated for the twin, which keeps the pair symmetric: at a fire angle of 90,
    // a turn of 10 gives 100 and 80.
    float turn = mod->GetAngleForShot();

    Projectile* projectile = Spawn(original, shot, mod->positionOffset, turn, mod->inverted);
    if (prepare) prepare(projectile);
    if (volley && volley->UsesShotgunStyleVelocityRandomizer) projectile->baseData.speed *= volley->GetVolleySpeedMod();
    PostProcess(projectile, possibleOwner);
    if (!mod->mirror) return;

    Projectile* twin = Spawn(original, shot, mod->InversePositionOffset(), -turn, true);
    if (possibleOwner && possibleOwner->aiShooter())
        twin->collidesWithEnemies = possibleOwner->aiShooter()->CanShootOtherEnemies();
    PostProcess(twin, possibleOwner);
    // Comes after both post-processings and replaces what the twin's own did to its stats. If
    // items double a damage of 10, both end with 20, and chance can't make the two differ.
    twin->baseData.SetAll(projectile->baseData);
    twin->IsCritical = projectile->IsCritical;
}

Projectile* VolleyUtility::ShootSingleProjectile(Projectile* currentProjectile, Vector2 shootPoint, float fireAngle,
                                                 bool inverted, GameActor* possibleOwner) {
    Projectile* projectile = Spawn(currentProjectile, {shootPoint, fireAngle, possibleOwner, false}, {}, 0, inverted);
    PostProcess(projectile, possibleOwner);
    return projectile;
}
