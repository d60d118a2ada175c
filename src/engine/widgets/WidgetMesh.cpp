/*
 * Builds a widget's triangles, finds the texture place under a point and cuts the mesh to a
 * rectangle. Triangles are triples of indexes into the vertices, so each shape adds its vertices
 * first and counts its indexes from where they begin. Clip takes every triangle through four cuts
 * and adds what remains as a polygon.
 */
#include "engine/widgets/WidgetMesh.h"

#include <algorithm>

#include "engine/math/Mathf.h"

namespace {
WidgetVertex Between(const WidgetVertex& a, const WidgetVertex& b, float part) {
    return {Vector2::Lerp(a.position, b.position, part), Vector2::Lerp(a.uv, b.uv, part),
            Color::Lerp(a.color, b.color, part)};
}

// Keeps what lies where the distance isn't negative.
template <class Distance>
void CutAlongLine(std::vector<WidgetVertex>& corners, Distance distance) {
    // Walks the edges, the last one leading back to the first corner. A corner on the kept side
    // stays, and an edge that changes sides adds the point where it crosses.
    std::vector<WidgetVertex> kept;
    for (size_t i = 0; i < corners.size(); ++i) {
        const WidgetVertex &from = corners[i], &to = corners[(i + 1) % corners.size()];
        float before = distance(from.position), after = distance(to.position);
        if (before >= 0) kept.push_back(from);
        // Distances 3 and -1 cross at 3/4 of the edge. The signs differ here, so the divisor isn't
        // zero.
        if ((before < 0) != (after < 0)) kept.push_back(Between(from, to, before / (before - after)));
    }
    corners.swap(kept);
}
}  // namespace

void WidgetMesh::AddQuad(Vector2 a, Vector2 b, Vector2 c, Vector2 d, const Rect& uv, Color32 color) {
    auto first = static_cast<int>(vertices.size());
    vertices.push_back({a, uv.Min(), color});
    vertices.push_back({b, {uv.XMax(), uv.y}, color});
    vertices.push_back({c, {uv.x, uv.YMax()}, color});
    vertices.push_back({d, uv.Max(), color});
    // Two triangles share the edge from b to c and turn the same way.
    for (int index : {0, 1, 2, 2, 1, 3}) triangles.push_back(first + index);
}

void WidgetMesh::AddPolygon(std::span<const WidgetVertex> corners) {
    auto first = static_cast<int>(vertices.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    // A fan around the first corner: five corners make three triangles, fewer than three make
    // none. It covers the shape rightly only when that has no dents.
    for (int i = 2; i < static_cast<int>(corners.size()); ++i)
        for (int index : {0, i - 1, i}) triangles.push_back(first + index);
}

std::optional<Vector2> WidgetMesh::FindUV(Vector2 point) const {
    auto cross = [](Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; };
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        const WidgetVertex &a = vertices[triangles[i]], &b = vertices[triangles[i + 1]],
                           &c = vertices[triangles[i + 2]];
        Vector2 ab = b.position - a.position, ac = c.position - a.position, ap = point - a.position;
        // Twice the area, negative when the corners turn clockwise; the divisions below cancel the
        // sign, so either turn works.
        float area = cross(ab, ac);
        // Flat triangles, which cutting can leave behind, have no inside and would divide by zero.
        if (area == 0) continue;
        // How far the point lies along each side from a: halfway from a to b gives 0.5 and 0.
        // Inside, neither is negative and their sum is at most 1.
        float towardsB = cross(ap, ac) / area, towardsC = cross(ab, ap) / area;
        if (towardsB >= 0 && towardsC >= 0 && towardsB + towardsC <= 1)
            return a.uv + (b.uv - a.uv) * towardsB + (c.uv - a.uv) * towardsC;
    }
    return std::nullopt;
}

void WidgetMesh::Clip(const Rect& area) {
    auto isInside = [&](const WidgetVertex& vertex) {
        Vector2 p = vertex.position;
        return p.x >= area.x && p.x <= area.XMax() && p.y >= area.y && p.y <= area.YMax();
    };
    // A mesh that lies wholly inside keeps its shared vertices; otherwise each triangle gets its
    // own.
    if (std::ranges::all_of(vertices, isInside)) return;
    WidgetMesh clipped;
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) ClipTriangle(&triangles[i], area, clipped);
    *this = std::move(clipped);
}

void WidgetMesh::ClipTriangle(const int* corners, const Rect& area, WidgetMesh& result) const {
    // Each cut can add one corner, so up to seven may come of the three. The shape stays without
    // dents, as AddPolygon needs.
    std::vector<WidgetVertex> shape = {vertices[corners[0]], vertices[corners[1]], vertices[corners[2]]};
    CutAlongLine(shape, [&](Vector2 p) { return p.x - area.x; });
    CutAlongLine(shape, [&](Vector2 p) { return area.XMax() - p.x; });
    CutAlongLine(shape, [&](Vector2 p) { return p.y - area.y; });
    CutAlongLine(shape, [&](Vector2 p) { return area.YMax() - p.y; });
    if (shape.size() >= 3) result.AddPolygon(shape);
}
