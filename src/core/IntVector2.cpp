/*
 * Holds what the cell vector leaves out of line: truncating points, text, a repeatable hash turned
 * into a fraction, tests for shared cells of two boxes, and tables of neighbour directions. The
 * area test first asks the plain overlap test and counts cells only when that passes. The tables
 * are static, so the references handed out stay good.
 */
#include "core/IntVector2.h"

#include "engine/math/Mathf.h"

RECORD(IntVector2, x, y);

IntVector2::IntVector2(Vector2 v) : x(Mathf::TruncateToInt(v.x)), y(Mathf::TruncateToInt(v.y)) {}

std::string IntVector2::ToString() const { return Format("{0},{1}", x, y); }

float IntVector2::GetHashedRandomValue() const {
    uint32_t h = x;
    // The shift is done on a signed value and so copies the top bit downwards; an unsigned shift
    // would give other results for hashes with that bit set.
    auto mixDown = [&h](int bits) { h ^= uint32_t(int32_t(h) >> bits); };
    h += h << 10;
    mixDown(6);
    h += y;
    h += h << 10;
    mixDown(6);
    h += h << 3;
    mixDown(11);
    h += h << 15;
    constexpr float kBelowOne = 0x1.fffffep-1f;  // the largest hashes would be rounded up to 1
    return std::min(float(h) * 0x1p-32f, kBelowOne);
}

bool IntVector2::AABBOverlap(IntVector2 posA, IntVector2 dimensionsA, IntVector2 posB, IntVector2 dimensionsB) {
    // These are the last cells inside each box, so boxes that merely touch don't overlap: 2 cells
    // from 0 end at 1, short of a box that begins at 2.
    IntVector2 lastA = posA + dimensionsA - One(), lastB = posB + dimensionsB - One();
    return lastA.x >= posB.x && lastB.x >= posA.x && lastA.y >= posB.y && lastB.y >= posA.y;
}

bool IntVector2::AABBOverlapWithArea(IntVector2 posA, IntVector2 dimensionsA, IntVector2 posB, IntVector2 dimensionsB,
                                     int& cellsOverlapping) {
    cellsOverlapping = 0;
    if (!AABBOverlap(posA, dimensionsA, posB, dimensionsB)) return false;
    IntVector2 shared = Min(posA + dimensionsA, posB + dimensionsB) - Max(posA, posB);
    // Each side is held at 0 by itself, since two negative sides would multiply to a positive
    // area. Boxes of 3 by 3 at (0, 0) and (2, 1) share (3, 3) - (2, 1) = (1, 2), which is 2 cells.
    cellsOverlapping = std::max(0, shared.x) * std::max(0, shared.y);
    return true;
}

const std::array<IntVector2, 4>& IntVector2::Cardinals() {
    static constexpr std::array kDirections = {North(), East(), South(), West()};
    return kDirections;
}

const std::array<IntVector2, 4>& IntVector2::Ordinals() {
    static constexpr std::array kDirections = {NorthEast(), SouthEast(), SouthWest(), NorthWest()};
    return kDirections;
}

const std::array<IntVector2, 8>& IntVector2::CardinalsAndOrdinals() {
    static constexpr std::array kDirections = {North(), NorthEast(), East(), SouthEast(),
                                               South(), SouthWest(), West(), NorthWest()};
    return kDirections;
}
