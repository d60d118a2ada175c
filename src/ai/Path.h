#pragma once
#include <list>

#include "core/IntVector2.h"
#include "dungeon/cells/CellType.h"

// A way through the cells of a floor, for a creature that may take up several of them: each position is the lower left
// of those.
class Path : public Object {
public:
    Path() = default;
    Path(std::list<IntVector2> positions, IntVector2 clearance)
        : Positions(std::move(positions)), Clearance(clearance) {}

    std::list<IntVector2> Positions;  // that are still to be walked
    IntVector2 Clearance = IntVector2::One();
    bool WillReachFinalGoal = true;

    int Count() const { return static_cast<int>(Positions.size()); }
    IntVector2 First() const { return Positions.front(); }
    void RemoveFirst() { Positions.pop_front(); }
    // In straight lines along the axes.
    float InaccurateLength() const;
    // Where the middle of the creature is at the first position, and at the second.
    Vector2 GetFirstCenterVector2() const { return CenterAt(Positions.front()); }
    Vector2 GetSecondCenterVector2() const { return CenterAt(*std::next(Positions.begin())); }
    // Where a body with this centre gets that has so far to go. The rest of that is what remains after the last
    // position; what is passed is done with.
    Vector2 Walk(Vector2 center, float& reach);
    // Cuts corners, for a body of twice those extents that stands at startPos.
    void Smooth(Vector2 startPos, Vector2 extents, CellTypes passableCellTypes, bool canPassOccupied,
                IntVector2 clearance);

private:
    Vector2 CenterAt(IntVector2 position) const { return position.ToVector2() + Clearance.ToVector2() * 0.5f; }
};
