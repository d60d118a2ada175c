#pragma once
#include "engine/Core.h"

// The chances of each quality among the random things with which a character starts.
struct RandomStartingEquipmentSettings {
    float D_CHANCE = 0.5f;
    float C_CHANCE = 0.4f;
    float B_CHANCE = 0.3f;
    float A_CHANCE = 0.05f;
    float S_CHANCE = 0.05f;
    std::vector<int> ExcludedPickups;
};
