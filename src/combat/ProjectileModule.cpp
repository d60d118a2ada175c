/*
 * Keeps track of the next projectile, picks the charge level and works out the angle of a shot.
 * IncrementShootCount moves a cursor round the projectile list, and ClearOrderedProjectileData
 * puts it back to the start. GetChargeProjectile turns the time held into the highest level
 * reached, while LongestChargeTime tells when the last level is due. GetAngleForShot joins the
 * fixed offset of the module with a random spread, and each spread drawn through GetAngleVariance
 * uses up one step of a running sequence.
 */
#include "combat/ProjectileModule.h"

#include "combat/ModuleShootData.h"
#include "combat/Projectile.h"
#include "combat/ProjectileModuleChargeProjectile.h"
#include "combat/ProjectileVolleyData.h"
#include "core/OrvikMathCollege.h"
#include "ui/GameUIAmmoTypeAmmoType.h"

CLASS(ProjectileModule, Object, shootStyle, ammoType, customAmmoType, projectiles, sequenceStyle, orderedGroupCounts,
      chargeProjectiles, maxChargeTime, triggerCooldownForAnyChargeAmount, isFinalVolley, usesOptionalFinalProjectile,
      finalProjectile, finalVolley, numberOfFinalProjectiles, finalAmmoType, finalCustomAmmoType, angleFromAim,
      alternateAngle, angleVariance, positionOffset, mirror, inverted, ammoCost, burstShotCount, burstCooldownTime,
      cooldownTime, numberOfShotsInClip, ignoredForReloadPurposes, preventFiringDuringCharge, isExternalAddedModule,
      IsDuctTapeModule, CloneSourceIndex, runtimeGuid);

void ProjectileModule::IncrementShootCount() {
    // An empty list would mean a remainder by zero. With three projectiles the cursor runs 0, 1, 2
    // and then 0 again.
    if (!projectiles.empty())
        m_currentOrderedProjNumber = (m_currentOrderedProjNumber + 1) % static_cast<int>(projectiles.size());
}

ProjectileModule::ChargeProjectile* ProjectileModule::GetChargeProjectile(float chargeTime) const {
    ChargeProjectile* reached = nullptr;
    // Looks at the whole list, so the levels need no order. With levels at 0, 1 and 2.5, a charge
    // of 1.8 gives the one at 1. Of two levels with the same time the earlier in the list wins,
    // because the comparison is strict.
    for (ChargeProjectile* level : chargeProjectiles)
        if (level->ChargeTime <= chargeTime && (!reached || level->ChargeTime > reached->ChargeTime)) reached = level;
    // Null if the list is empty or the charge hasn't reached its lowest level yet, so callers must
    // check.
    return reached;
}

// Starts from 0, so a module without charge levels gives 0.
float ProjectileModule::LongestChargeTime() const {
    float longest = 0;
    for (ChargeProjectile* level : chargeProjectiles) longest = std::max(longest, level->ChargeTime);
    return longest;
}

float ProjectileModule::GetAngleVariance(float customVariance, float varianceMultiplier) const {
    // Passes on the current index and then moves it, so an extra call shifts the spread of the
    // shots that follow.
    float share = OrvikMathCollege::GetLowDiscrepancyRandom(s_angleVarianceIterator++);
    // Spreads the share evenly around zero: 0 gives the full variance to one side, 0.5 gives none,
    // 1 the full variance to the other. With variance 10, multiplier 0.5 and share 0.75 it is (15
    // - 10) * 0.5 = 2.5.
    return (share * 2 * customVariance - customVariance) * varianceMultiplier;
}

float ProjectileModule::GetAngleForShot(float alternateAngleSign, float varianceMultiplier,
                                        std::optional<float> overrideAngleVariance) const {
    // An override is taken as it is: varianceMultiplier doesn't touch it, and no spread is drawn.
    float variance = overrideAngleVariance ? *overrideAngleVariance : GetAngleVariance(varianceMultiplier);
    // The sign flips only the fixed offset, not the spread. An angleFromAim of 15 with sign -1 and
    // variance 2 gives -13.
    return angleFromAim * alternateAngleSign + variance;
}

// Both counters go back together, since a group number from the last run wouldn't fit a cursor at
// 0.
void ProjectileModule::ClearOrderedProjectileData() {
    m_currentOrderedProjNumber = 0;
    m_currentOrderedGroupNumber = 0;
}

int ProjectileModule::GetModNumberOfShotsInClip(const GameActor* owner) const { return NotBuiltYet(); }
int ProjectileModule::GetModifiedNumberOfFinalProjectiles(const GameActor* owner) const { return NotBuiltYet(); }
bool ProjectileModule::IsFinalShot(const ModuleShootData* runtimeData, const GameActor* owner) const {
    return NotBuiltYet();
}
int ProjectileModule::ContainsFinalProjectile(const Projectile* testProj) const { return NotBuiltYet(); }
Projectile* ProjectileModule::GetCurrentProjectile(const ModuleShootData* runtimeData, const GameActor* owner) {
    return NotBuiltYet();
}
Projectile* ProjectileModule::GetCurrentProjectile() { return NotBuiltYet(); }
float ProjectileModule::GetEstimatedShotsPerSecond(float reloadTime) const { return NotBuiltYet(); }
Ref<ProjectileModule> ProjectileModule::CreateClone(const ProjectileModule* source, bool inheritGuid, int sourceIndex) {
    return NotBuiltYet();
}
void ProjectileModule::ResetRuntimeData() { NotBuiltYet(); }
