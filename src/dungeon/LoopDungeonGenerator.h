#pragma once
#include "engine/Core.h"

class Dungeon;
class DungeonData;
class DungeonFlow;

// Lays out a floor: chooses a plan and puts the rooms in their places, as often as it takes.
class LoopDungeonGenerator : public Object {
public:
    // Makes the seed that of the run. With ignoreDiff it doesn't matter which plans the player has met.
    LoopDungeonGenerator(Dungeon* d, int dungeonSeed, bool ignoreDiff);

    void AssignFlow(DungeonFlow* flow);

    // All at once, or a bit each frame; then the floor is in DeferredGeneratedData.
    DungeonData* GenerateDungeonLayout();
    Routine GenerateDungeonLayoutDeferred();
    Ref<DungeonData> DeferredGeneratedData;

    bool RAPID_DEBUG_ITERATION_MODE = false;  // gives up after the first series of attempts
    int RAPID_DEBUG_ITERATION_INDEX = 0;
};
