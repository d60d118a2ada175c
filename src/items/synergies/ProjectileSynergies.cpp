// Synergies that change projectiles. Each asks for its synergy once, when its projectile starts.
#include "actors/AIActor.h"
#include "actors/CoreDamageTypes.h"
#include "actors/GameActorFireEffect.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/GameActorHealthEffect.h"
#include "actors/LastingEffects.h"
#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/VolleyUtility.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/ChainLightningModifier.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/modifiers/GoopModifier.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/modifiers/LockOnHomingModifier.h"
#include "combat/modifiers/PierceProjModifier.h"
#include "combat/modifiers/SpawnProjModifier.h"
#include "combat/modifiers/VesperonModifier.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/OrbitProjectileMotionModule.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "engine/math/Mathf.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/SpawnManager.h"
#include "world/goop/GoopDefinition.h"

// Where another shot comes from: the gun that fired the last one, if it is still in hand.
ENUM(FireAdditionalProjectileOnDeathSynergyProcessorProjectileSource, GUN_THROUGH_CURRENT = 0);

namespace {
// An owner that is not a player gives false, so a caller that got true can go on to use the owner
// as a PlayerController.
bool HasSynergy(const GameActor* owner, CustomSynergyType synergy) {
    const auto* player = As<PlayerController>(owner);
    return player && player->HasActiveBonusSynergy(synergy);
}

// --- All that a projectile can be given ---

class ModifyProjectileSynergyProcessor : public OrvikBehaviour {
public:
    CustomSynergyType SynergyToCheck{};
    bool TintsBullets = false;
    Color BulletTint;

    bool IncreaseSpawnedProjectileCount = false;
    float SpawnedProjectileCountMultiplier = 2;
    bool IncreasesSpawnProjectileRate = false;
    // Multiplies the time between spawns, so a value below 1 spawns more often.
    float SpawnProjectileRateMultiplier = 1;
    // Counts only while the projectile has no SpawnProjModifier of its own, and goes before
    // AddsSpawnedProjectileOnDeath if both are set.
    bool AddsSpawnedProjectileInFlight = false;
    Ref<Projectile> AddFlightSpawnedProjectile;
    float InFlightSpawnCooldown = 1;
    std::string InFlightAudioEvent;
    bool AddsSpawnedProjectileOnDeath = false;
    Ref<Projectile> AddDeathSpawnedProjectile;
    int NumDeathSpawnProjectiles = 0;
    bool OnlySpawnDeathProjectilesInAir = false;

    // Zero or a negative number adds nothing; the same goes for AddsPierces.
    int AddsBounces = 0;
    int AddsPierces = 0;
    bool AddsHoming = false;
    float HomingRadius = 5;
    float HomingAngularVelocity = 360;
    bool HomingIsLockOn = false;
    Ref<GameObject> LockOnVFX;

    // On enemies.
    bool OverridesPreviousEffects = false;
    bool AddsFire = false;
    Ref<GameActorFireEffect> FireEffect;
    bool AddsPoison = false;
    Ref<GameActorHealthEffect> PoisonEffect;
    bool AddsFreeze = false;
    Ref<GameActorFreezeEffect> FreezeEffect;
    bool AddsSlow = false;
    Ref<GameActorSpeedEffect> SpeedEffect;
    bool CopiesVesperonModifier = false;
    // Has to be set when CopiesVesperonModifier is on, because AddModifiers reads it without a
    // null check.
    Ref<VesperonModifier> VesperonSourceModifier;
    bool AddsExplosion = false;
    Ref<ExplosionData> Explosion;

    // These five are factors, so 1 leaves the projectile's own value as it is.
    float BossDamageMultiplier = 1;
    float DamageMultiplier = 1;
    float RangeMultiplier = 1;
    float ScaleMultiplier = 1;
    float SpeedMultiplier = 1;
    bool AddsAccelCurve = false;
    AnimationCurve AccelCurve;
    float AccelCurveTime = 1;

    bool AddsChainLightning = false;
    Ref<GameObject> ChainLinkVFX;
    bool AddsTransmogrifyChance = false;
    float TransmogrifyChance = 0;
    std::vector<std::string> TransmogrifyTargetGuids;
    bool AddsStun = false;
    float StunChance = 0;
    float StunDuration = 2;

    // These two with or without the synergy.
    bool Dejams = false;
    bool Blanks = false;

    void WhenCreated() override;
    void WhenStarted() override;

private:
    void ChangeSpawning();
    void AddStatusEffects();
    void AddHoming();
    void AddModifiers();
    void Multiply();
    void DejamEnemy(Projectile* sourceProjectile, SpeculativeRigidbody* enemyRigidbody, bool killed);
    void DoBlank(Projectile* source);
};
CLASS(ModifyProjectileSynergyProcessor, OrvikBehaviour, SynergyToCheck, TintsBullets, BulletTint,
      IncreaseSpawnedProjectileCount, SpawnedProjectileCountMultiplier, IncreasesSpawnProjectileRate,
      SpawnProjectileRateMultiplier, AddsSpawnedProjectileInFlight, AddFlightSpawnedProjectile, InFlightSpawnCooldown,
      InFlightAudioEvent, AddsSpawnedProjectileOnDeath, AddDeathSpawnedProjectile, NumDeathSpawnProjectiles,
      OnlySpawnDeathProjectilesInAir, AddsBounces, AddsPierces, AddsHoming, HomingRadius, HomingAngularVelocity,
      HomingIsLockOn, LockOnVFX, OverridesPreviousEffects, AddsFire, FireEffect, AddsPoison, PoisonEffect, AddsFreeze,
      FreezeEffect, AddsSlow, SpeedEffect, CopiesVesperonModifier, VesperonSourceModifier, AddsExplosion, Explosion,
      BossDamageMultiplier, DamageMultiplier, RangeMultiplier, ScaleMultiplier, SpeedMultiplier, AddsAccelCurve,
      AccelCurve, AccelCurveTime, AddsChainLightning, ChainLinkVFX, AddsTransmogrifyChance, TransmogrifyChance,
      TransmogrifyTargetGuids, AddsStun, StunChance, StunDuration, Dejams, Blanks);

// The two flags are read here once, so setting them on a projectile that already exists hooks up
// nothing.
void ModifyProjectileSynergyProcessor::WhenCreated() {
    if (Dejams) projectile()->OnHitEnemy.Add<&ModifyProjectileSynergyProcessor::DejamEnemy>(this);
    if (Blanks) projectile()->OnDestruction.Add<&ModifyProjectileSynergyProcessor::DoBlank>(this);
}

// The body that was hit may be null or belong to something without an AIActor; such hits do
// nothing. Whether the hit killed the enemy makes no difference.
void ModifyProjectileSynergyProcessor::DejamEnemy(Projectile*, SpeculativeRigidbody* enemyRigidbody, bool) {
    AIActor* enemy = enemyRigidbody ? enemyRigidbody->aiActor() : nullptr;
    if (enemy && enemy->IsBlackPhantom()) enemy->UnbecomeBlackPhantom();
}

// The blank is centred on the body of the projectile as it is destroyed. If the owner is not a
// player, there is none.
void ModifyProjectileSynergyProcessor::DoBlank(Projectile* source) {
    if (auto* player = As<PlayerController>(source->Owner()))
        player->ForceBlank(25, 0.5f, false, true, source->specRigidbody()->UnitCenter());
}

// Without a player as owner or without the synergy, the projectile keeps all its values. Otherwise
// the steps run once, each governed by its own fields, so one component can combine several
// changes.
void ModifyProjectileSynergyProcessor::WhenStarted() {
    if (!HasSynergy(projectile()->Owner(), SynergyToCheck)) return;
    if (TintsBullets) projectile()->AdjustPlayerProjectileTint(BulletTint, 0);
    ChangeSpawning();
    AddStatusEffects();
    AddModifiers();
    Multiply();
    // This replaces where the multipliers add to each other: a curve set by another such component
    // before this one is lost.
    if (AddsAccelCurve) {
        projectile()->baseData.UsesCustomAccelerationCurve = true;
        projectile()->baseData.AccelerationCurve = AccelCurve;
        projectile()->baseData.CustomAccelerationCurveDuration = AccelCurveTime;
    }
}

// A SpawnProjModifier that is already there is only scaled, and a new one is added only where
// there was none. The count and rate factors therefore never touch a spawner that this same call
// adds.
void ModifyProjectileSynergyProcessor::ChangeSpawning() {
    auto* spawner = GetComponent<SpawnProjModifier>();
    // Truncation drops the fraction: a count of 1 times 1.5 stays 1, while 3 times the default 2
    // becomes 6.
    if (spawner && IncreaseSpawnedProjectileCount)
        for (int* count : {&spawner->numToSpawnInFlight, &spawner->numberToSpawnOnCollison})
            *count = Mathf::TruncateToInt(static_cast<float>(*count) * SpawnedProjectileCountMultiplier);
    // A cooldown of 1 with a factor of 0.5 becomes 0.5, which doubles the spawning.
    if (spawner && IncreasesSpawnProjectileRate) spawner->inFlightSpawnCooldown *= SpawnProjectileRateMultiplier;
    // Past this line the projectile has no spawner and at least one of the two flags is on.
    if (spawner || (!AddsSpawnedProjectileInFlight && !AddsSpawnedProjectileOnDeath)) return;

    spawner = gameObject()->AddComponent<SpawnProjModifier>();
    if (AddsSpawnedProjectileInFlight) {
        spawner->spawnProjectilesInFlight = true;
        spawner->projectileToSpawnInFlight = AddFlightSpawnedProjectile;
        spawner->inFlightSpawnCooldown = InFlightSpawnCooldown;
        spawner->inFlightAimAtEnemies = true;
        spawner->usesComplexSpawnInFlight = true;
        spawner->numToSpawnInFlight = 1;
        spawner->spawnAudioEvent = InFlightAudioEvent;
        // Leaving here is what lets the flight settings win when both flags are on; the death
        // settings below are then skipped.
        return;
    }
    // A death in the air spawns in either case, a collision only if OnlySpawnDeathProjectilesInAir
    // is off.
    spawner->spawnProjecitlesOnDieInAir = true;
    spawner->spawnProjectilesOnCollision = !OnlySpawnDeathProjectilesInAir;
    if (OnlySpawnDeathProjectilesInAir)
        spawner->collisionSpawnStyle = SpawnProjModifier::CollisionSpawnStyle::FLAK_BURST;
    // Projectile and count are filled in even when spawning on collision is off; no separate
    // values are set for a death in the air.
    spawner->projectileToSpawnOnCollision = AddDeathSpawnedProjectile;
    spawner->numberToSpawnOnCollison = NumDeathSpawnProjectiles;
    // True for exactly one projectile; with none, or with two or more, the normal is not used.
    spawner->alignToSurfaceNormal = NumDeathSpawnProjectiles == 1;
}

// Fire, poison, freeze and slow share the rule in the lambda. Transmogrification and stun are
// stricter: what the projectile already has stays, even with OverridesPreviousEffects.
void ModifyProjectileSynergyProcessor::AddStatusEffects() {
    // The flag and the effect are references, so the lambda writes straight into the projectile.
    // If the shot already burns, AddsFire swaps the fire effect only with
    // OverridesPreviousEffects; if it does not, the flag is raised and the effect set together.
    // The parameters are generic because each effect has its own type.
    auto add = [this](bool isDue, bool& applies, auto& effect, const auto& added) {
        if (!isDue || (applies && !OverridesPreviousEffects)) return;
        applies = true;
        effect = added;
    };
    Projectile& shot = *projectile();
    // These four calls touch no apply chance, unlike ModifyBeamSynergyProcessor, which also sets
    // FreezeApplyChance.
    add(AddsFire, shot.AppliesFire, shot.fireEffect, FireEffect);
    add(AddsPoison, shot.AppliesPoison, shot.healthEffect, PoisonEffect);
    add(AddsFreeze, shot.AppliesFreeze, shot.freezeEffect, FreezeEffect);
    add(AddsSlow, shot.AppliesSpeedModifier, shot.speedEffect, SpeedEffect);
    // Chance and targets go together: a projectile that can already transmogrify keeps its own
    // pair, and the lists are not merged.
    if (AddsTransmogrifyChance && !shot.CanTransmogrify) {
        shot.CanTransmogrify = true;
        shot.ChanceToTransmogrify = TransmogrifyChance;
        shot.TransmogrifyTargetGuids = TransmogrifyTargetGuids;
    }
    // The first component to add stun settles both chance and duration; a later one changes
    // neither.
    if (AddsStun && !shot.AppliesStun) {
        shot.AppliesStun = true;
        shot.StunApplyChance = StunChance;
        shot.AppliedStunDuration = StunDuration;
    }
}

// Several of them add up.
void ModifyProjectileSynergyProcessor::AddHoming() {
    // Both values are added to what the modifier from Of already holds, so two components with a
    // HomingRadius of 5 raise it by 10.
    if (!HomingIsLockOn) {
        HomingModifier* homing = HomingModifier::Of(projectile());
        homing->HomingRadius += HomingRadius;
        homing->AngularVelocity += HomingAngularVelocity;
        return;
    }
    auto* homing = GetComponent<LockOnHomingModifier>();
    if (!homing) {
        homing = gameObject()->AddComponent<LockOnHomingModifier>();
        // The new component's own defaults are cleared so that the sums below give exactly the
        // configured values, here 0 + 5 and 0 + 360 with the defaults of this class.
        homing->HomingRadius = homing->AngularVelocity = 0;
    }
    homing->HomingRadius += HomingRadius;
    homing->AngularVelocity += HomingAngularVelocity;
    // Radius and angular velocity add up, but the effect is replaced, so the last component to get
    // here decides how the lock looks.
    homing->LockOnVFX = LockOnVFX;
}

// Explosion and chain lightning are added only where they are missing, while homing, bounces and
// pierces add up. The VesperonModifier is added without looking for an existing one.
void ModifyProjectileSynergyProcessor::AddModifiers() {
    if (AddsExplosion && !GetComponent<ExplosiveModifier>())
        gameObject()->AddComponent<ExplosiveModifier>()->explosionData = Explosion;
    if (AddsHoming) AddHoming();
    if (AddsBounces > 0) {
        auto* bouncer = GetComponent<BounceProjModifier>();
        // The zero keeps the default of a new BounceProjModifier out of the sum: AddsBounces of 2
        // gives exactly 2, and a projectile that already had 1 gets 3.
        if (!bouncer) (bouncer = gameObject()->AddComponent<BounceProjModifier>())->numberOfBounces = 0;
        bouncer->numberOfBounces += AddsBounces;
    }
    if (AddsPierces > 0) {
        auto* piercing = GetComponent<PierceProjModifier>();
        // As with bounces, a new modifier starts at zero so that its default penetration is not
        // counted in.
        if (!piercing) (piercing = gameObject()->AddComponent<PierceProjModifier>())->penetration = 0;
        piercing->penetration += AddsPierces;
    }
    if (CopiesVesperonModifier) {
        auto* devolution = gameObject()->AddComponent<VesperonModifier>();
        devolution->chanceToDevolve = VesperonSourceModifier->chanceToDevolve;
        devolution->VesperonHierarchy = VesperonSourceModifier->VesperonHierarchy;
        devolution->EnemyGuidsToIgnore = VesperonSourceModifier->EnemyGuidsToIgnore;
    }
    // A projectile that already chains keeps its own settings. Cooldown, distance and damage are
    // fixed here; only the link effect comes from a field.
    if (AddsChainLightning && !GetComponent<ChainLightningModifier>()) {
        auto* lightning = gameObject()->AddComponent<ChainLightningModifier>();
        lightning->LinkVFXPrefab = ChainLinkVFX;
        lightning->damageCooldown = 1;
        lightning->maximumLinkDistance = 7;
        lightning->damagePerHit = 5;
    }
}

// Factors of several components compound: two with a DamageMultiplier of 1.5 turn a damage of 10
// into 15 and then 22.5.
void ModifyProjectileSynergyProcessor::Multiply() {
    projectile()->BossDamageMultiplier *= BossDamageMultiplier;
    projectile()->baseData.damage *= DamageMultiplier;
    projectile()->baseData.range *= RangeMultiplier;
    if (ScaleMultiplier != 1) projectile()->RuntimeUpdateScale(ScaleMultiplier);
    if (SpeedMultiplier == 1) return;
    projectile()->baseData.speed *= SpeedMultiplier;
    // Has to follow the change of the base speed, so that the update works from the new value.
    projectile()->UpdateSpeed();
}

// Makes a beam freeze what it hits. The projectile gets the effect, the damage type and a chance
// of 1, and the beam controller gets the matching status values. Both have to sit on the same
// object, as the controller is used without a null check.
class ModifyBeamSynergyProcessor : public OrvikBehaviour {
public:
    CustomSynergyType SynergyToCheck{};
    bool AddsFreezeEffect = false;
    Ref<GameActorFreezeEffect> FreezeEffect;

    void WhenStarted() override {
        Projectile* shot = projectile();
        if (!AddsFreezeEffect || !HasSynergy(shot->Owner(), SynergyToCheck)) return;
        shot->AppliesFreeze = true;
        shot->FreezeApplyChance = 1;
        shot->freezeEffect = FreezeEffect;
        // Added with a bitwise or, so the beam keeps the damage types it had.
        shot->damageTypes |= CoreDamageTypes::Ice;
        auto* beam = GetComponent<BeamController>();
        beam->statusEffectChance = beam->statusEffectAccumulateMultiplier = 1;
    }
};
CLASS(ModifyBeamSynergyProcessor, OrvikBehaviour, SynergyToCheck, AddsFreezeEffect, FreezeEffect);

// --- Further projectiles ---

// The gun in hand fires another one at the place where this one ended.
class FireAdditionalProjectileOnDeathSynergyProcessor : public OrvikBehaviour {
public:
    using ProjectileSource = FireAdditionalProjectileOnDeathSynergyProcessorProjectileSource;

    CustomSynergyType SynergyToCheck{};
    Ref<Projectile> ProjectileToFire;
    ProjectileSource Source = ProjectileSource::GUN_THROUGH_CURRENT;

    // Hooked up with or without the synergy. The question is put only when the projectile is
    // destroyed, so a synergy gained or lost during the flight counts.
    void WhenCreated() override {
        projectile()->OnDestruction.Add<&FireAdditionalProjectileOnDeathSynergyProcessor::HandleDestruction>(this);
    }

private:
    // The new shot leaves the barrel and heads for the place where the old one ended. If the old
    // one has no body, or its gun is gone or inactive, nothing is fired.
    void HandleDestruction(Projectile* source) {
        const Gun* gun = source->PossibleSourceGun;
        // These tests guard everything below: HasSynergy also proves that the owner is a player,
        // on which the room check relies.
        if (Source != ProjectileSource::GUN_THROUGH_CURRENT || !HasSynergy(source->Owner(), SynergyToCheck) ||
            !source->specRigidbody() || !gun || !gun->gameObject()->IsActive())
            return;
        Vector2 place = source->specRigidbody()->UnitCenter(), barrel = gun->barrelOffset->Position();
        // A projectile that ended in another room than the one the player is in now fires nothing.
        if (GetAbsoluteRoom(place) != As<PlayerController>(source->Owner())->CurrentRoom()) return;
        // The angle of the line from the barrel to that place: an offset of (0, 3) gives 90
        // degrees. The barrel is taken where it is now, not where it was at the first shot.
        float angle = OrvikMathCollege::Atan2Degrees(place - barrel);
        auto* shot = SpawnManager::SpawnProjectile(ProjectileToFire->gameObject(), gun->barrelOffset->Position(),
                                                   Quaternion::AroundZ(angle), true)
                         ->GetComponent<Projectile>();
        // Owner and shooter are handed on from the projectile that ended, because the spawn call
        // is given neither.
        shot->SetOwner(source->Owner());
        shot->SetShooter(source->Shooter());
        shot->collidesWithPlayer = false;
        shot->SpawnedFromOtherPlayerProjectile = true;
    }
};
CLASS(FireAdditionalProjectileOnDeathSynergyProcessor, OrvikBehaviour, SynergyToCheck, ProjectileToFire, Source);

// Another projectile escorts this one.
class SubprojectileSynergyProcessor : public OrvikBehaviour {
public:
    CustomSynergyType RequiredSynergy{};
    Ref<Projectile> Subprojectile;
    bool DoesOrbit = true;
    float OrbitMinRadius = 1;
    float OrbitMaxRadius = 1;

    void WhenStarted() override {
        const Gun* gun = projectile()->PossibleSourceGun;
        // The gun is asked here, not the projectile's owner, so a projectile without a source gun
        // gets no escort.
        if (gun && gun->OwnerHasSynergy(RequiredSynergy)) StartRoutine(CreateSubprojectile());
    }

private:
    Routine CreateSubprojectile() {
        Ref<Projectile> escort = VolleyUtility::ShootSingleProjectile(Subprojectile, transform()->Position(), 0, false,
                                                                      projectile()->Owner());
        co_await NextFrame();
        // The escort may have gone during the wait, hence the check after it. Without DoesOrbit it
        // keeps the motion it was fired with.
        if (!escort || !DoesOrbit) co_return;
        auto orbit = New<OrbitProjectileMotionModule>();
        orbit->MinRadius = OrbitMinRadius;
        orbit->MaxRadius = OrbitMaxRadius;
        // The circle is drawn around the body of this projectile, which is why the alternate
        // target is switched on.
        orbit->usesAlternateOrbitTarget = true;
        orbit->alternateOrbitTarget = specRigidbody();
        escort->OverrideMotionModule = orbit;
    }
};
CLASS(SubprojectileSynergyProcessor, OrvikBehaviour, RequiredSynergy, Subprojectile, DoesOrbit, OrbitMinRadius,
      OrbitMaxRadius);

// --- Goop ---

class GoopDefinitionModificationSynergyProcessor : public Component {
public:
    CustomSynergyType RequiredSynergy{};
    bool MakesGoopIgnitable = false;
    bool ChangesGoopDefinition = false;
    Ref<GoopDefinition> ChangedDefinition;

    // Runs at creation, before any WhenStarted of this object, and asks for the synergy of any
    // player instead of the one who fired. A GoopModifier has to be on the same object.
    void WhenCreated() override {
        int count = 0;
        auto* gooper = GetComponent<GoopModifier>();
        if (!PlayerController::AnyoneHasActiveBonusSynergy(RequiredSynergy, count)) return;
        if (MakesGoopIgnitable) gooper->goopDefinition = Ignitable(gooper->goopDefinition);
        // Comes second, so with both flags set ChangedDefinition replaces the ignitable copy.
        if (ChangesGoopDefinition) gooper->goopDefinition = ChangedDefinition;
    }

private:
    // One copy serves all projectiles.
    static Ref<GoopDefinition> Ignitable(const Ref<GoopDefinition>& source) {
        // Allocated once and never deleted, so the copies stay for the rest of the run. The key is
        // the source definition, so each source is copied once and then reused.
        static auto& s_modifiedGoops = *new Dictionary<Ref<GoopDefinition>, Ref<GoopDefinition>>();
        // A reference into the dictionary: assigning to it below also stores the copy for the next
        // projectile.
        Ref<GoopDefinition>& copy = s_modifiedGoops[source];
        if (!copy) {
            copy = static_cast<GoopDefinition*>(CopyOf(source).Get());
            // Set on the copy only, so goop that still uses the source definition does not become
            // ignitable through this.
            copy->CanBeIgnited = true;
        }
        return copy;
    }
};
CLASS(GoopDefinitionModificationSynergyProcessor, Component, RequiredSynergy, MakesGoopIgnitable, ChangesGoopDefinition,
      ChangedDefinition);

// --- Without a synergy ---

// The gun hurts more while its holder is hollow.
class HollowGunModifier : public Component {
public:
    float DamageMultiplier = 1.5f;

    // Sits on the gun and not on the projectile, and needs the Gun to be there at creation.
    void WhenCreated() override {
        GetComponent<Gun>()->PostProcessProjectile.Add<&HollowGunModifier::HandleProcessProjectile>(this);
    }

private:
    // Holder and hollow state are looked up for each projectile, so a change counts from the next
    // one on. With the default factor a damage of 10 becomes 15.
    void HandleProcessProjectile(Projectile* projectile) {
        const auto* player = As<PlayerController>(GetComponent<Gun>()->CurrentOwner());
        if (player && player->IsDarkSoulsHollow) projectile->baseData.damage *= DamageMultiplier;
    }
};
CLASS(HollowGunModifier, Component, DamageMultiplier);
}  // namespace
