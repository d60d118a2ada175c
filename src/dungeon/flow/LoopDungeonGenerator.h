#pragma once
#include "dungeon/flow/VavovaveDungeonGenSettings.h"

class Dungeon;
class DungeonData;
class DungeonFlow;
class RoomHandler;
class VavovaveLayoutManager;

// Lays out a floor: chooses a flow and puts its rooms in their places, as often as it takes. One seed always gives the
// same floor, however the work is spread over the frames.
class LoopDungeonGenerator : public Object {
public:
    // Makes the seed that of the run. With ignoreDiff it doesn't matter which flows the player has met.
    LoopDungeonGenerator(Dungeon* d, int dungeonSeed, bool ignoreDiff);
    ~LoopDungeonGenerator() override;

    // In place of the one that was chosen.
    void AssignFlow(DungeonFlow* flow);

    // All at once, or a bit each frame; then the floor is in DeferredGeneratedData. Null when nothing worked out.
    DungeonData* GenerateDungeonLayout();
    Routine GenerateDungeonLayoutDeferred();
    Ref<DungeonData> DeferredGeneratedData;

    bool RAPID_DEBUG_ITERATION_MODE = false;  // gives up after the first series of attempts
    int RAPID_DEBUG_ITERATION_INDEX = 0;

    // Why attempts failed, since the last series began.
    static inline int NUM_FAILS_COMPOSITE_REGENERATION = 0;
    static inline int NUM_FAILS_COMPOSITE_ATTACHMENT = 0;

private:
    Routine MakeAttempts(Ref<VavovaveLayoutManager>* layout);
    void GetNewFlowForIteration();
    Ref<DungeonData> MakeFloor(VavovaveLayoutManager* layout) const;
    static void RecalculateRoomDistances(RoomHandler* entrance);

    VavovaveDungeonGenSettings m_patternSettings;
    Ref<DungeonFlow> m_assignedFlow;
    bool m_forceAssignedFlow = false;
};
