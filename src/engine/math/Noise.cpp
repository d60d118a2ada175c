#include "engine/math/Noise.h"

#include <cstdint>

#include "engine/math/Mathf.h"

namespace {
constexpr float kHalfRoot = 0.70710678f;

// The height at (x, y) of a slope through 0 whose direction belongs to the grid point.
float Slope(uint32_t column, uint32_t row, float x, float y) {
    constexpr float kDirections[8][2] = {{1, 0},  {kHalfRoot, kHalfRoot},   {0, 1},  {-kHalfRoot, kHalfRoot},
                                         {-1, 0}, {-kHalfRoot, -kHalfRoot}, {0, -1}, {kHalfRoot, -kHalfRoot}};
    uint32_t hash = column * 0x8da6b343u ^ row * 0xd8163841u;
    hash = (hash ^ hash >> 15) * 0x2c1b3c6du;
    hash = (hash ^ hash >> 12) * 0x297a2d39u;
    const float* direction = kDirections[hash >> 29];
    return direction[0] * x + direction[1] * y;
}

float Ease(float t) { return t * t * t * (t * (t * 6 - 15) + 10); }

// What the slope of one corner adds to simplex noise; fades out towards the neighbours.
float Hill(uint32_t column, uint32_t row, float x, float y) {
    float fade = 0.5f - x * x - y * y;
    return fade > 0 ? fade * fade * fade * fade * Slope(column, row, x, y) : 0;
}
}  // namespace

namespace Noise {
float Perlin(float x, float y) {
    uint32_t column = Mathf::FloorToInt(x), row = Mathf::FloorToInt(y);
    x -= std::floor(x);
    y -= std::floor(y);
    float low = Mathf::LerpUnclamped(Slope(column, row, x, y), Slope(column + 1, row, x - 1, y), Ease(x));
    float high =
        Mathf::LerpUnclamped(Slope(column, row + 1, x, y - 1), Slope(column + 1, row + 1, x - 1, y - 1), Ease(x));
    return Mathf::Clamp01(0.5f + Mathf::LerpUnclamped(low, high, Ease(y)) * kHalfRoot);
}

float Simplex(float x, float y) {
    constexpr float kSkew = 0.36602540f, kUnskew = 0.21132487f;  // (√3 - 1) / 2 and (3 - √3) / 6
    constexpr float kScale = 99.2f;                              // brings the highest hill to 1
    float skew = (x + y) * kSkew;
    float cellX = std::floor(x + skew), cellY = std::floor(y + skew);
    float unskew = (cellX + cellY) * kUnskew;
    x -= cellX - unskew;
    y -= cellY - unskew;
    uint32_t column = Mathf::FloorToInt(cellX), row = Mathf::FloorToInt(cellY);
    int right = x > y, up = !right;  // the middle corner of the triangle that holds the point
    float sum = Hill(column, row, x, y) + Hill(column + right, row + up, x - right + kUnskew, y - up + kUnskew) +
                Hill(column + 1, row + 1, x - 1 + 2 * kUnskew, y - 1 + 2 * kUnskew);
    return Mathf::Clamp(sum * kScale, -1.0f, 1.0f);
}
}  // namespace Noise
