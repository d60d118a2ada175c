/*
 * Works out the point in the room where a stop lies, and copies stops mirrored across the room's
 * width.
 */
#include "dungeon/prototypes/SerializedPathNode.h"

RECORD(SerializedPathNode, position, delayTime, placement, UsesAlternateTarget, AlternateTargetPathIndex,
       AlternateTargetNodeIndex);

Vector2 SerializedPathNode::RoomPosition() const {
    Vector2 center = position.ToCenterVector2();
    if (placement == SerializedNodePlacement::Center) return center;
    // Center has returned already, so North, 1, takes entry 0 and NorthWest, 8, takes entry 7.
    IntVector2 direction = IntVector2::CardinalsAndOrdinals()[static_cast<int>(placement) - 1];
    return center + direction.ToVector2() * 0.5f;
}

SerializedPathNode SerializedPathNode::CreateMirror(const SerializedPathNode& source, IntVector2 roomDimensions) {
    SerializedPathNode mirror = source;
    // In a room 10 cells wide, x 2 becomes 7.
    mirror.position.x = roomDimensions.x - 1 - source.position.x;
    return mirror;
}
