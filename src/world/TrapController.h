#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

// The base of the traps that rooms place.
class TrapController : public DungeonPlaceableBehaviour {
public:
    std::string TrapSwitchState;  // of the sounds' group "ENV_Trap"

    // Marks the cells below it.
    GameObject* InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool deferConfiguration = false,
                                  int assignedPathIDx = -1, int assignedPathStartNode = -1) override;
};
