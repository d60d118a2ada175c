#pragma once
#include "engine/core/Dictionary.h"
#include "engine/core/Enum.h"

ENUM(LobbyRoomStatus, Unknown = 0, Created = 1, ServerAllocated = 2, Ready = 3, Running = 4, AllocatedFailed = 5,
     Closed = 6);
ENUM(LobbyRoomVisibility, Unknown = 0, Public = 1, Private = 2);

// A room as the lobby lists it. The names of its properties are in RoomDataKey.
struct LobbyRoom {
    std::string Id;
    std::string OwnerId;
    std::string Name;
    LobbyRoomStatus Status = LobbyRoomStatus::Unknown;
    LobbyRoomVisibility Visibility = LobbyRoomVisibility::Unknown;
    int PlayerCount = 0;
    Dictionary<std::string, std::string> CustomProperties;
};

struct LobbyRoomAnswer {
    int Code = 0;  // 0 for success
    LobbyRoom Room;
};
