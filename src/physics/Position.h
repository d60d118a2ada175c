#pragma once
#include "core/IntVector2.h"

struct Position {
    IntVector2 PixelPosition;
    Vector2 Remainder;

    Vector2 UnitPosition() const { return PixelPosition.ToVector2() / 16.0f + Remainder; }
};
