#pragma once
#include <deque>

#include "dungeon/flow/BuilderFlowNode.h"
#include "dungeon/flow/RuntimeInjectionFlags.h"

class DungeonFlow;
class LoopBuilderComposite;
class ProceduralFlowModifierData;
class RuntimeInjectionMetadata;
class SharedInjectionData;
class VavovaveLayoutManager;
class WeightedRoom;
enum class DungeonDataDirection : int;
enum class GlobalDungeonDataValidTilesets : int;
enum class ProceduralFlowModifierDataFlowModifierPlacementType : int;
struct DungeonFlowSubtypeRestriction;

// A tree of rooms, cut into loops and chains.
struct FlowCompositeMetastructure {
    using Nodes = BuilderFlowNode::Nodes;

    std::vector<Nodes> loopLists;
    std::vector<Nodes> compositeLists;  // the chains
    Nodes usedList;                     // all that are in one of them

    bool IsUsed(const BuilderFlowNode* node) const { return std::ranges::find(usedList, node) != usedList.end(); }
    bool ContainedInBidirectionalLoop(const BuilderFlowNode* node) const;
};

// How far the choice of a room has given in: rooms may come twice, and then more often than their tables allow.
enum class LoopFlowBuilderFallbackLevel : int { NOT_FALLBACK = 0, FALLBACK_STANDARD = 1, FALLBACK_EMERGENCY = 2 };

// One attempt to lay out a floor: makes a tree of rooms from the flow, adds others to it, cuts it into loops and
// chains, lays out each of them on a canvas of its own and puts the canvases together.
//
// Each section has its own source file, such as LoopFlowBuilder_Tree.cpp. All draws come from the run's stream, and
// their order makes the floor what it is.
class LoopFlowBuilder : public Object {
public:
    using FallbackLevel = LoopFlowBuilderFallbackLevel;
    using RoomCategory = PrototypeDungeonRoomRoomCategory;
    using Nodes = BuilderFlowNode::Nodes;
    using WeightedRooms = std::vector<Ref<WeightedRoom>>;

    static constexpr int MAX_LOOP_REGENERATION_ATTEMPTS = 100;
    static constexpr int MAX_NONLOOP_REGENERATION_ATTEMPTS = 5;

    explicit LoopFlowBuilder(DungeonFlow* flow);
    ~LoopFlowBuilder() override;

    // Waits wherever the work may be interrupted.
    Routine DeferredBuild();
    bool DeferredGenerationSuccess = false;
    Ref<VavovaveLayoutManager> DeferredGeneratedLayout;  // only when it succeeded

    std::vector<Ref<BuilderFlowNode>> allBuilderNodes;
    Dictionary<Ref<DungeonFlowNode>, int> usedSubchainData;  // how often the flow built each subchain

    // That of the floor that is made, else of the one that is played; none without a floor.
    static GlobalDungeonDataValidTilesets Tileset();

    // --- Rooms: which prototype each node gets ---

    void AcquirePrototypeRoom(BuilderFlowNode* buildData);
    // Rooms before a boss have to open towards him.
    void HandleBossFoyerAcquisition(BuilderFlowNode* buildData, bool isFallback = false);
    // Null when there is none.
    PrototypeDungeonRoom* GetAvailableRoom(RoomCategory category, int requiredExits, const WeightedRooms& source,
                                           FallbackLevel fallback = FallbackLevel::NOT_FALLBACK);
    PrototypeDungeonRoom* GetAvailableRoomByExitDirection(RoomCategory category, int requiredExits,
                                                          std::span<const DungeonDataDirection> exitDirections,
                                                          const WeightedRooms& source,
                                                          FallbackLevel fallback = FallbackLevel::NOT_FALLBACK);
    // Notes that a node has the room, or has it no more.
    void AssignRoom(BuilderFlowNode* buildData, PrototypeDungeonRoom* room);
    void ClearPlacedRoomData(BuilderFlowNode* buildData);

    // --- Tree ---

    // Null when the flow has no first node.
    BuilderFlowNode* ComposeFlowTree();
    static BuilderFlowNode* RerootTreeAtHighestConnectivity(BuilderFlowNode* root);
    FlowCompositeMetastructure ConvertTreeToCompositeStructure(BuilderFlowNode* root);
    // Breadth-first.
    static void PerformOperationOnTreeNodes(BuilderFlowNode* root, const std::function<void(BuilderFlowNode*)>& action);

private:
    // --- Rooms ---

    std::vector<WeightedRoom*> GetViableAvailableRooms(RoomCategory category, int requiredExits,
                                                       const WeightedRooms& source, float& totalAvailableWeight,
                                                       FallbackLevel fallback);
    bool IsViable(const WeightedRoom* entry, RoomCategory category, int requiredExits, FallbackLevel fallback) const;
    static float AdjustedWeight(const WeightedRoom* entry, FallbackLevel fallback);
    void NotifyPlacedRoomData(PrototypeDungeonRoom* assignedRoom);
    const DungeonFlowSubtypeRestriction* GetSubtypeRestrictionFromRoom(const PrototypeDungeonRoom* room) const;
    void CountSubtype(const PrototypeDungeonRoom* room, int change);
    bool PostprocessInjectionDataContains(const SharedInjectionData* test) const;

    Dictionary<Ref<PrototypeDungeonRoom>, int> m_usedPrototypeRoomData;
    std::vector<Ref<PrototypeDungeonRoom>> m_excludedRoomData;  // by rooms in use; some more than once
    Dictionary<const DungeonFlowSubtypeRestriction*, int> m_roomsOfSubtypeUsed;

    // --- Tree ---

    void LinkLoops();
    void CutFrom(BuilderFlowNode* node, int runningList, FlowCompositeMetastructure& structure);
    Nodes FindSimplestContainingLoop(BuilderFlowNode* origin, const Nodes& usedNodes) const;
    // Not over the link between the two; empty when there is no other way.
    Nodes FindPathBetweenNodes(BuilderFlowNode* origin, BuilderFlowNode* target, const Nodes& excluded) const;

    // --- Injection: rooms that are added to the tree ---

    using PlacementType = ProceduralFlowModifierDataFlowModifierPlacementType;
    using Validator = bool (*)(const BuilderFlowNode* node, const ProceduralFlowModifierData* modifier,
                               const FlowCompositeMetastructure& structure);

    void AttachPregeneratedInjectionData();
    void InjectNodes(BuilderFlowNode* root);
    void HandleNodeInjection(RuntimeInjectionMetadata* sourceMetadata);
    void InjectOneOf(RuntimeInjectionMetadata* metadata);
    static ProceduralFlowModifierData* ChooseModifier(const SharedInjectionData* set, float value);
    static ProceduralFlowModifierData* ShouldDoLostAdventurerHelp(const SharedInjectionData* set);
    // The metadata may be missing. False when nothing was added.
    bool ProcessSingleNodeInjection(ProceduralFlowModifierData* modifier, RuntimeInjectionMetadata* metadata);

    bool PlaceInjectedNode(PlacementType placement, const ProceduralFlowModifierData* modifier,
                           PrototypeDungeonRoom* room, RuntimeInjectionMetadata* metadata);
    Ref<BuilderFlowNode> ConstructNodeForInjection(PrototypeDungeonRoom* exactRoom,
                                                   const ProceduralFlowModifierData* modifier,
                                                   const RuntimeInjectionMetadata* metadata) const;
    bool InjectNodeBefore(const ProceduralFlowModifierData* modifier, PrototypeDungeonRoom* exactRoom,
                          Validator validator, RuntimeInjectionMetadata* metadata);
    bool InjectNodeAfter(const ProceduralFlowModifierData* modifier, PrototypeDungeonRoom* exactRoom,
                         Validator validator, const RuntimeInjectionMetadata* metadata);
    void InjectNodeNoLinks(const ProceduralFlowModifierData* modifier, PrototypeDungeonRoom* exactRoom,
                           const RuntimeInjectionMetadata* metadata);
    void HandleInjectionFrame(const ProceduralFlowModifierData* modifier, RuntimeInjectionMetadata* metadata);
    // Null when no node of the tree is valid.
    BuilderFlowNode* ChooseNode(Validator validator, const ProceduralFlowModifierData* modifier) const;

    std::vector<Ref<RuntimeInjectionMetadata>> m_postprocessInjectionData;
    RuntimeInjectionFlags m_runtimeInjectionFlags;  // what the rooms so far bring
    BuilderFlowNode* m_injectionRoot = nullptr;
    FlowCompositeMetastructure m_injectionStructure;  // of the tree before anything was added

    // --- Groups: each on its own canvas, and then all on one ---

    Routine BuildGroups(bool* isBuilt);
    // Out of the same nodes, with other rooms.
    Ref<LoopBuilderComposite> RemakeGroup(LoopBuilderComposite* failed);
    LoopBuilderComposite* GroupOf(const BuilderFlowNode* node) const;
    static bool IsCompositeWarpWing(const LoopBuilderComposite* composite);
    using GroupQueue = std::deque<LoopBuilderComposite*>;
    Routine MergeGroups(Ref<VavovaveLayoutManager> layout, bool* areMerged);
    Routine PlaceGroup(LoopBuilderComposite* group, Ref<VavovaveLayoutManager> layout, bool* isPlaced);
    void QueueNeighbors(const LoopBuilderComposite* group, GroupQueue& queue, GroupQueue& warpWings) const;
    bool IsMerged(const LoopBuilderComposite* group) const;
    void AssignInjectionDataToRoomHandlers() const;
    void ConnectOffices(VavovaveLayoutManager* layout) const;
    void SanityCheckRooms(VavovaveLayoutManager* layout) const;

    std::vector<Ref<LoopBuilderComposite>> m_groups;
    std::vector<LoopBuilderComposite*> m_mergedGroups;

    // --- Attachment: of a group to what is placed; the internal node is the group's ---

    static Routine AttachCanvas(BuilderFlowNode* externalNode, BuilderFlowNode* internalNode,
                                Ref<VavovaveLayoutManager> canvas, Ref<VavovaveLayoutManager> layout, bool* isPlaced);
    // Door to door.
    static Routine AttachNewCanvasToLayout(BuilderFlowNode* externalNode, BuilderFlowNode* internalNode,
                                           Ref<VavovaveLayoutManager> canvas, Ref<VavovaveLayoutManager> layout,
                                           bool* isPlaced);
    // Somewhere beside it, to be reached by a portal.
    static bool AttachWarpCanvasToLayout(BuilderFlowNode* externalNode, BuilderFlowNode* internalNode,
                                         VavovaveLayoutManager* canvas, VavovaveLayoutManager* layout);
    // By a hallway, when both are placed.
    static bool ConnectTwoPlacedLayoutNodes(const BuilderFlowNode* internalNode, const BuilderFlowNode* externalNode,
                                            VavovaveLayoutManager* layout);

    Ref<DungeonFlow> m_flow;
};
