#pragma once
#include "text/actions/NpcAction.h"

// Whether the players have seen every room of the floor, now or later.
class CheckEntireFloorVisited : public NpcAction {
public:
    std::string HasVisited, HasNotVisited;
    ScriptBool IncludeSecretRooms = false;
    ScriptBool IncludeWarpRooms = false;
    ScriptBool OnlyIncludeStandardRooms = true;

    // Somebody waits for the last room.
    static inline bool IsQuestCallbackActive = false;

    void OnEnter() override;

private:
    bool TestCompletion() const;
    bool IsMissing(const RoomHandler& room) const;
    void NotifyComplete();
};
