/*
 * Lists the fields of a flow node for the class macro; links to parent, children and loop target
 * are named as guids, the key by which DungeonFlow finds nodes. UsesGlobalBossData only returns
 * what NotBuiltYet gives.
 */
#include "dungeon/DungeonFlowNode.h"

CLASS(DungeonFlowNode, Object, guidAsString, parentNodeGuid, childNodeGuids, loopTargetNodeGuid, loopTargetIsOneWay,
      nodeType, priority, percentChance, roomCategory, overrideExactRoom, overrideRoomTable, forcedDoorType,
      loopForcedDoorType, receivesCaps, isWarpWingEntrance, handlesOwnWarping, nodeExpands, initialChainPrototype,
      chainRules, minChainLength, maxChainLength, minChildrenToBuild, maxChildrenToBuild, canBuildDuplicateChildren,
      subchainIdentifiers, subchainIdentifier, limitedCopiesOfSubchain, maxCopiesOfSubchain, isSubchainStandin,
      capSubchain);

bool DungeonFlowNode::UsesGlobalBossData() const { return NotBuiltYet(); }
