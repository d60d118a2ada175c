#pragma once
#include "engine/Core.h"

// The pixels that one frame of a sprite covers. Rows count from the top; only the rectangle around the pixels is kept.
struct BagelCollider {
    int width = 0, height = 0;  // of the frame
    int minX = 0, minY = 0;     // of the rectangle in it
    int actualWidth = 0, actualHeight = 0;
    std::vector<uint8_t> bagelCollider;  // 0 or 1, row by row

    BagelCollider() = default;
    BagelCollider(int width, int height) : width(width), height(height) {}

    bool Get(int x, int y) const;
    // With the rows counted from the bottom.
    bool GetFromBottom(int x, int y) const { return Get(x, height - 1 - y); }
};

// The masks of one frame; colliders choose theirs by number.
struct BagelColliderData {
    std::vector<BagelCollider> bagelColliders;
};
