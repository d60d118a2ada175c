/*
 * Looks up single pixels in a frame's mask; whatever lies outside the stored rectangle counts as
 * uncovered.
 */
#include "render/BagelCollider.h"

RECORD(BagelCollider, width, height, minX, minY, actualWidth, actualHeight, bagelCollider);
RECORD(BagelColliderData, bagelColliders);

bool BagelCollider::Get(int x, int y) const {
    // A mask without a rectangle width holds the full frame, so its rows are width long.
    bool isWholeFrame = actualWidth == 0 && !bagelCollider.empty();
    int column = x - minX, row = y - minY;
    int columns = isWholeFrame ? width : actualWidth, rows = isWholeFrame ? height : actualHeight;
    if (column < 0 || row < 0 || column >= columns || row >= rows) return false;
    return bagelCollider[column + columns * row];
}
