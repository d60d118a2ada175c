/*
 * Turns one shot of a module into a projectile in the world. ShootSingleProjectile leads: it picks
 * a template, works out the angle, spawns the copy, scales its data, runs the hooks and then
 * counts the shot against the clip. The count comes after the angle and the scaling because both
 * read the counters as they stood before this shot. Ammo and cooldowns are left to the caller.
 * Owner stats, critical damage and the statistics apply only when a player holds the gun.
 */
#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "actors/DumbGunShooter.h"
#include "actors/KnockbackDoer.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/LineOfFire.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/shots/HomingProjectile.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/TrailController.h"
#include "core/OrvikMathCollege.h"
#include "core/PassThrough.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "items/passive/PassiveReflectItem.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "world/SpawnManager.h"

Projectile* Gun::TemplateOf(ProjectileModule* module, GameObject* bullet) {
    Projectile* prefab = nullptr;
    if (bullet) {
        prefab = bullet->GetComponent<Projectile>();
    } else if (module->shootStyle == ShootStyle::Charged) {
        // A charge that has reached no level gives no template; ShootSingleProjectile then spawns
        // nothing but still counts the shot.
        const auto* level = module->GetChargeProjectile(StateOf(module)->chargeTime);
        prefab = level ? level->Projectile.Get() : nullptr;
        if (prefab) prefab->pierceMinorBreakables = true;
    } else {
        prefab = module->GetCurrentProjectile(StateOf(module), m_owner);
    }
    if (!prefab) return nullptr;
    // The order decides who wins: a critical replacement discards what the player's hooks chose,
    // and the gun's own hooks have the last word.
    if (PlayerController* player = OwningPlayer())
        prefab = PassThrough(player->OnPreFireProjectileModifier, this, prefab);
    if (m_isCritting && CriticalReplacementProjectile) prefab = CriticalReplacementProjectile;
    return PassThrough(OnPreFireProjectileModifier, this, prefab, module);
}

float Gun::AngleForShot(ProjectileModule* module, ModuleShootData* state) {
    float variance = OwnerStat(PlayerStatsStatType::Accuracy);
    const DumbGunShooter* shooter = m_owner ? m_owner->GetComponent<DumbGunShooter>() : nullptr;
    if (shooter && shooter->overridesInaccuracy) variance = shooter->inaccuracyFraction;
    float angle = module->GetAngleForShot(state->alternateAngleSign, variance);
    // The bonus shots of an active reload take their own spread and a fixed sign of 1. The
    // alternating sign below flips all the same.
    if (state->numberShotsActiveReload > 0 && activeReloadData.usesOverrideAngleVariance)
        angle = module->GetAngleForShot(1, variance, activeReloadData.overrideAngleVariance);
    if (module->alternateAngle) state->alternateAngleSign *= -1;
    return angle;
}

Projectile* Gun::SpawnShot(Projectile* prefab, Vector3 offset, float angle) {
    const LineOfFire line = m_owner ? LineOfFire::Of(*this) : LineOfFire{{}, barrelOffset->Position(), gunAngle};
    Vector3 origin = line.muzzle;
    origin.z = -1;
    // A negative offset turns this off. Otherwise the shot starts from the centre of the owner's
    // hitbox, pushed out along gunAngle, and not from the barrel.
    if (LockedHorizontalOnCharge && LockedHorizontalCenterFireOffset >= 0)
        origin = m_owner->specRigidbody()->HitboxPixelCollider()->UnitCenter() +
                 OrvikMathCollege::DegreesToVector(gunAngle, LockedHorizontalCenterFireOffset);
    // The offset turns with the line of fire, and the spread doesn't move it: at 90 degrees an
    // offset of (1, 0) lands 1 above the muzzle, and a spread of -10 then sends the shot off at
    // 80.
    GameObject* object =
        SpawnManager::SpawnProjectile(prefab->gameObject(), origin + Quaternion::Euler(0, 0, line.angle) * offset,
                                      Quaternion::Euler(0, 0, line.angle + angle), true);
    Projectile* shot = object->GetComponent<Projectile>();
    LastProjectile = shot;
    shot->SetOwner(m_owner);
    shot->SetShooter(m_owner ? m_owner->specRigidbody() : nullptr);
    if (const AIShooter* shooter = m_owner ? m_owner->aiShooter() : nullptr)
        shot->collidesWithEnemies = shooter->CanShootOtherEnemies();
    if (rampBullets) {
        shot->Ramp(rampStartHeight, rampTime);
        if (auto* trail = object->GetComponentInChildren<TrailController>()) {
            trail->rampHeight = true;
            trail->rampStartHeight = rampStartHeight;
            trail->rampTime = rampTime;
        }
    }
    shot->PlayerProjectileSourceGameTimeslice = Time::GameTime();
    return shot;
}

void Gun::ApplyOwnerStats(Projectile* shot) const {
    ProjectileData& data = shot->baseData;
    data.damage *= OwnerStat(PlayerStatsStatType::Damage);
    data.speed *= OwnerStat(PlayerStatsStatType::ProjectileSpeed);
    data.force *= OwnerStat(PlayerStatsStatType::KnockbackMultiplier);
    data.range *= OwnerStat(PlayerStatsStatType::RangeMultiplier);
    const PlayerController* player = OwningPlayer();
    if (player->inventory && player->inventory->DualWielding()) data.damage *= s_DualWieldFactor;
    // A negative CustomBossDamageModifier means that none is set, and the fallback is used; 0 is a
    // real value and is passed on.
    if (UsesBossDamageModifier)
        shot->BossDamageMultiplier =
            CustomBossDamageModifier >= 0 ? CustomBossDamageModifier : c_FallbackBossDamageModifier;
}

void Gun::ScaleShot(Projectile* shot, const ProjectileModule* module, const ModuleShootData* state) {
    ProjectileData& data = shot->baseData;
    // The flat bonus goes in before the factors, so they raise it too: 10 damage, a bonus of 2 and
    // a Damage stat of 1.5 give 18, not 17.
    data.damage += static_cast<float>(damageModifier);
    shot->Inverted = module->inverted;
    if (const PlayerController* player = OwningPlayer()) {
        bool hasActiveReload =
            LocalActiveReload || (player->IsPrimaryPlayer() ? ActiveReloadActivated : ActiveReloadActivatedPlayerTwo);
        if (hasActiveReload) data.damage *= state->activeReloadDamageModifier;
        ApplyOwnerStats(shot);
        if (CanSneakAttack && player->IsStealthed()) data.damage *= SneakAttackDamageMultiplier;
        if (m_isCritting) {
            data.damage *= CriticalDamageMultiplier;
            shot->IsCritical = true;
        }
    }
    if (Volley()) data.speed *= Volley()->GetVolleySpeedMod();
    if (const AIActor* enemy = As<AIActor>(m_owner); enemy && enemy->IsBlackPhantom())
        data.speed *= enemy->BlackPhantomProperties.BulletSpeedMultiplier;
    // The counter drops only after the shot, so the last bonus shot, with 1 left, still gets its
    // factors. Reloads that stack skip damageMultiply here.
    if (state->numberShotsActiveReload > 0) {
        if (!activeReloadData.ActiveReloadStacks) data.damage *= activeReloadData.damageMultiply;
        data.force *= activeReloadData.knockbackMultiply;
    }
}

void Gun::PostProcess(Projectile* shot) {
    if (IsMinusOneGun) return;
    ApplyCustomAmmunitionsToProjectile(shot);
    if (PlayerController* player = OwningPlayer()) player->DoPostProcessProjectile(shot);
    PostProcessProjectile(shot);
}

void Gun::ShootSingleProjectile(ProjectileModule* module, const ProjectileData* dataOverride, GameObject* bullet) {
    ModuleShootData* state = StateOf(module);
    Projectile* prefab = TemplateOf(module, bullet);
    const auto* level =
        module->shootStyle == ShootStyle::Charged ? module->GetChargeProjectile(state->chargeTime) : nullptr;
    if (!prefab) return IncrementModuleFireCountAndMarkReload(module, nullptr);
    PlayerController* player = OwningPlayer();
    if (player && GameManager::Instance()->InTutorial) GameManager::BroadcastRoomTalkDoerFsmEvent("playerFiredGun");

    float angle = AngleForShot(module, state);
    Projectile* shot = SpawnShot(prefab, module->positionOffset, angle);
    ScaleShot(shot, module, state);
    // The override replaces the scaled numbers, stats and critical damage included; only the hooks
    // below can still change them.
    if (dataOverride) shot->baseData.SetAll(*dataOverride);
    LastShotIndex = state->numberShotsFired;
    PostProcess(shot);
    if (module->mirror) {
        Projectile* twin = SpawnShot(prefab, module->InversePositionOffset(), -angle);
        twin->Inverted = true;
        PostProcess(twin);
        // Comes after the twin's own hooks, so whatever they did to its numbers gives way to those
        // of the first shot. The pair counts as one shot of the clip.
        twin->baseData.SetAll(shot->baseData);
        twin->IsCritical = shot->IsCritical;
    }
    if (level && level->ReflectsIncomingBullets() && barrelOffset) ReflectBullets(*level);
    // The final volley's first module stands in for the default module, whose clip decides when
    // that volley is due. Counting on its own state would leave the default clip unspent.
    bool isOfFinalVolley = modifiedFinalVolley && modifiedFinalVolley->projectiles[0] == module;
    IncrementModuleFireCountAndMarkReload(isOfFinalVolley ? DefaultModule() : module, level);
    if (!player) return;
    if (GameStatsManager::HasInstance())
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::BULLETS_FIRED, 1);
    if (prefab->AppliesKnockbackToPlayer)
        player->knockbackDoer()->ApplyKnockback(-GetBeamAimDirection(0), prefab->PlayerKnockbackForce);
}

// Needs a barrelOffset, which the caller has tested. Without MegaReflection both factors are 1,
// and the two sounds play once a call, only if a bullet was turned.
void Gun::ReflectBullets(const ProjectileModuleChargeProjectile& level) {
    constexpr float kRadius = 2.66f, kLeastSpeed = 30;
    int count = PassiveReflectItem::ReflectBulletsInRange(barrelOffset->Position(), kRadius, true, m_owner, kLeastSpeed,
                                                          level.MegaReflection ? 1.25f : 1,
                                                          level.MegaReflection ? 1.5f : 1, true);
    if (count == 0) return;
    Audio::Post("Play_WPN_duelingpistol_impact_01", gameObject());
    Audio::Post("Play_PET_junk_punch_01", gameObject());
}

// Fires the first module that has a template whose name is contained in the target's, so a target
// "Bolt 2" finds "Bolt". It goes past Fire: the shot counts against the clip, but takes no ammo
// and starts no cooldown here.
void Gun::ForceFireProjectile(Projectile* targetProjectile) {
    for (ProjectileModule* module : Modules())
        for (const Projectile* prefab : module->projectiles)
            if (targetProjectile->Name().find(prefab->Name()) != std::string::npos)
                return ShootSingleProjectile(module, nullptr, nullptr);
}

void Gun::ApplyHomingToProjectile(Projectile* projectile) {
    if (Is<HomingProjectile>(projectile)) return;
    HomingModifier* homing = HomingModifier::Of(projectile);
    // Taking the larger value keeps a shot that already homes better from being weakened, and a
    // second call with the same settings changes nothing.
    homing->AngularVelocity = std::max(homing->AngularVelocity, AppliedHomingAngularVelocity);
    homing->HomingRadius = std::max(homing->HomingRadius, AppliedHomingDetectRadius);
}
