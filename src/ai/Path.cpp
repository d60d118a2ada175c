/*
 * Measures the positions, moves a body along them while it uses up reach and drops what it passes,
 * and hands smoothing to the Pathfinder.
 */
#include "ai/Path.h"

#include "ai/Pathfinder.h"

CLASS(Path, Object);

float Path::InaccurateLength() const {
    float length = 0;
    const IntVector2* previous = nullptr;
    // Cells (0, 0), (3, 0) and (3, 2) give 3 + 2 = 5; fewer than two give 0.
    for (const IntVector2& position : Positions) {
        if (previous) length += static_cast<float>(IntVector2::ManhattanDistance(*previous, position));
        previous = &position;
    }
    return length;
}

Vector2 Path::Walk(Vector2 center, float& reach) {
    Vector2 point = center;
    while (reach > 0 && !Positions.empty()) {
        Vector2 next = GetFirstCenterVector2();
        float distance = Vector2::Distance(center, next);
        // What is left of reach is spent here, so the caller gets back 0.
        if (distance >= reach) return point + (next - point).Normalized() * std::exchange(reach, 0.0f);
        RemoveFirst();
        reach -= distance;
        point = next;
    }
    return point;
}

void Path::Smooth(Vector2 startPos, Vector2 extents, CellTypes passableCellTypes, bool canPassOccupied,
                  IntVector2 clearance) {
    Pathfinder::Instance()->Smooth(this, startPos, extents, passableCellTypes, canPassOccupied, clearance);
}
