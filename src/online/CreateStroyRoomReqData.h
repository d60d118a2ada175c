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
