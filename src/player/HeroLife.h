#pragma once
#include "engine/Core.h"

class PlayerController;

// What heroes live by. One has no hearts, only armour: hearts give him nothing, and whoever brings him back gives him
// armour instead.
struct HeroLife {
    static constexpr float kArmor = 6, kArmorFromBonfire = 2, kLastArmor = 1;

    // From death, or just before it. Without a number, all his hearts.
    static void GiveBack(const PlayerController& hero, float armor = kArmor, std::optional<float> hearts = {});
    // As many as a floor begins with, alone or beside the second player of a device.
    static void CountBlanks(PlayerController& hero);
    static bool IsWhole(const PlayerController& hero);
    // Nobody plays on when he falls, nor is on his way back.
    static bool IsLast(const PlayerController& hero);
};
