#pragma once
#include "dungeon/SerializedPathNode.h"

class RoomHandler;

ENUM(SerializedPathWrapMode, PingPong = 0, Loop = 1, Once = 2);

// The way of something that moves through an authored room, and the rails that show it.
class SerializedPath : public Object {
public:
    SerializedPath() = default;
    explicit SerializedPath(IntVector2 cellPosition) { AddPosition(cellPosition); }

    std::vector<SerializedPathNode> nodes;
    SerializedPathWrapMode wrapMode = SerializedPathWrapMode::PingPong;
    float overrideSpeed = -1;  // -1 for the mover's own
    int tilesetPathGrid = -1;  // the floor's rails to draw it with; -1 for none

    void AddPosition(IntVector2 position) { nodes.push_back({position}); }
    // Lays the rails in the placed room.
    void StampPathToTilemap(RoomHandler* parentRoom) const;
};
