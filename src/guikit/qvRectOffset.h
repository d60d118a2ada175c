#pragma once
#include <algorithm>

// Distances from the four edges of a control, in pixels.
struct qvRectOffset {
    int left = 0;
    int right = 0;
    int top = 0;
    int bottom = 0;

    constexpr int horizontal() const { return left + right; }
    constexpr int vertical() const { return top + bottom; }
    // Without negative sides.
    constexpr qvRectOffset Constrained() const {
        return {std::max(left, 0), std::max(right, 0), std::max(top, 0), std::max(bottom, 0)};
    }
    constexpr bool operator==(const qvRectOffset&) const = default;
};
