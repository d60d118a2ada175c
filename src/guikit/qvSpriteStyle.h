/*
 * Flips are bits that can be combined; the other choices take one value each.
 */
#pragma once
#include "engine/core/Enum.h"

FLAGS(qvSpriteFlip, None = 0, FlipHorizontal = 1, FlipVertical = 2);
ENUM(qvFillDirection, Horizontal = 0, Vertical = 1);
ENUM(qvProgressFillMode, Stretch = 0, Fill = 1);
ENUM(qvControlOrientation, Horizontal = 0, Vertical = 1);
