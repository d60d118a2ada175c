#pragma once
#include "engine/core/Enum.h"
#include "engine/math/Rect.h"

// Where content stands in the room that it has.
ENUM(Alignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
     LowerRight);

// 0 to 1, from the left and from the bottom.
constexpr Vector2 PartOf(Alignment alignment) {
    int number = static_cast<int>(alignment);
    return {static_cast<float>(number % 3) / 2, 1 - static_cast<float>(number / 3) / 2};
}

// Room kept free at the edges of a rectangle.
struct Margins {
    float left = 0, top = 0, right = 0, bottom = 0;

    Vector2 Size() const { return {left + right, top + bottom}; }
    Rect Within(const Rect& rect) const {
        return {rect.x + left, rect.y + bottom, rect.width - left - right, rect.height - top - bottom};
    }
    bool operator==(const Margins&) const = default;
};
