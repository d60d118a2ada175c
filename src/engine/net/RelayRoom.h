#pragma once
#include <string>

#include "engine/core/Dictionary.h"
#include "engine/core/Enum.h"

ENUM(LobbyRoomStatus, Unknown = 0, Created = 1, ServerAllocated = 2, Ready = 3, Running = 4, AllocatedFailed = 5,
     Closed = 6);
ENUM(LobbyRoomVisibility, Unknown = 0, Public = 1, Private = 2);

using TextMap = Dictionary<std::string, std::string>;

struct RelayPlayer {
    std::string ID;
    std::string Name;
    uint32_t TransportId = 0;
    TextMap Properties;
};

constexpr int kMostRelayPlayers = 4;  // in a room

// A room of the relay, through which players reach each other. The lobby lists it.
struct RelayRoom {
    std::string Id;
    std::string Namespace;
    std::string Name;
    std::string OwnerId;  // the player who made it
    std::string Region;
    int MaxPlayers = 0;
    LobbyRoomStatus Status = LobbyRoomStatus::Unknown;
    LobbyRoomVisibility Visibility = LobbyRoomVisibility::Unknown;
    std::string JoinCode;  // a private room's password; only its members are told
    TextMap CustomProperties;
    uint32_t MasterTransportId = 0;             // who hosts the session
    Dictionary<uint32_t, RelayPlayer> Players;  // by their transport ids
};

// What is asked of a list of rooms.
struct RoomQuery {
    std::string Namespace;  // one that ends with an underscore stands for all that begin so
    std::string Name;       // a part of it; empty for all
    int Start = 0;
    int Count = 0;
    bool IsJoinable = false;  // only public rooms that wait for somebody
};

struct RoomAnswer {
    int Code = 0;  // 0 for success
    RelayRoom Room;
};
