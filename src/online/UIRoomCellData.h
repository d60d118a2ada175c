#pragma once
#include "engine/core/Object.h"

// A room for the story, as the list of rooms shows it.
struct UIStoryRoomListCellData {
    std::string RoomId;
    std::string OwnerID;
    std::string JoinCode;
    std::string RoomName;
    bool IsLocked = false;
    std::string HostName;
    std::string HostSdkId;
    std::string MemberName;
    std::string MemberSdkId;
    bool InBattle = false;
    int Lag = 0;  // milliseconds
    std::string RoomDesc;
    int PlayerCount = 0;
    bool IsFull = false;
    bool ForceCloseBtn = false;
};

// And one for the weekly challenge.
struct UIWeekChallengeRoomCellData : UIStoryRoomListCellData {
    int RankLv = 0;  // the least level that may join
};
