#pragma once
#include "core/IntVector2.h"

// A straight piece of a room's wall, and the one that is decorated as its mirror image. Cells are relative to the room.
struct SPKInteriorDecoratorWallExpanse {
    IntVector2 basePosition;  // its leftmost or lowest cell, on the floor before the wall
    int width = 0;
    bool hasMirror = false;
    IntVector2 mirroredExpanseBasePosition;
    int mirroredExpanseWidth = 0;

    SPKInteriorDecoratorWallExpanse() = default;
    SPKInteriorDecoratorWallExpanse(IntVector2 basePosition, int width) : basePosition(basePosition), width(width) {}

    // Where a stamp that begins that many cells into this piece begins in the other one.
    IntVector2 GetPositionInMirroredExpanse(int basePlacement, int stampWidth) const {
        return mirroredExpanseBasePosition + IntVector2(mirroredExpanseWidth - basePlacement - stampWidth, 0);
    }
};
