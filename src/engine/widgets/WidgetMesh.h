#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Rect.h"

struct WidgetVertex {
    Vector2 position, uv;
    Color32 color;
};

// The triangles of one widget, relative to its pivot.
class WidgetMesh {
public:
    std::vector<WidgetVertex> vertices;
    std::vector<int> triangles;  // three vertices each

    void Clear() {
        vertices.clear();
        triangles.clear();
    }
    void AddRectangle(const Rect& rect, const Rect& uv, Color32 color) {
        AddQuad({rect.x, rect.y}, {rect.XMax(), rect.y}, {rect.x, rect.YMax()}, {rect.XMax(), rect.YMax()}, uv, color);
    }
    // Corners as on the picture: lower left, lower right, upper left, upper right.
    void AddQuad(Vector2 a, Vector2 b, Vector2 c, Vector2 d, const Rect& uv, Color32 color);
    // A shape without holes or dents, its corners in a row.
    void AddPolygon(std::span<const WidgetVertex> corners);
    // The place in the texture that is shown at a point; nothing beside the triangles.
    std::optional<Vector2> FindUV(Vector2 point) const;
    // Cuts off what lies outside.
    void Clip(const Rect& area);

private:
    void ClipTriangle(const int* corners, const Rect& area, WidgetMesh& result) const;
};
