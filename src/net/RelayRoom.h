#pragma once
#include "engine/core/Object.h"
#include "net/LobbyRoom.h"

struct RelayPlayer {
    std::string ID;
    std::string Name;
    uint32_t TransportId = 0;
    Dictionary<std::string, std::string> Properties;  // see PlayerDataKey
};

// The room through which this peer reaches the other one.
struct RelayRoom : Object {
    std::string Id;
    uint32_t MasterTransportId = 0;
    Dictionary<uint32_t, RelayPlayer> Players;  // by their transport ids
    LobbyRoomStatus Status = LobbyRoomStatus::Unknown;
    LobbyRoomVisibility Visibility = LobbyRoomVisibility::Unknown;
    std::string JoinCode;
    Dictionary<std::string, std::string> CustomProperties;  // see RoomDataKey
};
