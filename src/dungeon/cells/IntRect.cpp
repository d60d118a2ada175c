/*
 * Builds and compares cell rectangles held as a lower left corner and a size, without any shared
 * state.
 */
#include "dungeon/cells/IntRect.h"

IntRect IntRect::FromTwoPoints(IntVector2 p1, IntVector2 p2) {
    IntVector2 min = IntVector2::Min(p1, p2), size = IntVector2::Max(p1, p2) - min;
    return {min.x, min.y, size.x, size.y};
}

// The rectangle {0, 0, 3, 3} and {4, 0, 2, 2} give a width of 3 - 4 = -1, so nothing; with expand
// 1 they share column 3.
std::optional<IntRect> IntRect::Intersection(const IntRect& a, const IntRect& b, int expand) {
    IntVector2 margin(expand, expand);
    IntVector2 min = IntVector2::Max(a.Min() - margin, b.Min() - margin);
    IntVector2 size = IntVector2::Min(a.Max() + margin, b.Max() + margin) - min;
    if (size.x < 1 || size.y < 1) return {};
    return IntRect(min.x, min.y, size.x, size.y);
}

bool IntRect::Contains(Vector2 vec) const {
    return vec.x >= static_cast<float>(Left()) && vec.x <= static_cast<float>(Right()) &&
           vec.y >= static_cast<float>(Bottom()) && vec.y <= static_cast<float>(Top());
}
