#pragma once
#include "guikit/qvControl.h"

// From the pivot of a control to its other points, in pixels, y upward.
namespace qvPivotExtensions {
// As a part of the size from the top left.
constexpr Vector2 AsOffset(qvPivotPoint pivot) { return {int(pivot) % 3 * 0.5f, int(pivot) / 3 * 0.5f}; }
constexpr Vector3 TransformToUpperLeft(qvPivotPoint pivot, Vector2 size) {
    return {-AsOffset(pivot).x * size.x, AsOffset(pivot).y * size.y, 0};
}
constexpr Vector3 UpperLeftToTransform(qvPivotPoint pivot, Vector2 size) { return -TransformToUpperLeft(pivot, size); }
constexpr Vector3 TransformToCenter(qvPivotPoint pivot, Vector2 size) {
    return TransformToUpperLeft(pivot, size) + Vector3(size.x / 2, -size.y / 2, 0);
}
}  // namespace qvPivotExtensions
using namespace qvPivotExtensions;
