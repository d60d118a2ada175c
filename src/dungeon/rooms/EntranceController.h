#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

// The way into a floor. It clears a piece of the wall around itself, in cells from its own.
class EntranceController : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    int wallClearanceXStart = 0;
    int wallClearanceYStart = 0;
    int wallClearanceWidth = 4;
    int wallClearanceHeight = 2;
    Ref<Transform> spawnTransform;  // where the players appear

    void ConfigureOnPlacement(RoomHandler* room) override;
};
