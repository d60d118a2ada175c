#pragma once
#include <vector>

// All that a player has, by the ids of the pickups.
struct VerificationDropInfo {
    bool isGhost = false;
    int currentUseGun = -1;
    std::vector<int> guns;
    std::vector<int> activeItems;
    std::vector<int> passiveItems;
};
