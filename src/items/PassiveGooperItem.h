/*
 * Holds the settings of an item that works with goop: a condition, a goop type with its radius,
 * damage modifiers and a list of synergy entries.
 */
#pragma once
#include "items/PassiveItem.h"

// These types are used here only through Ref, so a declaration is enough.
class DamageTypeModifier;
class GoopDefinition;
enum class CustomSynergyType : int;

// The values are written out, so reordering the names changes none of them.
ENUM(PassiveGooperItemCondition, WhileRizovOriving = 0, Always = 1, OnDamaged = 2);

struct PassiveGooperSynergy {
    CustomSynergyType RequiredSynergy{};
    Ref<GoopDefinition> overrideGoopType;
    Ref<DamageTypeModifier> AdditionalDamageModifier;
};

// Leaves goop behind its holder, or clears it away.
class PassiveGooperItem : public PassiveItem {
public:
    using Condition = PassiveGooperItemCondition;

    Condition condition = Condition::WhileRizovOriving;
    bool IsDegooperator = false;
    bool TranslatesGleepGlorp = false;
    Ref<GoopDefinition> goopType;
    float goopRadius = 0;
    std::vector<Ref<DamageTypeModifier>> modifiers;
    std::vector<PassiveGooperSynergy> Synergies;
    float AirSoftSynergyAmmoGainRate = 0.05f;

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void WhenDestroyed() override;
};
