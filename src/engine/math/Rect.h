#pragma once
#include "engine/math/Vector.h"

// An upright rectangle; x and y are its lowest corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr Rect() = default;
    constexpr Rect(float x, float y, float width, float height) : x(x), y(y), width(width), height(height) {}
    constexpr Rect(Vector2 corner, Vector2 size) : Rect(corner.x, corner.y, size.x, size.y) {}
    static constexpr Rect FromMinMax(Vector2 min, Vector2 max) { return {min, max - min}; }

    constexpr float XMax() const { return x + width; }
    constexpr float YMax() const { return y + height; }
    constexpr Vector2 Min() const { return {x, y}; }
    constexpr Vector2 Max() const { return {XMax(), YMax()}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }

    // The lower edges belong to the rectangle, the upper ones don't.
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < XMax() && p.y >= y && p.y < YMax(); }
    // Rectangles that only touch don't overlap.
    constexpr bool Overlaps(const Rect& o) const {
        return o.XMax() > x && o.x < XMax() && o.YMax() > y && o.y < YMax();
    }
    constexpr bool operator==(const Rect&) const = default;
};
