/*
 * Gives whole-number pairs their arithmetic, comparisons, distances, named directions and
 * conversions to float vectors. The operators and measures go through the private helpers at the
 * end, which define what happens on overflow and on division by zero, so new arithmetic should use
 * them too. Distances are built in layers: the overloads with loose coordinates pack them into
 * vectors, and the vector forms subtract and then measure the difference. Nearly everything is
 * constexpr, which lets the direction tables be built at compile time.
 */
#pragma once
#include <array>
#include <iosfwd>

#include "engine/math/Vector.h"

// A cell, a pixel, a size or a direction. Arithmetic wraps around at 32 bits.
struct IntVector2 {
    int x = 0, y = 0;

    constexpr IntVector2() = default;
    constexpr IntVector2(int x, int y) : x(x), y(y) {}
    // Without the parts behind the points.
    explicit IntVector2(Vector2 v);
    // Explicit, so that a cell doesn't slip unnoticed into float arithmetic.
    explicit constexpr operator Vector2() const { return ToVector2(); }

    constexpr IntVector2 operator+(IntVector2 o) const { return {Add(x, o.x), Add(y, o.y)}; }
    constexpr IntVector2 operator-(IntVector2 o) const { return {Subtract(x, o.x), Subtract(y, o.y)}; }
    constexpr IntVector2 operator*(int s) const { return {Multiply(x, s), Multiply(y, s)}; }
    // Towards zero; a divisor of 0 gives (0, 0).
    constexpr IntVector2 operator/(int s) const { return {Divide(x, s), Divide(y, s)}; }
    // Subtracting from 0 keeps INT32_MIN defined: it wraps and stays INT32_MIN.
    constexpr IntVector2 operator-() const { return {Subtract(0, x), Subtract(0, y)}; }
    constexpr IntVector2& operator+=(IntVector2 o) { return *this = *this + o; }
    constexpr IntVector2& operator-=(IntVector2 o) { return *this = *this - o; }
    constexpr bool operator==(const IntVector2&) const = default;

    constexpr IntVector2 WithX(int newX) const { return {newX, y}; }
    constexpr IntVector2 WithY(int newY) const { return {x, newY}; }
    constexpr Vector2 ToVector2(float xOffset = 0, float yOffset = 0) const { return {x + xOffset, y + yOffset}; }
    // A cell reaches from its own coordinates to the next whole ones, so its middle lies half a
    // unit further: (3, -2) gives (3.5, -1.5).
    constexpr Vector2 ToCenterVector2() const { return {x + 0.5f, y + 0.5f}; }
    constexpr Vector3 ToVector3(float height = 0) const { return {float(x), float(y), height}; }
    constexpr Vector3 ToCenterVector3(float height) const { return {x + 0.5f, y + 0.5f, height}; }
    // As "3,-2".
    std::string ToString() const;

    // Wraps early, because the components are squared: 46340 still fits, 46341 squared is already
    // beyond INT32_MAX. Distance and DistanceSquared rest on this and share the limit.
    constexpr int sqrMagnitude() const { return Add(Multiply(x, x), Multiply(y, y)); }
    // |x| + |y|
    constexpr int ComponentSum() const { return Add(Abs(x), Abs(y)); }
    // The direction of the larger component; that of y when both are equal.
    constexpr IntVector2 MajorAxis() const { return Abs(y) < Abs(x) ? IntVector2(Sign(x), 0) : IntVector2(0, Sign(y)); }
    // Both bounds belong to the range. For a box given by position and size, max is therefore
    // position + size - One().
    constexpr bool IsWithin(IntVector2 min, IntVector2 max) const {
        return x >= min.x && x <= max.x && y >= min.y && y <= max.y;
    }
    // The upper bound is applied last, so max wins wherever min is larger than max.
    void Clamp(IntVector2 min, IntVector2 max) { *this = Min(Max(*this, min), max); }

    // Different factors for x and y keep mirrored cells apart: (1, 2) gives 500733 and (2, 1)
    // gives 400767. Equal cells have equal hashes, but unequal cells may share one.
    constexpr int GetHashCode() const { return Add(Multiply(x, 100267), Multiply(y, 200233)); }
    // 0 to 1, without 1; always the same for the same cell.
    float GetHashedRandomValue() const;

    static constexpr IntVector2 Scale(IntVector2 a, IntVector2 b) { return {Multiply(a.x, b.x), Multiply(a.y, b.y)}; }
    // Works on each component alone, so the result may be neither argument: (1, 5) and (3, 2) give
    // (1, 2).
    static constexpr IntVector2 Min(IntVector2 a, IntVector2 b) {
        return {a.x < b.x ? a.x : b.x, a.y < b.y ? a.y : b.y};
    }
    static constexpr IntVector2 Max(IntVector2 a, IntVector2 b) {
        return {a.x > b.x ? a.x : b.x, a.y > b.y ? a.y : b.y};
    }

    // The order of the cells doesn't matter, as ComponentSum drops the signs: (1, 5) and (4, 3)
    // differ by (-3, 2), which makes 5.
    static constexpr int ManhattanDistance(IntVector2 a, IntVector2 b) { return (a - b).ComponentSum(); }
    static constexpr int ManhattanDistance(IntVector2 a, int bx, int by) { return ManhattanDistance(a, {bx, by}); }
    static constexpr int ManhattanDistance(int ax, int ay, int bx, int by) {
        return ManhattanDistance({ax, ay}, {bx, by});
    }
    static float Distance(IntVector2 a, IntVector2 b) { return std::sqrt(DistanceSquared(a, b)); }
    static float Distance(IntVector2 a, int bx, int by) { return Distance(a, {bx, by}); }
    static float Distance(int ax, int ay, int bx, int by) { return Distance({ax, ay}, {bx, by}); }
    // The sum is made in wrapping integers and only then becomes a float, so the conversion
    // doesn't widen the range.
    static constexpr float DistanceSquared(IntVector2 a, IntVector2 b) { return float((b - a).sqrMagnitude()); }
    static constexpr float DistanceSquared(IntVector2 a, int bx, int by) { return DistanceSquared(a, {bx, by}); }
    static constexpr float DistanceSquared(int ax, int ay, int bx, int by) {
        return DistanceSquared({ax, ay}, {bx, by});
    }

    // Whether two boxes of cells share one, and how many they share.
    static bool AABBOverlap(IntVector2 posA, IntVector2 dimensionsA, IntVector2 posB, IntVector2 dimensionsB);
    static bool AABBOverlapWithArea(IntVector2 posA, IntVector2 dimensionsA, IntVector2 posB, IntVector2 dimensionsB,
                                    int& cellsOverlapping);

    static constexpr IntVector2 Zero() { return {0, 0}; }
    static constexpr IntVector2 One() { return {1, 1}; }
    static constexpr IntVector2 NegOne() { return {-1, -1}; }
    static constexpr IntVector2 Up() { return {0, 1}; }
    static constexpr IntVector2 Right() { return {1, 0}; }
    static constexpr IntVector2 Down() { return {0, -1}; }
    static constexpr IntVector2 Left() { return {-1, 0}; }
    static constexpr IntVector2 UpRight() { return {1, 1}; }
    static constexpr IntVector2 DownRight() { return {1, -1}; }
    static constexpr IntVector2 DownLeft() { return {-1, -1}; }
    static constexpr IntVector2 UpLeft() { return {-1, 1}; }
    // The compass names have the same values as Up, Right, Down and Left: y grows to the north, x
    // to the east.
    static constexpr IntVector2 North() { return {0, 1}; }
    static constexpr IntVector2 East() { return {1, 0}; }
    static constexpr IntVector2 South() { return {0, -1}; }
    static constexpr IntVector2 West() { return {-1, 0}; }
    static constexpr IntVector2 NorthEast() { return {1, 1}; }
    static constexpr IntVector2 SouthEast() { return {1, -1}; }
    static constexpr IntVector2 SouthWest() { return {-1, -1}; }
    static constexpr IntVector2 NorthWest() { return {-1, 1}; }
    // Max() of this and another vector gives the other one, as does Min() with MaxValue(), so both
    // can serve as starting values when bounds are gathered.
    static constexpr IntVector2 MinValue() { return {INT32_MIN, INT32_MIN}; }
    static constexpr IntVector2 MaxValue() { return {INT32_MAX, INT32_MAX}; }

    // Clockwise, from north or north-east.
    static const std::array<IntVector2, 4>& Cardinals();
    static const std::array<IntVector2, 4>& Ordinals();
    static const std::array<IntVector2, 8>& CardinalsAndOrdinals();

private:
    // Signed overflow is undefined in C++, while unsigned sums wrap. The detour through uint32_t
    // makes INT32_MAX + 1 give INT32_MIN.
    static constexpr int Add(int a, int b) { return int(uint32_t(a) + uint32_t(b)); }
    static constexpr int Subtract(int a, int b) { return int(uint32_t(a) - uint32_t(b)); }
    static constexpr int Multiply(int a, int b) { return int(uint32_t(a) * uint32_t(b)); }
    // Divides in 64 bits because INT32_MIN / -1 doesn't fit into an int; cast back, it becomes
    // INT32_MIN again.
    static constexpr int Divide(int a, int b) { return b == 0 ? 0 : int(int64_t(a) / b); }
    // INT32_MIN has no positive counterpart and stays negative.
    static constexpr int Abs(int v) { return v < 0 ? Subtract(0, v) : v; }
    static constexpr int Sign(int v) { return v > 0 ? 1 : v < 0 ? -1 : 0; }
};
constexpr IntVector2 operator*(int s, IntVector2 v) { return v * s; }
