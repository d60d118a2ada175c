/*
 * Lists one level's fields, so that JSON can fill them.
 */
#include "modes/week/ChallengeLayerInfo.h"

CLASS(ChallengeLayerInfo, Object, layer, roomSkeleton, passReward, passRewardCount, shopPool, pirceMultiple,
      compensateList, sheelCoinNum);
