#pragma once
#include "dungeon/flow/ChainRule.h"
#include "dungeon/flow/DungeonFlowNodeForcedDoorType.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"

class DungeonFlow;
class GenericRoomTable;
class PrototypeDungeonRoom;

ENUM(DungeonFlowNodeControlNodeType, ROOM = 0, SUBCHAIN = 1, SELECTOR = 2);
ENUM(DungeonFlowNodeNodePriority, MANDATORY = 0, OPTIONAL = 1);

// One place in the plan of a floor: a room, a chain of rooms, or a choice among other nodes. Nodes name each other by
// their GUIDs.
class DungeonFlowNode : public Object {
public:
    using ControlNodeType = DungeonFlowNodeControlNodeType;
    using ForcedDoorType = DungeonFlowNodeForcedDoorType;
    using NodePriority = DungeonFlowNodeNodePriority;

    DungeonFlowNode() = default;
    // With a GUID from the run's stream.
    explicit DungeonFlowNode(DungeonFlow* flow);

    DungeonFlow* flow = nullptr;  // which has it
    std::string guidAsString;
    std::string parentNodeGuid;  // empty for a root
    std::vector<std::string> childNodeGuids;
    std::string loopTargetNodeGuid;  // where a loop from here ends
    bool loopTargetIsOneWay = false;

    ControlNodeType nodeType = ControlNodeType::ROOM;
    NodePriority priority = NodePriority::MANDATORY;  // optional ones are left out when no room fits
    float percentChance = 1;                          // to be built; the weight of what a selector chooses from

    // --- Rooms ---

    PrototypeDungeonRoomRoomCategory roomCategory = PrototypeDungeonRoomRoomCategory::CONNECTOR;
    Ref<PrototypeDungeonRoom> overrideExactRoom;
    Ref<GenericRoomTable> overrideRoomTable;               // in place of the plan's
    ForcedDoorType forcedDoorType = ForcedDoorType::NONE;  // towards the parent
    bool receivesCaps = false;
    bool isWarpWingEntrance = false;  // all from here on is a part of the floor that is reached by warp
    bool handlesOwnWarping = false;

    // Whether the room comes from the floor's table of bosses.
    bool UsesGlobalBossData() const;

    // --- Chains: the node grows into several rooms, one for each letter ---

    bool nodeExpands = false;
    std::string initialChainPrototype = "n";
    std::vector<ChainRule> chainRules;
    int minChainLength = 3;
    int maxChainLength = 8;

    std::string EvolveChainToCompletion() const;
    // How many rooms it brings.
    int GetAverageNumberNodes() const;

    // --- Selectors: how many of the children are built ---

    int minChildrenToBuild = 1;
    int maxChildrenToBuild = 1;
    bool canBuildDuplicateChildren = false;

    // --- Subchains: a node stands for the root of another tree, chosen by name ---

    std::vector<std::string> subchainIdentifiers;  // those that it may stand for
    std::string subchainIdentifier;                // of a root
    bool limitedCopiesOfSubchain = false;
    int maxCopiesOfSubchain = 1;
    bool capSubchain = false;

    bool operator==(const DungeonFlowNode& other) const { return guidAsString == other.guidAsString; }
};
