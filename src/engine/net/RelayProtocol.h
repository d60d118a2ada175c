#pragma once
#include <cstdint>

#include "engine/net/RelayRoom.h"

// Where relays listen, unless they are told otherwise.
constexpr int kUsualRelayPort = 7780;

// Every message to the relay begins with one of these. All but Data go on with a number that the answer repeats.
enum class RelayRequest : uint8_t {
    CreateRoom,           // room
    ListRooms,            // RoomQuery; the answer holds a list of rooms
    FindRoom,             // room id
    SetStatus,            // room id, status; the master's
    SetAccess,            // RelayAccess; the master's
    Enter,                // RelayEntry; the answer holds a RelayPlace
    SetRoomProperties,    // RelayRoomTexts
    SetPlayerProperties,  // RelayPlayerTexts
    Kick,                 // RelayKick; the master's
    Data                  // transport id, delivery, bytes
};

// And every message from it with one of these.
enum class RelayNotice : uint8_t {
    Answer,          // number, code, and the room or what else was asked for
    RoomChanged,     // who changed it, room
    PlayerEntered,   // who, room
    PlayerLeft,      // who, room
    MasterMigrated,  // 0, room
    Kicked,          // reason
    RoundTripTimes,  // milliseconds by transport id
    Data             // transport id, bytes
};

// Who may come into a room, and how many.
struct RelayAccess {
    std::string RoomId;
    LobbyRoomVisibility Visibility = LobbyRoomVisibility::Unknown;
    std::string JoinCode;
    int MaxPlayers = 0;
};
struct RelayEntry {
    std::string RoomId;
    std::string JoinCode;
    RelayPlayer Player;
    std::string Secret;  // of the last place; whoever has it takes that place again
};
struct RelayPlace {
    RelayRoom Room;
    uint32_t TransportId = 0;
    std::string Secret;  // told to nobody else
};
struct RelayRoomTexts {
    TextMap Texts;
};
struct RelayPlayerTexts {
    TextMap Texts;
};
struct RelayKick {
    uint32_t TransportId = 0;
    std::string Reason;
};

// Codes of answers.
enum RelayCode : int {
    kRelaySuccess = 0,
    kRelayNoConnection = 9999,
    kRelayRoomFull = 20001,
    kRelayNotAllowed = 20002,
    kRelayWrongPassword = 20003,
    kRelayRoomNotFound = 20102
};
