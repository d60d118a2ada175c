#pragma once
#include "engine/Core.h"

// Where the second player's portrait stands on boss cards beside this character.
struct PerCharacterCoopPositionData {
    bool flipCoopCultist = false;
    Vector3 percentOffset;
};
