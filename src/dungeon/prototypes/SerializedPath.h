#pragma once
#include "dungeon/prototypes/SerializedPathNode.h"

class PrototypeDungeonRoom;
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
    // After the node at the other position; at the end when there is none.
    void AddPosition(IntVector2 position, IntVector2 previousPosition);
    void RemovePosition(IntVector2 position);
    // False when there is a node at the target already, or none to move.
    bool TranslatePosition(IntVector2 position, IntVector2 translation);
    // Null, with the index -1, when there is none.
    const SerializedPathNode* GetNodeAtPoint(IntVector2 position, int& index) const;
    // To the next one, or to the given one.
    void ChangeNodePlacement(IntVector2 position);
    void ChangeNodePlacement(IntVector2 position, SerializedPathNodeSerializedNodePlacement placement);

    // Lays the rails in the placed room.
    void StampPathToTilemap(RoomHandler* parentRoom) const;

    static Ref<SerializedPath> CreateMirror(const SerializedPath* source, IntVector2 roomDimensions,
                                            const PrototypeDungeonRoom* sourceRoom);
};
