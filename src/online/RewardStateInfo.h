#pragma once
#include <string>
#include <vector>

#include "engine/core/Enum.h"

// A box only ever goes on to the next state, until the week is over.
ENUM(UIWeekChallengeBoxState, Close = 0, CanOpen = 1, Open = 2);

// The player's boxes of the weekly challenge.
struct RewardStateInfo {
    std::string recordWeekChallengeInfoEndtime;  // of the week that they belong to
    std::vector<UIWeekChallengeBoxState> rewardStateList;
};
