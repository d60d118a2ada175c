/*
 * Measures how far a point is from the box around a sprite, in x and y alone.
 */
#include "render/DistanceToSprite.h"

#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "render/spkBaseSprite.h"

float DistanceToSprite(Vector2 point, const spkBaseSprite* sprite) {
    const Bounds bounds = sprite->GetBounds();
    // The bounds are relative to the sprite, so its position is added to the lower corner, while
    // the size needs no shift. A lower corner of (-1, 0) and a size of (2, 3) at position (10, 5)
    // give the rectangle from (9, 5) to (11, 8).
    return OrvikMathCollege::DistToRectangle(point, XY(bounds.Min() + sprite->transform()->Position()),
                                             XY(bounds.Size()));
}
