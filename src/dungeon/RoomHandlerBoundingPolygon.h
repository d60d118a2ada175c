#pragma once
#include "engine/Core.h"

// An outline by its corners.
struct RoomHandlerBoundingPolygon {
    std::vector<Vector2> m_points;

    bool ContainsPoint(Vector2 point) const;
};
