#pragma once
#include "actors/StatModifier.h"

enum class CustomSynergyType : int;

// A stat that a synergy changes for some seconds.
struct TimedSynergyStatBuff {
    CustomSynergyType RequiredSynergy{};
    PlayerStatsStatType statToBoost = PlayerStatsStatType::MovementSpeed;
    StatModifierModifyMethod modifyType = StatModifierModifyMethod::ADDITIVE;
    float amount = 0;
    float duration = 0;
};
