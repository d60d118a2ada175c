/*
 * Holds one change of a player stat as plain data: which stat, how the amount is meant, and flags
 * for special cases. PersistsOnCoopDeath needs a Curse amount above 0, so +1 stays with the player
 * and -1 does not.
 */
#pragma once
#include "engine/Core.h"

// The values run from 0 to 30 without a gap. Adding a new stat at the end leaves the existing
// numbers as they are.
ENUM(PlayerStatsStatType, MovementSpeed = 0, RateOfFire = 1, Accuracy = 2, Health = 3, Coolness = 4, Damage = 5,
     ProjectileSpeed = 6, AdditionalGunCapacity = 7, AdditionalItemCapacity = 8, AmmoCapacityMultiplier = 9,
     ReloadSpeed = 10, AdditionalShotPiercing = 11, KnockbackMultiplier = 12, GlobalPriceMultiplier = 13, Curse = 14,
     PlayerBulletScale = 15, AdditionalClipCapacityMultiplier = 16, AdditionalShotBounces = 17,
     AdditionalBlanksPerFloor = 18, ShadowBulletChance = 19, ThrownGunDamage = 20, BrindlecrestDamage = 21,
     DamageToBosses = 22, EnemyProjectileSpeedMultiplier = 23, ExtremeShadowBulletChance = 24,
     ChargeAmountMultiplier = 25, RangeMultiplier = 26, BrindlecrestDistanceMultiplier = 27,
     BrindlecrestSpeedMultiplier = 28, ZevorararClipCapacityMultiplier = 29, MoneyMultiplierFromEnemies = 30);
ENUM(StatModifierModifyMethod, ADDITIVE = 0, MULTIPLICATIVE = 1);

// One change of one player stat.
class StatModifier : public Object {
public:
    using ModifyMethod = StatModifierModifyMethod;

    static Ref<StatModifier> Create(PlayerStatsStatType targetStat, ModifyMethod method, float amount);

    PlayerStatsStatType statToBoost = PlayerStatsStatType::MovementSpeed;
    ModifyMethod modifyType = ModifyMethod::ADDITIVE;
    // Adding 0 changes nothing, but a factor that changes nothing is 1, so MULTIPLICATIVE needs an
    // explicit amount.
    float amount = 0;
    bool hasBeenOwnerlessProcessed = false;
    bool ignoredForSaveData = false;
    bool isMeatBunBuff = false;
    bool endsWithFloor = false;

    // Curses stay with a player who dies in co-op.
    bool PersistsOnCoopDeath() const { return statToBoost == PlayerStatsStatType::Curse && amount > 0; }
};
