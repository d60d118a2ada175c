#pragma once
#include "engine/Core.h"

class GameActor;
class ModuleShootData;
class Projectile;
class ProjectileModuleChargeProjectile;
class ProjectileVolleyData;
enum class GameUIAmmoTypeAmmoType : int;

ENUM(ProjectileModuleShootStyle, SemiAutomatic = 0, Automatic = 1, Beam = 2, Charged = 3, Burst = 4);
ENUM(ProjectileModuleProjectileSequenceStyle, Random = 0, Ordered = 1, OrderedGroups = 2);

// One barrel of a gun, which fires on its own: how the trigger drives it, what it fires, how often and where to.
class ProjectileModule : public Object {
public:
    using AmmoType = GameUIAmmoTypeAmmoType;
    using ChargeProjectile = ProjectileModuleChargeProjectile;
    using ProjectileSequenceStyle = ProjectileModuleProjectileSequenceStyle;
    using ShootStyle = ProjectileModuleShootStyle;

    ShootStyle shootStyle = ShootStyle::SemiAutomatic;
    AmmoType ammoType{};
    std::string customAmmoType;

    std::vector<Ref<Projectile>> projectiles;
    ProjectileSequenceStyle sequenceStyle = ProjectileSequenceStyle::Random;
    std::vector<int> orderedGroupCounts;  // the sizes of the groups in projectiles

    std::vector<Ref<ChargeProjectile>> chargeProjectiles;
    float maxChargeTime = 0;  // when the charge goes off by itself; 0 for never
    bool triggerCooldownForAnyChargeAmount = false;

    // The last shots of a clip.
    bool isFinalVolley = false;  // every shot is one
    bool usesOptionalFinalProjectile = false;
    Ref<Projectile> finalProjectile;
    Ref<ProjectileVolleyData> finalVolley;
    int numberOfFinalProjectiles = 1;
    AmmoType finalAmmoType{};
    std::string finalCustomAmmoType;

    // Degrees from where the gun aims, units from its barrel.
    float angleFromAim = 0;
    bool alternateAngle = false;  // angleFromAim changes sides from shot to shot
    float angleVariance = 0;      // to either side
    Vector3 positionOffset;
    bool mirror = false;  // every shot has a twin on the other side
    bool inverted = false;

    int ammoCost = 1;
    int burstShotCount = 3;
    float burstCooldownTime = 0.2f;
    float cooldownTime = 1;
    int numberOfShotsInClip = -1;  // below 1: it never reloads
    bool ignoredForReloadPurposes = false;

    bool isExternalAddedModule = false;  // by an item; without the gun's own effects
    bool IsDuctTapeModule = false;       // from another gun; it fires in every tier
    int CloneSourceIndex = -1;           // the place of the module that it was cloned from
    std::string runtimeGuid;             // what it is known by when the volley is made anew

    // What the owner's stats make of it; negative for a clip without end.
    int GetModNumberOfShotsInClip(const GameActor* owner) const;
    int GetModifiedNumberOfFinalProjectiles(const GameActor* owner) const;
    bool IsFinalShot(const ModuleShootData* runtimeData, const GameActor* owner) const;
    bool HasFinalVolleyOverride() const { return usesOptionalFinalProjectile && finalVolley; }
    int ContainsFinalProjectile(const Projectile* testProj) const;

    // The template of the next shot. Ordered ones go on with IncrementShootCount, groups with every call.
    Projectile* GetCurrentProjectile(const ModuleShootData* runtimeData, const GameActor* owner);
    Projectile* GetCurrentProjectile();
    void IncrementShootCount();
    // The highest level that the time reaches, or null.
    ChargeProjectile* GetChargeProjectile(float chargeTime) const;
    float LongestChargeTime() const;

    float GetAngleVariance(float varianceMultiplier = 1) const {
        return GetAngleVariance(angleVariance, varianceMultiplier);
    }
    float GetAngleVariance(float customVariance, float varianceMultiplier) const;
    float GetAngleForShot(float alternateAngleSign = 1, float varianceMultiplier = 1,
                          std::optional<float> overrideAngleVariance = {}) const;
    Vector3 InversePositionOffset() const { return {positionOffset.x, -positionOffset.y, positionOffset.z}; }
    float GetEstimatedShotsPerSecond(float reloadTime) const;

    static Ref<ProjectileModule> CreateClone(const ProjectileModule* source, bool inheritGuid = true,
                                             int sourceIndex = -1);
    void ClearOrderedProjectileData();
    void ResetRuntimeData();

private:
    bool IsAmongLastShots(const ModuleShootData* runtimeData, const GameActor* owner) const;
    Projectile* NextInSequence();

    int m_currentOrderedProjNumber = 0;
    int m_currentOrderedGroupNumber = 0;
};
