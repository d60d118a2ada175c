#pragma once
#include "core/IntVector2.h"
#include "dungeon/flow/DungeonFlow.h"

class CellArea;
class DungeonChainStructure;
class FlowNodeBuildData;
class PrototypeDungeonRoom;
class PrototypeRoomExit;
class RoomHandler;
class VavovaveLayoutManager;
class WeightedRoom;

// Which exits of a room are tried first, by how far they are from the one that is in use.
ENUM(ChainSetupDataExitPreferenceMetric, RANDOM = 0, HORIZONTAL = 1, VERTICAL = 2, FARTHEST = 3, NEAREST = 4);

// Lays out a flow depth first, one room after the other on a single canvas, without loops. All draws come from the
// run's stream.
class DungeonFlowBuilder : public Object {
public:
    DungeonFlowBuilder(DungeonFlow* flow, VavovaveLayoutManager* layout);
    ~DungeonFlowBuilder() override;

    std::vector<Ref<RoomHandler>> coreAreas;        // the rooms of the flow
    std::vector<Ref<RoomHandler>> additionalAreas;  // and others
    RoomHandler* StartRoom() const { return coreAreas.front(); }
    RoomHandler* EndRoom() const { return coreAreas.back(); }

    ChainSetupDataExitPreferenceMetric exitMetric = ChainSetupDataExitPreferenceMetric::FARTHEST;
    DungeonFlow::UsedSubchains usedSubchainData;

    // From a room that is placed. False when the flow doesn't fit around it.
    bool Build(RoomHandler* startRoom);
    // At any exit that is left.
    bool AttemptAppendExtraRoom(PrototypeDungeonRoom* room);
    // Ends open exits with the flow's cap chains.
    void AppendCapChains();

private:
    struct FlowRoomAttachData {
        const WeightedRoom* weightedRoom;
        PrototypeRoomExit* exitOfNewRoom;
        PrototypeRoomExit* exitToUse;
    };
    struct OpenExit {
        RoomHandler* room;
        PrototypeRoomExit* exit;
    };
    using WeightedRooms = std::vector<Ref<WeightedRoom>>;

    // --- Nodes ---

    Ref<DungeonChainStructure> ComposeBuildOrder();
    bool BuildNode(FlowNodeBuildData* data, RoomHandler* extendedRoom, const DungeonChainStructure* chain);
    bool HandleNodeChildren(FlowNodeBuildData* data, const DungeonChainStructure* chain);
    void PlaceRoom(FlowNodeBuildData* data, const FlowRoomAttachData& attachment, RoomHandler* extendedRoom);
    void RecursivelyUnstampChildren(FlowNodeBuildData* data);

    // --- Choice ---

    WeightedRooms GetTable(const DungeonFlowNode* node) const;
    void ShuffleExitsByMetric(std::vector<PrototypeRoomExit*>& exits, PrototypeRoomExit* previouslyUsed) const;
    std::vector<FlowRoomAttachData> GetViableRoomsForExits(const CellArea* area,
                                                           PrototypeDungeonRoomRoomCategory category,
                                                           std::span<PrototypeRoomExit* const> exits,
                                                           const WeightedRooms& table) const;
    PrototypeRoomExit* FindFittingExit(PrototypeDungeonRoom* room, const CellArea* area,
                                       PrototypeRoomExit* exitToUse) const;
    int CountRoomsOf(const PrototypeDungeonRoom* prototype) const;
    std::vector<OpenExit> GetOpenExits(bool forCaps) const;

    Ref<DungeonFlow> m_flow;
    Ref<VavovaveLayoutManager> m_layoutRef;
};
