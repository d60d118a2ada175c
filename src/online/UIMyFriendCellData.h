#pragma once
#include "engine/core/Object.h"
#include "online/BOPlayerDetailData.h"

// A friend as lists show it.
struct UIMyFriendCellData {
    std::string ObjectId;
    std::string Name;
    std::string IconAvatar;  // its address
    bool IsOnline = false;
    int State = 0;                       // 0 is offline, 1 free, 2 plays
    Ref<BOPlayerDetailData> DetailData;  // not in the list of friends
};
