#pragma once
#include "core/IntVector2.h"
#include "core/Tuple.h"
#include "dungeon/flow/BuilderFlowNode.h"

class DungeonFlow;
class GenericRoomTable;
class LoopFlowBuilder;
class RuntimeRoomExitData;
class VavovaveLayoutManager;
struct IntRect;

ENUM(LoopBuilderCompositeCompositeStyle, NON_LOOP = 0, LOOP = 1);

// An exit of a room that is placed, and one of a room that is to meet it there.
using ExitPair = Tuple<Ref<RuntimeRoomExitData>, Ref<RuntimeRoomExitData>>;

// A group of rooms that is laid out on a canvas of its own: either a loop, which grows from both ends until a hallway
// can close it, or a branching chain. All draws come from the run's stream.
class LoopBuilderComposite : public ArbitraryFlowBuildData {
public:
    using CompositeStyle = LoopBuilderCompositeCompositeStyle;
    using Nodes = BuilderFlowNode::Nodes;

    // Loops have their nodes in the order of the way round, chains begin with their root.
    LoopBuilderComposite(Nodes containedNodes, DungeonFlow* flow, LoopFlowBuilder* owner, CompositeStyle loop);
    ~LoopBuilderComposite() override;

    CompositeStyle loopStyle;
    const Nodes& ContainedNodes() const { return m_containedNodes; }
    bool Contains(const BuilderFlowNode* node) const;
    // Nodes that are joined to the group, and the one in the group that each of them is joined to.
    const Nodes& ExternalConnectedNodes() const { return m_externalConnectedNodes; }
    BuilderFlowNode* GetConnectedInternalNode(BuilderFlowNode* external) const;

    Routine Build(IntVector2 startPosition);
    Ref<VavovaveLayoutManager> CompletedCanvas;
    bool RequiresRegeneration = false;  // it didn't work out

    // --- Hallways between two placed rooms, which are rooms of their own ---

    // Null when the rooms are too far apart or something is in the way.
    static RoomHandler* AttemptLoopClosure(VavovaveLayoutManager* layout, RoomHandler* leftRoom,
                                           RoomHandler* rightRoom);
    static RoomHandler* PlaceProceduralPathRoom(const IntRect& rect, const ExitPair& exits, RoomHandler* initialRoom,
                                                RoomHandler* finalRoom, VavovaveLayoutManager* layout);
    // Along a path from the final room's exit back to that of the initial one.
    static RoomHandler* PlaceProceduralPathRoom(std::vector<IntVector2> path, const ExitPair& exits,
                                                RoomHandler* initialRoom, RoomHandler* finalRoom,
                                                VavovaveLayoutManager* layout);
    // Two cells wide.
    static std::vector<IntVector2> ComposeRoomFromPath(std::span<const IntVector2> path);
    static int GetMaxLoopDistanceThreshold();

    // --- Exits ---

    // Those that a room may still use. Once it uses an exit of a group, others of the group only serve when all groups
    // are in use.
    static std::vector<PrototypeRoomExit*> GetAvailableExits(const RoomHandler* room);
    // Joins two placed rooms at their exits; the first one belongs to the previous node.
    static void HandleAdditionalRoomPlacementData(const ExitPair& exits, BuilderFlowNode* nextNode,
                                                  BuilderFlowNode* previousNode, VavovaveLayoutManager* layout);
    // Where the flow wants a special door between the two.
    static void ApplyForcedDoorType(const ExitPair& exits, const BuilderFlowNode* a, const BuilderFlowNode* b);

private:
    // --- Rooms ---

    bool AcquireRoomIfNecessary(BuilderFlowNode* buildNode) const;
    bool AcquireRoomDirectionalIfNecessary(BuilderFlowNode* buildNode, const BuilderFlowNode* parentNode) const;
    GenericRoomTable* TableOf(const BuilderFlowNode* buildNode) const;
    static RoomHandler* PlaceRoom(BuilderFlowNode* current, VavovaveLayoutManager* layout, IntVector2 newRoomPosition);
    static void RemoveRoom(BuilderFlowNode* current, VavovaveLayoutManager* layout);
    static void UnhandleAdditionalRoomPlacementData(const ExitPair& exits, BuilderFlowNode* nextNode,
                                                    BuilderFlowNode* previousNode, VavovaveLayoutManager* layout);

    // In the order in which they are to be tried.
    static std::vector<ExitPair> GetExitPairsSimple(const BuilderFlowNode* parentNode,
                                                    const BuilderFlowNode* currentNode);
    static std::vector<ExitPair> GetExitPairsPreferDistance(const BuilderFlowNode* parentNode,
                                                            const BuilderFlowNode* currentNode);
    static std::vector<ExitPair> GetExitPairsForNode(const BuilderFlowNode* placedNode, const BuilderFlowNode* nextNode,
                                                     const BuilderFlowNode* currentLoopTargetNode,
                                                     bool minimizeLoopDistance);

    // --- Chains ---

    Routine BuildCompositeDepthFirst(Ref<VavovaveLayoutManager> layout, IntVector2 startPosition);
    Routine BuildCompositeNodeDepthFirst(Ref<VavovaveLayoutManager> layout, BuilderFlowNode* node,
                                         BuilderFlowNode* parentNode, bool* isBuilt);
    void RemoveSubtree(BuilderFlowNode* node, BuilderFlowNode* parentNode, VavovaveLayoutManager* layout);

    // --- Loops ---

    Routine BuildLoopComposite(Ref<VavovaveLayoutManager> layout, IntVector2 startPosition);
    // Adds the next node to a front, which moves on to it; the other front is what the loop grows towards.
    static bool ExtendLoop(BuilderFlowNode*& front, const BuilderFlowNode* otherFront, BuilderFlowNode* nextNode,
                           bool minimizeLoopDistance, VavovaveLayoutManager* layout);
    void PostprocessLoopDirectionality() const;

    Nodes m_containedNodes;
    Nodes m_externalConnectedNodes;
    Dictionary<BuilderFlowNode*, BuilderFlowNode*> m_externalToInternalNodeMap;
    Ref<DungeonFlow> m_flow;
    LoopFlowBuilder* m_owner;
    Dictionary<BuilderFlowNode*, ExitPair> m_connections;  // of each placed node of a chain to its parent
    bool m_isBuilt = false;
};
