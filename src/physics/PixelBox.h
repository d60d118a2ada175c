/*
 * Keeps rectangles of whole pixels whose max is itself covered, so two boxes that share just one
 * column or row still overlap, and a single pixel has min equal to max.
 */
#pragma once
#include "core/IntVector2.h"

// A rectangle of pixels, from the first to the last.
struct PixelBox {
    IntVector2 min, max;

    constexpr PixelBox Including(const PixelBox& other) const {
        return {IntVector2::Min(min, other.min), IntVector2::Max(max, other.max)};
    }
    constexpr PixelBox Swept(IntVector2 move) const { return Including({min + move, max + move}); }
    constexpr bool Overlaps(const PixelBox& other) const {
        return max.x >= other.min.x && other.max.x >= min.x && max.y >= other.min.y && other.max.y >= min.y;
    }
    constexpr bool Contains(IntVector2 pixel) const { return pixel.IsWithin(min, max); }
};
