/*
 * Draws the x and the y of an offset at random, each from its own range, and leaves z at 0.
 */
#include "dungeon/tiles/ObjectStampOptions.h"

#include "core/OrvikRandom.h"

CLASS(ObjectStampOptions, Component, xPositionRange, yPositionRange);

Vector3 ObjectStampOptions::GetPositionOffset() const {
    float x = OrvikRandom::GenerationRandomRange(xPositionRange.x, xPositionRange.y);
    float y = OrvikRandom::GenerationRandomRange(yPositionRange.x, yPositionRange.y);
    return {x, y, 0};
}
