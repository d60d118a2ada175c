#pragma once
#include "engine/fsm/ScriptAction.h"

// Whether the players have seen every room of the floor, now or later.
class CheckEntireFloorVisited : public ScriptAction {
public:
    std::string HasVisited, HasNotVisited;
    ScriptBool IncludeSecretRooms = false;
    ScriptBool IncludeWarpRooms = false;
    ScriptBool OnlyIncludeStandardRooms = true;

    // Somebody waits for the last room.
    static inline bool IsQuestCallbackActive = false;

    void OnEnter() override;
};
