/*
 * Decides for one module which projectile template comes next, at what angle it leaves, how large
 * the clip is and which shots count as its last. The module holds the settings and its place in
 * the projectile sequence, while the progress of the clip comes in from outside as
 * ModuleShootData. Clip sizes pass through the owner's stats first, and the test for the last
 * shots builds on that result. Clones carry an identity string, by which they can stand for their
 * source.
 */
#include "combat/guns/ProjectileModule.h"

#include <numeric>

#include "combat/guns/GameUIAmmoTypeAmmoType.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Rules.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"

CLASS(ProjectileModule, Object, shootStyle, ammoType, customAmmoType, projectiles, sequenceStyle, orderedGroupCounts,
      chargeProjectiles, maxChargeTime, triggerCooldownForAnyChargeAmount, isFinalVolley, usesOptionalFinalProjectile,
      finalProjectile, finalVolley, numberOfFinalProjectiles, finalAmmoType, finalCustomAmmoType, angleFromAim,
      alternateAngle, angleVariance, positionOffset, mirror, inverted, ammoCost, burstShotCount, burstCooldownTime,
      cooldownTime, numberOfShotsInClip, ignoredForReloadPurposes, isExternalAddedModule, IsDuctTapeModule,
      CloneSourceIndex, runtimeGuid);

// All shots of the game walk through one even sequence.
static int s_angleVarianceIterator = 0;
WORLD_STATIC(s_angleVarianceIterator);

void ProjectileModule::IncrementShootCount() {
    if (!projectiles.empty())
        m_currentOrderedProjNumber = (m_currentOrderedProjNumber + 1) % static_cast<int>(projectiles.size());
}

// The levels may stand in any order, since the longest time reached wins. Of two levels with equal
// times the first in the list stays.
ProjectileModule::ChargeProjectile* ProjectileModule::GetChargeProjectile(float chargeTime) const {
    ChargeProjectile* reached = nullptr;
    for (ChargeProjectile* level : chargeProjectiles)
        if (level->ChargeTime <= chargeTime && (!reached || level->ChargeTime > reached->ChargeTime)) reached = level;
    return reached;
}

float ProjectileModule::LongestChargeTime() const {
    float longest = 0;
    for (ChargeProjectile* level : chargeProjectiles) longest = std::max(longest, level->ChargeTime);
    return longest;
}

float ProjectileModule::GetAngleVariance(float customVariance, float varianceMultiplier) const {
    float share = OrvikMathCollege::GetLowDiscrepancyRandom(s_angleVarianceIterator++);
    // Spreads a share between 0 and 1 evenly over both sides: with a variance of 5, a share of
    // 0.25 gives -2.5 and 0.5 gives 0, before the multiplier.
    return (share * 2 * customVariance - customVariance) * varianceMultiplier;
}

float ProjectileModule::GetAngleForShot(float alternateAngleSign, float varianceMultiplier,
                                        std::optional<float> overrideAngleVariance) const {
    // An override is taken as it is, without the multiplier, and leaves the common sequence where
    // it was. Only angleFromAim changes sides; the variance is added afterwards.
    float variance = overrideAngleVariance ? *overrideAngleVariance : GetAngleVariance(varianceMultiplier);
    return angleFromAim * alternateAngleSign + variance;
}

void ProjectileModule::ClearOrderedProjectileData() {
    m_currentOrderedProjNumber = 0;
    m_currentOrderedGroupNumber = 0;
}

static int ClipOf(const GameActor* owner, int numberOfShotsInClip) {
    const PlayerController* player = As<PlayerController>(owner);
    // A clip of one shot stays so whatever the stats say, and owners other than players get the
    // plain number.
    if (numberOfShotsInClip == 1 || !player || !player->stats) return numberOfShotsInClip;
    float enlarged = player->stats->GetStatValue(PlayerStatsStatType::AdditionalClipCapacityMultiplier) *
                     static_cast<float>(numberOfShotsInClip);
    // Rounded down only once, after both factors: 6 shots with 1.25 and 2 make 15, where rounding
    // in between would make 14.
    int clip =
        Mathf::FloorToInt(player->stats->GetStatValue(PlayerStatsStatType::ZevorararClipCapacityMultiplier) * enlarged);
    // A negative clip stays negative, as the mark of one without end, and others hold at least one
    // shot.
    return clip < 0 ? clip : std::max(1, clip);
}

int ProjectileModule::GetModNumberOfShotsInClip(const GameActor* owner) const {
    int shots = ClipOf(owner, numberOfShotsInClip);
    Rules::ShotsInClip(shots);
    return shots;
}

// Giving back the whole clip moves the threshold in IsAmongLastShots to 0, so that every shot is a
// final one.
int ProjectileModule::GetModifiedNumberOfFinalProjectiles(const GameActor* owner) const {
    const PlayerController* player = As<PlayerController>(owner);
    bool areAllFinal = player && player->OnlyFinalProjectiles.Value() && numberOfFinalProjectiles > 0;
    return areAllFinal ? GetModNumberOfShotsInClip(owner) : numberOfFinalProjectiles;
}

// With a clip of 10 and 3 final projectiles this holds from 7 shots fired, that is for the eighth,
// ninth and tenth. The count must therefore be read before the coming shot is added to it.
bool ProjectileModule::IsAmongLastShots(const ModuleShootData* runtimeData, const GameActor* owner) const {
    return usesOptionalFinalProjectile &&
           runtimeData->numberShotsFired >=
               GetModNumberOfShotsInClip(owner) - GetModifiedNumberOfFinalProjectiles(owner);
}

bool ProjectileModule::IsFinalShot(const ModuleShootData* runtimeData, const GameActor* owner) const {
    return !runtimeData->needsReload && (isFinalVolley || IsAmongLastShots(runtimeData, owner));
}

// Answers with the number of final shots rather than a yes or no. A final volley takes the place
// of the single final projectile, which is then not compared.
int ProjectileModule::ContainsFinalProjectile(const Projectile* testProj) const {
    if (!usesOptionalFinalProjectile) return 0;
    if (!finalVolley) return finalProjectile == testProj ? numberOfFinalProjectiles : 0;
    for (const ProjectileModule* module : finalVolley->projectiles)
        if (std::count(module->projectiles.begin(), module->projectiles.end(), testProj) > 0)
            return numberOfFinalProjectiles;
    return 0;
}

Projectile* ProjectileModule::GetCurrentProjectile(const ModuleShootData* runtimeData, const GameActor* owner) {
    return IsAmongLastShots(runtimeData, owner) ? finalProjectile.Get() : NextInSequence();
}

// For a charged module this takes the first level in the list that has a projectile, not the one
// reached, and marks that template as piercing minor breakables. Whoever needs the level for a
// given time asks GetChargeProjectile.
Projectile* ProjectileModule::GetCurrentProjectile() {
    if (shootStyle != ShootStyle::Charged) return NextInSequence();
    for (const ChargeProjectile* level : chargeProjectiles) {
        if (!level->Projectile) continue;
        level->Projectile->pierceMinorBreakables = true;
        return level->Projectile;
    }
    return nullptr;
}

Projectile* ProjectileModule::NextInSequence() {
    int count = static_cast<int>(projectiles.size());
    if (count == 0) return nullptr;
    if (sequenceStyle == ProjectileSequenceStyle::Ordered) return projectiles[m_currentOrderedProjNumber];
    if (sequenceStyle == ProjectileSequenceStyle::Random || orderedGroupCounts.empty())
        return projectiles[Random::Range(0, count)];
    int group = m_currentOrderedGroupNumber;
    // With group sizes 2 and 3, the first call draws index 0 or 1 and the second index 2, 3 or 4,
    // as the upper end is excluded. The sizes together must not exceed the number of projectiles.
    int first = std::accumulate(orderedGroupCounts.begin(), orderedGroupCounts.begin() + group, 0);
    m_currentOrderedGroupNumber = (group + 1) % static_cast<int>(orderedGroupCounts.size());
    return projectiles[Random::Range(first, first + orderedGroupCounts[group])];
}

float ProjectileModule::GetEstimatedShotsPerSecond(float reloadTime) const {
    float seconds = cooldownTime;
    // Without a cooldown there is no rate to tell, and 0 avoids a division by zero below.
    if (seconds <= 0) return 0;
    if (shootStyle == ShootStyle::Burst && burstShotCount > 1 && burstCooldownTime > 0) {
        float shots = static_cast<float>(burstShotCount);
        seconds = (seconds + burstCooldownTime * (shots - 1)) / shots;
    }
    return 1 / (numberOfShotsInClip < 1 ? seconds : seconds + reloadTime / static_cast<float>(numberOfShotsInClip));
}

static std::string NewIdentity() {
    static int s_count = 0;
    return Format("module {0}", ++s_count);
}

// The clone shares the level objects with its source, so changing a level through one shows in the
// other. An inherited identity is kept unless it is empty; a fresh one comes from a counter.
Ref<ProjectileModule> ProjectileModule::CreateClone(const ProjectileModule* source, bool inheritGuid, int sourceIndex) {
    Ref<ProjectileModule> clone = static_cast<ProjectileModule*>(CopyOf(source).Get());
    clone->chargeProjectiles = source->chargeProjectiles;  // a charge that is under way goes on with them
    clone->CloneSourceIndex = std::max(sourceIndex, -1);
    if (!inheritGuid || clone->runtimeGuid.empty()) clone->runtimeGuid = NewIdentity();
    return clone;
}

void ProjectileModule::ResetRuntimeData() {
    ClearOrderedProjectileData();
    // An identity once given outlasts the reset; only the place in the sequence starts over.
    if (runtimeGuid.empty()) runtimeGuid = NewIdentity();
}
