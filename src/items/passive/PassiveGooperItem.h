/*
 * Declares a passive item in which a wound to the holder and a roll frame both lead to the same
 * goop routine, while the condition field names the trigger that is wanted. A synergy entry can
 * bring another goop and one more damage modifier, and keeps its own flag for whether it is
 * applied.
 */
#pragma once
#include "items/PassiveItem.h"

class DamageTypeModifier;
class GoopDefinition;
enum class CustomSynergyType : int;

ENUM(PassiveGooperItemCondition, WhileRizovOriving = 0, Always = 1, OnDamaged = 2);

struct PassiveGooperSynergy {
    CustomSynergyType RequiredSynergy{};
    Ref<GoopDefinition> overrideGoopType;
    Ref<DamageTypeModifier> AdditionalDamageModifier;
    bool m_processed = false;  // it counts now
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
    // A fraction of a round: at 0.05 it takes 20 cells to make up 1.
    float AirSoftSynergyAmmoGainRate = 0.05f;  // for each cell of goop

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
    void EachFrame() override;

private:
    // The player passed in goes unused: DoGoop takes no argument and has to work from the item's
    // own state.
    void HandleReceivedDamage(PlayerController* player) { DoGoop(); }
    void OnRollFrame(PlayerController* player) { DoGoop(); }
    void DoGoop();
    void GainAmmo(Vector2 center);
    void SetSynergy(PassiveGooperSynergy& synergy, bool isActive, PlayerController* player);

    Ref<GoopDefinition> m_cachedGoopType;
    float m_synergyAccumAmmo = 0;
};
