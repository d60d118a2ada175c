/*
 * Builds a band from a row of points: two vertices at each point, half the width to either side,
 * and two triangles between neighbours. Width and colour follow each point's share of the way. The
 * mesh is made once and filled anew at each call.
 */
#include "engine/gfx/RibbonRenderer.h"

#include "engine/gfx/Mesh.h"
#include "engine/math/Mathf.h"

CLASS(RibbonRenderer, Renderer, startWidth, endWidth, startColor, endColor);

const Mesh* RibbonRenderer::BuildRibbon(std::span<const Point> points) {
    if (points.size() < 2) return nullptr;
    if (!m_mesh) m_mesh = New<Mesh>();
    std::vector<Vector3> vertices;
    std::vector<Vector2> uvs;
    std::vector<Color32> colors;
    std::vector<int> triangles;
    Vector2 direction;
    for (size_t i = 0; i < points.size(); ++i) {
        // The direction runs from the point before to the one after, which splits the angle at a
        // bend: for (0, 0), (1, 0), (1, 1) the middle one points diagonally. Both ends use their
        // only neighbour.
        const Point &before = points[i > 0 ? i - 1 : 0], &after = points[std::min(i + 1, points.size() - 1)];
        Vector2 ahead = Vector2(after.position - before.position).Normalized();
        if (ahead != Vector2::Zero()) direction = ahead;  // points on one spot keep the direction
        float along = points[i].along;
        Vector3 side = Vector2(-direction.y, direction.x) * (Mathf::Lerp(startWidth, endWidth, along) * 0.5f);
        vertices.insert(vertices.end(), {points[i].position + side, points[i].position - side});
        uvs.insert(uvs.end(), {{along, 1}, {along, 0}});
        colors.insert(colors.end(), 2, Color::Lerp(startColor, endColor, along));
        auto corner = static_cast<int>(i) * 2;
        if (i > 0) triangles.insert(triangles.end(), {corner - 2, corner - 1, corner, corner, corner - 1, corner + 1});
    }
    // Cleared first, so that triangles of a longer band don't point past the new vertices.
    m_mesh->Clear();
    m_mesh->SetVertices(vertices);
    m_mesh->SetUVs(uvs);
    m_mesh->SetColors(colors);
    m_mesh->SetTriangles(triangles);
    return m_mesh;
}
