/*
 * Moves an outline's corners inwards and finds whether a point lies within by counting the sides
 * to its left.
 */
#include "dungeon/rooms/RoomHandlerBoundingPolygon.h"

RoomHandlerBoundingPolygon::RoomHandlerBoundingPolygon(std::vector<Vector2> points, float inset)
    : m_points(std::move(points)) {
    if (inset == 0) return;
    const std::vector<Vector2> corners = m_points;
    for (size_t i = 0; i < corners.size(); ++i) {
        Vector2 before = (corners[i] - corners[(i + corners.size() - 1) % corners.size()]).Normalized();
        Vector2 after = (corners[(i + 1) % corners.size()] - corners[i]).Normalized();
        // On a clockwise outline (y, -x) points inwards: at a square's lower left, before (-1, 0)
        // and after (0, 1) give (1, 1).
        m_points[i] += Vector2(before.y + after.y, -before.x - after.x).Normalized() * inset;
    }
}

bool RoomHandlerBoundingPolygon::ContainsPoint(Vector2 point) const {
    bool isInside = false;
    for (size_t i = 0; i < m_points.size(); ++i) {
        Vector2 a = m_points[i], b = m_points[(i + m_points.size() - 1) % m_points.size()];
        // A level side never passes this test, which keeps the division below from dividing by
        // zero.
        bool isBeside = (a.y < point.y && b.y >= point.y) || (b.y < point.y && a.y >= point.y);
        if (!isBeside || std::min(a.x, b.x) > point.x) continue;
        if (a.x + (point.y - a.y) / (b.y - a.y) * (b.x - a.x) < point.x) isInside = !isInside;
    }
    return isInside;
}
