/*
 * Registers two classes that list no fields, and starts a FlowNodeBuildData around the flow node
 * that it is handed.
 */
#include "dungeon/FlowNodeBuildData.h"

#include "dungeon/DungeonFlowNode.h"
#include "dungeon/GenericRoomTable.h"
#include "dungeon/PrototypeDungeonRoom.h"
#include "dungeon/RoomHandler.h"

CLASS(FlowNodeBuildData, Object);
CLASS(DungeonChainStructure, Object);

FlowNodeBuildData::FlowNodeBuildData(DungeonFlowNode* flowNode) : node(flowNode) {}
