#pragma once
#include "world/debris/DebrisObject.h"

// A point of the floor below a piece of debris.
struct PitFallPoint {
    CellData* cellData = nullptr;
    Vector2 position;
    bool inPit = false;
};

// Where debris touches the floor: its middle, and if it is accurate its corners, counter-clockwise from the lower left.
struct DebrisObject::Footprint {
    std::array<PitFallPoint, 5> points;
    int count;

    PitFallPoint* begin() { return points.data(); }
    PitFallPoint* end() { return points.data() + count; }
    const PitFallPoint* begin() const { return points.data(); }
    const PitFallPoint* end() const { return points.data() + count; }

    // Even without so many of the points in it.
    bool IsMostlyInPit(int without = 0) const {
        return std::ranges::count(*this, true, &PitFallPoint::inPit) - without > count / 2;
    }
};

// Lets it begin beside the pit above which somebody drops it; the center is that of its place on the floor.
void MoveOverGround(Transform& thing, Vector2 center);
// Whoever stands on the grate of a toad's pit sells what he drops, also what he holds out beyond it.
void MoveOntoGrate(Transform& thing, Vector2 center, Vector2 feet);
