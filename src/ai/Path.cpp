#include "ai/Path.h"

#include "ai/Pathfinder.h"

CLASS(Path, Object);

float Path::InaccurateLength() const {
    float length = 0;
    const IntVector2* previous = nullptr;
    for (const IntVector2& position : Positions) {
        if (previous) length += static_cast<float>(IntVector2::ManhattanDistance(*previous, position));
        previous = &position;
    }
    return length;
}

void Path::Smooth(Vector2 startPos, Vector2 extents, CellTypes passableCellTypes, bool canPassOccupied,
                  IntVector2 clearance) {
    Pathfinder::Instance()->Smooth(this, startPos, extents, passableCellTypes, canPassOccupied, clearance);
}
