#pragma once
#include "engine/Core.h"

// An outline by its corners.
struct RoomHandlerBoundingPolygon {
    std::vector<Vector2> m_points;

    RoomHandlerBoundingPolygon() = default;
    // The corners go clockwise; each moves inwards by the inset, along the middle between its two sides.
    explicit RoomHandlerBoundingPolygon(std::vector<Vector2> points, float inset = 0);

    // A point on an upper edge is inside, one on a lower edge isn't.
    bool ContainsPoint(Vector2 point) const;
};
