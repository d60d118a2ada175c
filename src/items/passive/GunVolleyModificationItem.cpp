/*
 * Changes what guns fire, both before and after a shot leaves. ModifyVolley rewrites the list of
 * modules of a volley, adding one or cloning those already there. The PostProcess handlers,
 * subscribed by EnableEffect, give projectiles and beams another motion: a helix at once, an orbit
 * at once for beams but for projectiles only when they bounce. Both effects share the one
 * OverrideMotionModule, so each looks at what is there and merges with it: Wind stacks onto an
 * orbit, and OrbitAfter carries a helix over.
 */
#include "items/passive/GunVolleyModificationItem.h"

#include "actors/AIActor.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/shots/HelixProjectile.h"
#include "combat/shots/HelixProjectileMotionModule.h"
#include "combat/shots/InputGuidedProjectile.h"
#include "combat/shots/InstantDamageOneEnemyProjectile.h"
#include "combat/shots/InstantlyDamageAllProjectile.h"
#include "combat/shots/OrbitProjectileMotionModule.h"
#include "core/GameObjectExtensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/games/ViveviVezuriProjectileController.h"

CLASS(GunVolleyModificationItem, PassiveItem, AddsModule, ModuleToAdd, DuplicatesOfBaseModule, DuplicateAngleOffset,
      DuplicateAngleBaseOffset, DuplicatesOfEachModule, EachModuleOffsetAngle, EachSingleModuleMinAngleVariance,
      AddsHelixModifier, AddsOrbitModifier);

void GunVolleyModificationItem::ModifyVolley(ProjectileVolleyData* volleyToModify) {
    // The order matters, as each step works on what the former left. One module without a mirror,
    // with AddsModule, DuplicatesOfEachModule 1 and DuplicatesOfBaseModule 2, grows to 2, then 4,
    // then 6. The copies of the base come last and so are not multiplied themselves.
    if (AddsModule) AppendModule(volleyToModify);
    if (DuplicatesOfEachModule > 0) AddDuplicatesOfEachModule(volleyToModify);
    if (DuplicatesOfBaseModule > 0)
        AddDuplicateOfBaseModule(volleyToModify, m_owner, DuplicatesOfBaseModule, DuplicateAngleOffset,
                                 DuplicateAngleBaseOffset);
}

// The guns of the shooting gallery stay as they are.
void GunVolleyModificationItem::AppendModule(ProjectileVolleyData* volley) const {
    // Just the first projectile of the first module is looked at. A volley that has none gets the
    // module.
    const ProjectileModule* first = volley->projectiles.empty() ? nullptr : volley->projectiles[0].Get();
    const Projectile* shot = first && !first->projectiles.empty() ? first->projectiles[0].Get() : nullptr;
    if (shot && shot->GetComponent<ViveviVezuriProjectileController>()) return;
    ModuleToAdd->isExternalAddedModule = true;
    volley->projectiles.push_back(ModuleToAdd);
}

static Ref<ProjectileModule> CloneOf(const ProjectileModule* source, int index) {
    // CloneSourceIndex keeps pointing at the module that the line of clones began with: a clone of
    // a clone takes over its source's index, and the index passed in counts only when the source's
    // is negative.
    Ref<ProjectileModule> clone =
        ProjectileModule::CreateClone(source, false, source->CloneSourceIndex >= 0 ? source->CloneSourceIndex : index);
    clone->ignoredForReloadPurposes = true;
    clone->ammoCost = 0;
    return clone;
}

void GunVolleyModificationItem::AddDuplicatesOfEachModule(ProjectileVolleyData* volley) const {
    constexpr float kMinSourceVariance = 5, kSpeedSpread = 10;
    // A copy of the list, since the loop appends to the volley itself. Clones are thus not cloned
    // again: 2 modules with 2 duplicates each make 6.
    std::vector<Ref<ProjectileModule>> sources = volley->projectiles;
    for (int i = 0; i < static_cast<int>(sources.size()); ++i) {
        ProjectileModule* source = sources[i];
        for (int copy = 0; copy < DuplicatesOfEachModule; ++copy) {
            Ref<ProjectileModule> clone = CloneOf(source, i);
            // Those that follow the aim would fly as one.
            if (!clone->projectiles.empty() && Is<InputGuidedProjectile>(clone->projectiles[0].Get()))
                clone->positionOffset = Random::InsideUnitCircle().Normalized();
            // With the default minimum of 15, a source variance of 3 gives max(6, 15) = 15, and
            // one of 10 gives 20. The source is raised to its own minimum of 5 only after its
            // clones are made, so the doubling starts from the untouched value.
            clone->angleVariance = std::max(clone->angleVariance * 2, EachSingleModuleMinAngleVariance);
            clone->angleFromAim = source->angleFromAim + EachModuleOffsetAngle;
            volley->projectiles.push_back(clone);
        }
        source->angleVariance = std::max(source->angleVariance, kMinSourceVariance);
    }
    // A volley that already varies its speeds keeps its own range.
    if (volley->UsesShotgunStyleVelocityRandomizer) return;
    volley->UsesShotgunStyleVelocityRandomizer = true;
    volley->DecreaseFinalSpeedPercentMin = -kSpeedSpread;
    volley->IncreaseFinalSpeedPercentMax = kSpeedSpread;
}

void GunVolleyModificationItem::AddDuplicateOfBaseModule(ProjectileVolleyData* volleyToModify, PlayerController* Owner,
                                                         int DuplicatesOfBaseModule, float DuplicateAngleOffset,
                                                         float DuplicateAngleBaseOffset) {
    std::vector<Ref<ProjectileModule>>& modules = volleyToModify->projectiles;
    if (modules.empty()) return;
    int index = 0;
    // When modules are tiers, the one of the gun's current tier is copied. Without an owner or
    // gun, or with a tier outside the list, it is the first.
    if (volleyToModify->ModulesAreTiers && Owner && Owner->CurrentGun()) {
        int tier = Owner->CurrentGun()->CurrentStrengthTier();
        if (tier >= 0 && tier < static_cast<int>(modules.size())) index = tier;
    }
    // Holds its own reference, because push_back below may move the elements of the list.
    Ref<ProjectileModule> source = modules[index];
    // Whoever has a twin stands where he is, and so each copy brings two shots.
    int copies = source->mirror ? (DuplicatesOfBaseModule + 1) / 2 : DuplicatesOfBaseModule;
    // Turns the source back by half the fan, so that the whole is centred on the base offset. With
    // 3 duplicates, an offset of 10 and a base of 0, the source goes to -15 and the clones to -5,
    // 5 and 15. A mirrored source keeps its angle, and 3 duplicates become 2 clones.
    if (!source->mirror)
        source->angleFromAim =
            DuplicateAngleBaseOffset - static_cast<float>(DuplicatesOfBaseModule) * DuplicateAngleOffset / 2;
    const float start = source->angleFromAim;
    for (int i = 1; i <= copies; ++i) {
        Ref<ProjectileModule> clone = CloneOf(source, index);
        clone->angleFromAim = start + static_cast<float>(i) * DuplicateAngleOffset;
        modules.push_back(clone);
    }
}

void GunVolleyModificationItem::EnableEffect(PlayerController* player) {
    if (AddsHelixModifier) {
        Subscribe<&GunVolleyModificationItem::PostProcessProjectileHelix>(player->PostProcessProjectile);
        Subscribe<&GunVolleyModificationItem::PostProcessProjectileHelixBeam>(player->PostProcessBeam);
    }
    if (AddsOrbitModifier) {
        Subscribe<&GunVolleyModificationItem::PostProcessProjectileOrbit>(player->PostProcessProjectile);
        Subscribe<&GunVolleyModificationItem::PostProcessProjectileOrbitBeam>(player->PostProcessBeam);
    }
}

static bool HitsAtOnce(const Projectile* projectile) {
    return Is<InstantDamageOneEnemyProjectile>(projectile) || Is<InstantlyDamageAllProjectile>(projectile);
}

// --- Waves ---

void GunVolleyModificationItem::PostProcessProjectileHelix(Projectile* projectile, float) {
    if (HitsAtOnce(projectile)) return;
    auto* helix = As<HelixProjectile>(projectile);
    if (!helix) {
        Wind(projectile);
    } else if (m_owner->HasActiveBonusSynergy(CustomSynergyType::DOUBLE_DOUBLE_HELIX)) {
        helix->helixWavelength *= 0.75f;
        helix->helixAmplitude *= 0.5f;
    }
}

void GunVolleyModificationItem::PostProcessProjectileHelixBeam(BeamController* beam) {
    if (!Is<AIActor>(beam->Owner.Get()) && beam->projectile()) Wind(beam->projectile());
}

// Each one winds the other way than the last.
void GunVolleyModificationItem::Wind(Projectile* projectile) {
    // A projectile has room for one motion module. Replacing an orbit would end it, so the helix
    // is stacked onto it instead.
    if (auto* orbit = As<OrbitProjectileMotionModule>(projectile->OverrideMotionModule.Get())) {
        orbit->StackHelix = true;
        orbit->ForceInvert = !UpOrDown;
    } else {
        auto helix = New<HelixProjectileMotionModule>();
        helix->ForceInvert = !UpOrDown;
        projectile->OverrideMotionModule = helix;
    }
    // One switch for projectiles and beams together. It starts false, so the first is inverted and
    // the second is not.
    UpOrDown = !UpOrDown;
}

// --- Orbits ---

static Ref<OrbitProjectileMotionModule> OrbitAfter(const ProjectileMotionModule* former) {
    auto orbit = New<OrbitProjectileMotionModule>();
    if (const auto* helix = As<HelixProjectileMotionModule>(former)) {
        orbit->StackHelix = true;
        orbit->ForceInvert = helix->ForceInvert;
    }
    return orbit;
}

void GunVolleyModificationItem::PostProcessProjectileOrbit(Projectile* projectile, float) {
    if (HitsAtOnce(projectile) || projectile->GetComponent<ViveviVezuriProjectileController>()) return;
    auto* bouncer = GetOrAddComponent<BounceProjModifier>(projectile->gameObject());
    // A shot that bounces more often keeps its count; any other gets the one bounce that
    // HandleStartOrbit waits for.
    bouncer->numberOfBounces = std::max(bouncer->numberOfBounces, 1);
    bouncer->onlyBounceOffTiles = true;
    bouncer->OnBounceContext.Add<&GunVolleyModificationItem::HandleStartOrbit>(this);
}

void GunVolleyModificationItem::HandleStartOrbit(BounceProjModifier* bouncer, SpeculativeRigidbody*) {
    constexpr float kMinRange = 500, kMaxSpeed = 50, kSpeedOfFastest = 20;
    // When the limit is reached, the shot keeps the motion it had.
    if (OrbitProjectileMotionModule::GetOrbitersInGroup(-1) >= MAX_ORBIT_PROJECTILES) return;
    Projectile* projectile = bouncer->projectile();
    // A circling shot would run into walls, so it stops colliding with them. Its way so far is
    // forgotten and its range raised to at least 500, lest a short range end the orbit early.
    projectile->specRigidbody()->CollideWithTileMap = false;
    projectile->ResetDistance();
    projectile->baseData.range = std::max(projectile->baseData.range, kMinRange);
    // Not a cap at 50 but a drop to 20: a speed of 50 stays, one of 60 becomes 20.
    if (projectile->baseData.speed > kMaxSpeed) {
        projectile->baseData.speed = kSpeedOfFastest;
        projectile->UpdateSpeed();
    }
    Ref<OrbitProjectileMotionModule> orbit = OrbitAfter(projectile->OverrideMotionModule);
    orbit->lifespan = ORBIT_LIFESPAN;
    projectile->OverrideMotionModule = orbit;
}

void GunVolleyModificationItem::PostProcessProjectileOrbitBeam(BeamController* beam) {
    constexpr float kInnermostRadius = 2.75f, kMinSpeed = 75;
    constexpr int kPenetration = 10;
    Projectile* projectile = beam->projectile();
    if (Is<AIActor>(beam->Owner.Get()) || !projectile) return;
    // Each active beam widens the next circle by 1: 2.75 with none, 3.75 with one. The range grows
    // by the circumference, about 17.3 for the smallest, so that the circle doesn't use up the
    // beam's own reach.
    float radius = static_cast<float>(OrbitProjectileMotionModule::ActiveBeams) + kInnermostRadius;
    if (projectile->baseData.range > 0) projectile->baseData.range += 2 * Mathf::PI * radius;
    if (projectile->baseData.speed > 0) projectile->baseData.speed = std::max(projectile->baseData.speed, kMinSpeed);
    if (auto* basic = As<BasicBeamController>(beam)) {
        basic->PenetratesCover = true;
        basic->penetration += kPenetration;
    }
    Ref<OrbitProjectileMotionModule> orbit = OrbitAfter(projectile->OverrideMotionModule);
    orbit->SetBeamOrbitRadius(radius);
    orbit->RegisterAsBeam(beam);
    projectile->OverrideMotionModule = orbit;
}
