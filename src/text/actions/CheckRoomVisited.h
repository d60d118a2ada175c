#pragma once
#include "engine/fsm/ScriptAction.h"

class RoomHandler;

// Whether a player has been in a room.
class CheckRoomVisited : public ScriptAction {
public:
    std::string HasVisited, HasNotVisited;
    Ref<RoomHandler> targetRoom;  // given by who sets up the machine

    void OnEnter() override;
};
