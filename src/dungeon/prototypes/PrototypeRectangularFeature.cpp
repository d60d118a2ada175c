/*
 * Turns a rectangle in a room left to right, keeping its size and height.
 */
#include "dungeon/prototypes/PrototypeRectangularFeature.h"

RECORD(PrototypeRectangularFeature, basePosition, dimensions);

PrototypeRectangularFeature PrototypeRectangularFeature::CreateMirror(const PrototypeRectangularFeature& source,
                                                                      IntVector2 roomDimensions) {
    // In a room 10 wide, x 2 and width 3 give 5.
    return {{roomDimensions.x - source.dimensions.x - source.basePosition.x, source.basePosition.y}, source.dimensions};
}
