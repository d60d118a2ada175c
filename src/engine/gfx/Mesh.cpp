#include "engine/gfx/Mesh.h"

#include "engine/core/Class.h"

CLASS(Mesh, Asset);

void Mesh::SetTriangles(std::span<const int> indices, int subMesh) {
    if (subMesh >= SubMeshCount()) SetSubMeshCount(subMesh + 1);
    int vertexCount = static_cast<int>(m_vertices.size());
    auto isOutside = [&](int index) { return index < 0 || index >= vertexCount; };
    if (std::ranges::any_of(indices, isOutside)) {
        Log::Error("Triangles of the mesh '{0}' refer to vertices that it doesn't have", Name());
        indices = {};
    }
    Take(m_subMeshes[subMesh], indices.first(indices.size() / 3 * 3));
}

void Mesh::SetSubMeshCount(int count) {
    m_subMeshes.resize(count);
    m_isChanged = true;
}

void Mesh::SetRectangle(const Rect& rect, const Rect& uv, Color32 color) {
    Clear();
    SetVertices(
        std::array<Vector3, 4>{rect.Min(), Vector2(rect.XMax(), rect.y), Vector2(rect.x, rect.YMax()), rect.Max()});
    SetUVs(std::array{uv.Min(), Vector2(uv.XMax(), uv.y), Vector2(uv.x, uv.YMax()), uv.Max()});
    SetColors(std::array{color, color, color, color});
    SetTriangles(std::array{0, 1, 2, 2, 1, 3});
}

void Mesh::Clear() {
    m_vertices.clear();
    m_normals.clear();
    m_tangents.clear();
    m_colors.clear();
    m_uvs.clear();
    m_uv2s.clear();
    m_subMeshes.resize(1);
    m_subMeshes[0].clear();
    m_isChanged = true;
    RecalculateBounds();
}

const Bounds& Mesh::GetBounds() const {
    if (!m_areBoundsGiven && !m_areBoundsKnown) {
        m_areBoundsKnown = true;
        m_bounds = {};
        if (m_vertices.empty()) return m_bounds;
        Vector3 min = m_vertices[0], max = min;
        for (Vector3 vertex : m_vertices) {
            min = Vector3::Min(min, vertex);
            max = Vector3::Max(max, vertex);
        }
        m_bounds = Bounds::FromMinMax(min, max);
    }
    return m_bounds;
}

void Mesh::SetBounds(const Bounds& bounds) {
    m_bounds = bounds;
    m_areBoundsGiven = true;
}

void Mesh::RecalculateBounds() { m_areBoundsGiven = m_areBoundsKnown = false; }

void Mesh::RecalculateNormals() {
    m_normals.assign(m_vertices.size(), {});
    for (const std::vector<int>& triangles : m_subMeshes) {
        for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
            Vector3 a = m_vertices[triangles[i]];
            Vector3 normal = Vector3::Cross(m_vertices[triangles[i + 1]] - a, m_vertices[triangles[i + 2]] - a);
            for (size_t corner = i; corner < i + 3; ++corner) m_normals[triangles[corner]] += normal;
        }
    }
    for (Vector3& normal : m_normals) normal = normal.Normalized();
    m_isChanged = true;
}
