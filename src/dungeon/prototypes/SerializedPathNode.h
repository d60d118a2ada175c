#pragma once
#include "core/IntVector2.h"

ENUM(SerializedPathNodeSerializedNodePlacement, Center = 0, North = 1, NorthEast = 2, East = 3, SouthEast = 4,
     South = 5, SouthWest = 6, West = 7, NorthWest = 8);

// A stop on a path.
struct SerializedPathNode {
    using SerializedNodePlacement = SerializedPathNodeSerializedNodePlacement;

    IntVector2 position;                                                     // its cell in the room
    float delayTime = 0;                                                     // for which a mover waits there
    SerializedNodePlacement placement = SerializedNodePlacement::SouthWest;  // within the cell

    // The node of another path to which a mover may change over.
    bool UsesAlternateTarget = false;
    int AlternateTargetPathIndex = -1;
    int AlternateTargetNodeIndex = -1;

    // In cells from the room's corner.
    Vector2 RoomPosition() const;

    static SerializedPathNode CreateMirror(const SerializedPathNode& source, IntVector2 roomDimensions);
};
