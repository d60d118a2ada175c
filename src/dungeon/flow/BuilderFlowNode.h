#pragma once
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "engine/core/Dictionary.h"

class DungeonFlowNode;
class PrototypeDungeonRoom;
class PrototypeRoomExit;
class RoomHandler;

// What the layout of a floor is built from: single rooms, and groups of them.
class ArbitraryFlowBuildData : public Object {};

// A room that an attempt to lay out a floor has to place. The nodes form a tree, with links between nodes where loops
// close. Parents own their children; all other links are good as long as the LoopFlowBuilder that has the nodes.
class BuilderFlowNode : public ArbitraryFlowBuildData {
public:
    using RoomCategory = PrototypeDungeonRoomRoomCategory;
    using Nodes = std::vector<BuilderFlowNode*>;

    explicit BuilderFlowNode(DungeonFlowNode* flowNode);
    ~BuilderFlowNode() override;

    int identifier = -1;  // in the order in which the tree was made; the root has 0
    Ref<DungeonFlowNode> node;

    // --- The room ---

    bool AcquiresRoomAsNecessary = false;  // not before it is placed
    Ref<PrototypeDungeonRoom> assignedPrototypeRoom;
    Ref<RoomHandler> instanceRoom;  // once it is placed
    bool usesOverrideCategory = false;
    RoomCategory overrideCategory{};

    void SetRoom(PrototypeDungeonRoom* room);
    RoomCategory Category() const;
    // For combat or passing through.
    bool IsStandardCategory() const;

    // --- The tree ---

    BuilderFlowNode* parentBuilderNode = nullptr;
    std::optional<std::vector<Ref<BuilderFlowNode>>> childBuilderNodes;  // not set until the flow was asked for them
    BuilderFlowNode* loopConnectedBuilderNode = nullptr;

    // The number of rooms that it is joined to.
    int Connectivity() const;
    // Whether there are so many nodes above it.
    bool IsOfDepth(int depth) const;
    // The children, then the parent, then the other end of a loop.
    Nodes GetAllConnectedNodes(std::span<BuilderFlowNode* const> excluded = {}) const;
    // Turns all links on the way up.
    void MakeNodeTreeRoot();
    void AddChild(BuilderFlowNode* child);
    void RemoveChild(BuilderFlowNode* child);

    // --- Exits of the placed room, and where they lead ---

    Dictionary<Ref<PrototypeRoomExit>, BuilderFlowNode*> exitToNodeMap;
    Dictionary<BuilderFlowNode*, Ref<PrototypeRoomExit>> nodeToExitMap;

    // --- Nodes that were added to the flow ---

    bool IsInjectedNode = false;
    BuilderFlowNode* InjectionTarget = nullptr;  // for which it was added
    Nodes InjectionFrameSequence;                // of the two ends of a frame: all of it, in order

    // Before its group is laid out anew.
    void ClearData();
};
