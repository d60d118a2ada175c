#pragma once
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"

class DungeonFlowNode;
class PrototypeRoomExit;
class RoomHandler;

// A room that is built depth first: what the plan says of it, and by which exits it hangs on the room before it.
class FlowNodeBuildData : public Object {
public:
    explicit FlowNodeBuildData(DungeonFlowNode* flowNode);

    Ref<DungeonFlowNode> node;
    bool usesOverrideCategory = false;
    PrototypeDungeonRoomRoomCategory overrideCategory{};
    Ref<RoomHandler> room;
    bool unbuilt = true;
    Ref<PrototypeRoomExit> sourceExit;    // of the room before it
    Ref<PrototypeRoomExit> roomEntrance;  // of the room itself
    Ref<RoomHandler> sourceRoom;
    std::vector<Ref<FlowNodeBuildData>> childBuildData;

    // Join the room to the one before it, and undo that.
    void MarkExits() const;
    void UnmarkExits() const;
};

// Nodes that are built together.
class DungeonChainStructure : public Object {
public:
    Ref<FlowNodeBuildData> parentNode;
    Ref<FlowNodeBuildData> optionalRequiredNode;
    std::vector<Ref<FlowNodeBuildData>> containedNodes;
    int previousLoopDistanceMetric = std::numeric_limits<int>::max();
};
