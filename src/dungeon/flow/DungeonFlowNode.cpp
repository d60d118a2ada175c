/*
 * Derives from a node's own fields, and for bosses from the game mode, where its room comes from,
 * how its chain grows and how many rooms to expect.
 */
#include "dungeon/flow/DungeonFlowNode.h"

#include "core/OrvikRandom.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "run/GameManager.h"

CLASS(DungeonFlowNode, Object, guidAsString, parentNodeGuid, childNodeGuids, loopTargetNodeGuid, loopTargetIsOneWay,
      nodeType, priority, percentChance, roomCategory, overrideExactRoom, overrideRoomTable, forcedDoorType,
      receivesCaps, isWarpWingEntrance, handlesOwnWarping, nodeExpands, initialChainPrototype, chainRules,
      minChainLength, maxChainLength, minChildrenToBuild, maxChildrenToBuild, canBuildDuplicateChildren,
      subchainIdentifiers, subchainIdentifier, limitedCopiesOfSubchain, maxCopiesOfSubchain, capSubchain);

// Nodes are compared by this GUID alone, so a node and its copy count as equal whatever else
// differs.
DungeonFlowNode::DungeonFlowNode(DungeonFlow* flow) : flow(flow), guidAsString(OrvikRandom::GenerationRandomGUID()) {}

bool DungeonFlowNode::UsesGlobalBossData() const {
    GameManagerGameMode mode = GameManager::Instance()->CurrentGameMode();
    // In the two boss rush modes, or with an exact room, the room is chosen as for other nodes.
    return mode != GameManagerGameMode::BOSSRUSH && mode != GameManagerGameMode::SUPERBOSSRUSH && !overrideExactRoom &&
           roomCategory == PrototypeDungeonRoomRoomCategory::BOSS;
}

std::string DungeonFlowNode::EvolveChainToCompletion() const {
    return ChainGrammar::EvolveChainToCompletion(initialChainPrototype, chainRules, minChainLength, maxChainLength);
}

int DungeonFlowNode::GetAverageNumberNodes() const {
    // The middle of the range, rounded down: 3 to 8 gives 5. A range of 0 to 1 still counts as 1.
    if (nodeExpands) return std::max((minChainLength + maxChainLength) / 2, 1);
    return nodeType == ControlNodeType::SELECTOR ? 0 : 1;
}
