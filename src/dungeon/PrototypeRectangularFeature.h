/*
 * Describes a rectangle in whole cells by base position and dimensions.
 */
#pragma once
#include "core/IntVector2.h"

struct PrototypeRectangularFeature {
    IntVector2 basePosition;
    IntVector2 dimensions;
};
