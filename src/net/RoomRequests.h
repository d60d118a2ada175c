#pragma once
#include <string>

// The room for the story that a player wants to open, or its changes.
struct CreateStroyRoomReqData {
    std::string HostPlayerId;
    std::string HostPlayerName;
    std::string RoomName;
    std::string Password;  // empty for an open room
    std::string Desc;
    int MaxPlayer = 1;
};

// The room for the weekly challenge that a player wants to open, or its changes.
struct CreateWeekChallengeRoomReqData {
    std::string HostPlayerId;
    std::string HostPlayerName;
    std::string RoomName;
    int MaxPlayers = 0;
    std::string Password;
    int MinLevel = 0;
    std::string Desc;
    bool IsPrivate = false;
};
