/*
 * A rectangle of a room, by corner and size, which can give its mirror image.
 */
#pragma once
#include "core/IntVector2.h"

struct PrototypeRectangularFeature {
    IntVector2 basePosition;
    IntVector2 dimensions;

    static PrototypeRectangularFeature CreateMirror(const PrototypeRectangularFeature& source,
                                                    IntVector2 roomDimensions);
};
