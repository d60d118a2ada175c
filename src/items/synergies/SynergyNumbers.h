#pragma once
#include "actors/StatModifier.h"
#include "engine/Core.h"

enum class CustomSynergyType : int;

// A factor that a synergy gives.
struct NumericSynergyMultiplier {
    CustomSynergyType RequiredSynergy{};
    float SynergyMultiplier = 0;
};

// A stat that a synergy changes for some seconds.
struct TimedSynergyStatBuff {
    CustomSynergyType RequiredSynergy{};
    PlayerStatsStatType statToBoost = PlayerStatsStatType::MovementSpeed;
    StatModifierModifyMethod modifyType = StatModifierModifyMethod::ADDITIVE;
    float amount = 0;
    float duration = 0;
};
