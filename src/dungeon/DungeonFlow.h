#pragma once
#include "dungeon/DungeonFlowSubtypeRestriction.h"
#include "engine/core/Asset.h"

class BuilderFlowNode;
class DungeonFlowNode;
class GenericRoomTable;
class LoopFlowBuilder;
class ProceduralFlowModifierData;
class SharedInjectionData;

// The plan of a floor: which rooms there are, how they hang together and where loops close.
class DungeonFlow : public Asset {
public:
    std::vector<Ref<DungeonFlowNode>> m_nodes;
    std::vector<std::string> m_nodeGuids;  // of each node
    std::string m_firstNodeGuid;

    Ref<GenericRoomTable> fallbackRoomTable;  // for nodes without a table of their own
    Ref<GenericRoomTable> phantomRoomTable;
    std::vector<DungeonFlowSubtypeRestriction> subtypeRestrictions;

    // Rooms that may be added to the plan.
    std::vector<Ref<ProceduralFlowModifierData>> flowInjectionData;
    std::vector<Ref<SharedInjectionData>> sharedInjectionData;

    // Null when there is none.
    DungeonFlowNode* GetNodeFromGuid(std::string_view guid) const;
    DungeonFlowNode* FirstNode() const { return GetNodeFromGuid(m_firstNodeGuid); }

    // What hangs below a node this time. Draws from the run's stream, always in the same order.
    std::vector<Ref<BuilderFlowNode>> NewGetNodeChildrenToBuild(BuilderFlowNode* parentBuilderNode,
                                                                LoopFlowBuilder* builder) const;
};
