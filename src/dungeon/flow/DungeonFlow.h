#pragma once
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "engine/core/Asset.h"
#include "engine/core/Dictionary.h"

class BuilderFlowNode;
class DungeonFlowNode;
class FlowNodeBuildData;
class GenericRoomTable;
class LoopFlowBuilder;
class ProceduralFlowModifierData;
class SharedInjectionData;

// How many rooms of one kind a floor may have.
struct DungeonFlowSubtypeRestriction {
    PrototypeDungeonRoomRoomCategory baseCategoryRestriction = PrototypeDungeonRoomRoomCategory::NORMAL;
    PrototypeDungeonRoomRoomNormalSubCategory normalSubcategoryRestriction{};
    PrototypeDungeonRoomRoomBossSubCategory bossSubcategoryRestriction{};
    PrototypeDungeonRoomRoomSpecialSubCategory specialSubcategoryRestriction{};
    PrototypeDungeonRoomRoomSecretSubCategory secretSubcategoryRestriction{};
    int maximumRoomsOfSubtype = 1;
};

// The plan of a floor: which rooms there are, how they hang together and where loops close. Content names the parent of
// each node; what else follows from that is filled in.
//     type: DungeonFlow
//     fallbackRoomTable: Cellar/Rooms
//     m_nodes:
//       - {guidAsString: entrance, roomCategory: ENTRANCE}
//       - {guidAsString: hall, parentNodeGuid: entrance, roomCategory: HUB}
//       - {guidAsString: fights, parentNodeGuid: hall, nodeExpands: true, chainRules: [{form: n, target: cn}]}
// Tests make one with Initialize and AddNodeToFlow.
class DungeonFlow : public Asset {
public:
    std::vector<Ref<DungeonFlowNode>> m_nodes;
    std::vector<std::string> m_nodeGuids;  // of each node
    std::string m_firstNodeGuid;

    Ref<GenericRoomTable> fallbackRoomTable;  // for nodes without a table of their own
    std::vector<DungeonFlowSubtypeRestriction> subtypeRestrictions;

    // Rooms that may be added to the plan.
    std::vector<Ref<ProceduralFlowModifierData>> flowInjectionData;
    std::vector<Ref<SharedInjectionData>> sharedInjectionData;

    const std::vector<Ref<DungeonFlowNode>>& AllNodes() const { return m_nodes; }
    // Null when there is none.
    DungeonFlowNode* GetNodeFromGuid(std::string_view guid) const;
    DungeonFlowNode* FirstNode() const { return GetNodeFromGuid(m_firstNodeGuid); }
    void SetFirstNode(const DungeonFlowNode* node);
    int GetAverageNumberRooms() const;
    void WhenLoaded() override;

    // --- What hangs below a node this time. Draws from the run's stream, always in the same order ---

    // How often each subchain was built, by its root.
    using UsedSubchains = Dictionary<Ref<DungeonFlowNode>, int>;

    std::vector<Ref<BuilderFlowNode>> NewGetNodeChildrenToBuild(BuilderFlowNode* parentBuilderNode,
                                                                LoopFlowBuilder* builder) const;
    // The same for builders that go depth first: the way to the exit comes before the others.
    std::vector<Ref<FlowNodeBuildData>> GetNodeChildrenToBuild(const DungeonFlowNode* source,
                                                               UsedSubchains& used) const;
    // Null when all that the node may stand for are used up.
    DungeonFlowNode* GetSubchainRootFromNode(const DungeonFlowNode* source, const UsedSubchains& used) const;
    // Subchains that end a floor's open exits.
    std::vector<DungeonFlowNode*> GetCapChainRootNodes(const UsedSubchains& used) const;
    bool IsPartOfSubchain(DungeonFlowNode* node) const;
    bool SubchainContainsRoomOfType(DungeonFlowNode* baseNode, PrototypeDungeonRoomRoomCategory category) const;
    std::vector<DungeonFlowNode*> GetSelectorNodeChildren(const DungeonFlowNode* source) const;
    // Of a room in a chain, by its letter.
    static PrototypeDungeonRoomRoomCategory GetCategoryFromChar(char letter);

    // --- Changes; all links stay sound ---

    void Initialize();
    // The parent may be null.
    void AddNodeToFlow(DungeonFlowNode* newNode, DungeonFlowNode* parent);
    void DeleteNode(DungeonFlowNode* node, bool deleteChain);
    void ConnectNodes(DungeonFlowNode* parent, DungeonFlowNode* child);
    // From no loop to one, to a one-way one, and back.
    void LoopConnectNodes(DungeonFlowNode* chainEnd, DungeonFlowNode* loopTarget);
    void DisconnectNodes(DungeonFlowNode* node1, DungeonFlowNode* node2);
    // The node and all below it.
    void GetNodesRecursive(DungeonFlowNode* node, std::vector<DungeonFlowNode*>& all) const;
    DungeonFlowNode* GetRootOfNode(DungeonFlowNode* node) const;

private:
    template <class Node>
    std::vector<Ref<Node>> ChooseChildren(const DungeonFlowNode* source, UsedSubchains& used) const;
    void RemoveNodeInternal(DungeonFlowNode* node);
};
