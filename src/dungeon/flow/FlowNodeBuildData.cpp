/*
 * Ties a placed room to the one it grew from, and undoes it: both rooms register each other with
 * the exit on their own side, and UnmarkExits takes back each step of MarkExits. Both need the
 * room, its source and the two exits set beforehand.
 */
#include "dungeon/flow/FlowNodeBuildData.h"

#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"

CLASS(FlowNodeBuildData, Object);
CLASS(DungeonChainStructure, Object);

FlowNodeBuildData::FlowNodeBuildData(DungeonFlowNode* flowNode) : node(flowNode) {}

void FlowNodeBuildData::MarkExits() const {
    room->parentRoom = sourceRoom;
    room->RegisterConnectedRoom(sourceRoom, New<RuntimeRoomExitData>(roomEntrance));
    sourceRoom->childRooms.push_back(room);
    sourceRoom->RegisterConnectedRoom(room, New<RuntimeRoomExitData>(sourceExit));
}

void FlowNodeBuildData::UnmarkExits() const {
    room->parentRoom = nullptr;
    // The exit data is a new object for the same exit, not the one that was registered.
    room->DeregisterConnectedRoom(sourceRoom, New<RuntimeRoomExitData>(roomEntrance));
    std::erase(sourceRoom->childRooms, room);
    sourceRoom->DeregisterConnectedRoom(room, New<RuntimeRoomExitData>(sourceExit));
}
