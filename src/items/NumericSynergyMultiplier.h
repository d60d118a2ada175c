#pragma once
#include "engine/Core.h"

enum class CustomSynergyType : int;

// A factor that a synergy gives.
struct NumericSynergyMultiplier {
    CustomSynergyType RequiredSynergy{};
    float SynergyMultiplier = 0;
};
