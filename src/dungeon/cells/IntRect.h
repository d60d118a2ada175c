#pragma once
#include "core/IntVector2.h"

// A rectangle of cells. Right and Top are the first column and row past it.
struct IntRect {
    int x = 0, y = 0;
    int dimX = 0, dimY = 0;

    IntRect() = default;
    IntRect(int left, int bottom, int width, int height) : x(left), y(bottom), dimX(width), dimY(height) {}
    static IntRect FromTwoPoints(IntVector2 p1, IntVector2 p2);
    // Nothing when the two share no cell. Both grow by `expand` cells on every side first.
    static std::optional<IntRect> Intersection(const IntRect& a, const IntRect& b, int expand = 0);
    bool operator==(const IntRect&) const = default;

    int Left() const { return x; }
    int Bottom() const { return y; }
    int Right() const { return x + dimX; }
    int Top() const { return y + dimY; }
    int Width() const { return dimX; }
    int Height() const { return dimY; }
    IntVector2 Min() const { return {x, y}; }
    IntVector2 Max() const { return {Right(), Top()}; }
    IntVector2 Dimensions() const { return {dimX, dimY}; }
    Vector2 Center() const { return {x + dimX * 0.5f, y + dimY * 0.5f}; }
    // Clockwise, from the lower left one.
    std::array<IntVector2, 4> FourPoints() const { return {{{x, y}, {x, Top()}, Max(), {Right(), y}}}; }

    int Area() const { return dimX * dimY; }
    float Aspect() const { return static_cast<float>(dimX) / static_cast<float>(dimY); }
    int Metric() const { return std::max(dimX, dimY); }  // the longer side

    // With the edges.
    bool Contains(Vector2 vec) const;
};
