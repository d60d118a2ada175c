#pragma once
#include "engine/fsm/ScriptAction.h"

// Leads the player from room to room of the pistol's quest.
class AncientPistol_WaitForRoomClear : public ScriptAction {
public:
    std::string MoreRooms, NoMoreRooms;

    void OnEnter() override;
    void OnUpdate() override;
};
