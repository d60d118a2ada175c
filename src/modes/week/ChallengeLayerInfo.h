#pragma once
#include "engine/Core.h"
#include "modes/week/RewardIdType.h"

// One level of a weekly challenge, which is one floor.
class ChallengeLayerInfo : public Object {
public:
    int layer = 0;
    int roomSkeleton = 0;  // which flow the floor has; 3 for any
    RewardIdType passReward{};
    int passRewardCount = 0;
    std::vector<int> shopPool;  // all that shops sell, if there is any
    float pirceMultiple = 0;
    std::vector<int> compensateList;  // what the player begins with, besides the currency
    float sheelCoinNum = 0;
};
