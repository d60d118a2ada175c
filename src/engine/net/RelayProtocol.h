#pragma once
#include <cstdint>

// Where relays listen, unless they are told otherwise.
constexpr int kUsualRelayPort = 7780;

// Every message to the relay begins with one of these. All but Data go on with a number that the answer repeats.
enum class RelayRequest : uint8_t {
    CreateRoom,           // room
    ListRooms,            // RoomQuery; the answer holds a list of rooms
    FindRoom,             // room id
    SetStatus,            // room id, status; the master's
    SetAccess,            // room id, visibility, join code, most players; the master's
    Enter,                // room id, join code, player
    SetRoomProperties,    // texts
    SetPlayerProperties,  // texts
    Kick,                 // transport id, reason; the master's
    Data                  // transport id, delivery, bytes
};

// And every message from it with one of these.
enum class RelayNotice : uint8_t {
    Answer,          // number, code, the room or rooms, and for Enter the player's transport id
    RoomChanged,     // who changed it, room
    PlayerEntered,   // who, room
    PlayerLeft,      // who, room
    MasterMigrated,  // 0, room
    Kicked,          // reason
    RoundTripTimes,  // milliseconds by transport id
    Data             // transport id, bytes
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
