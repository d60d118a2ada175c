#pragma once
#include "engine/Core.h"

enum class CustomSynergyType : int;

// With the synergy, radial bursts have no more shots than this.
struct SynergyBurstLimit {
    CustomSynergyType RequiredSynergy{};
    int limit = 0;
};
