#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/gfx/DeviceObject.h"
#include "engine/math/Bounds.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"

// Triangles in space, cheap to change in every frame. The number of positions is that of the vertices: of longer lists
// the rest is ignored, and what a shorter one leaves out is white, zero, or turned to the camera.
class Mesh : public Asset {
public:
    void SetVertices(std::span<const Vector3> positions) { Take(m_vertices, positions); }
    void SetColors(std::span<const Color32> colors) { Take(m_colors, colors); }
    void SetUVs(std::span<const Vector2> uvs) { Take(m_uvs, uvs); }
    void SetUV2s(std::span<const Vector2> uvs) { Take(m_uv2s, uvs); }
    void SetNormals(std::span<const Vector3> normals) { Take(m_normals, normals); }
    void SetTangents(std::span<const Vector4> tangents) { Take(m_tangents, tangents); }

    const std::vector<Vector3>& Vertices() const { return m_vertices; }
    const std::vector<Color32>& Colors() const { return m_colors; }
    const std::vector<Vector2>& UVs() const { return m_uvs; }
    const std::vector<Vector2>& UV2s() const { return m_uv2s; }
    const std::vector<Vector3>& Normals() const { return m_normals; }
    const std::vector<Vector4>& Tangents() const { return m_tangents; }

    // Three indices a triangle. Each sub-mesh is drawn with the renderer's material of the same number.
    void SetTriangles(std::span<const int> indices, int subMesh = 0);
    const std::vector<int>& Triangles(int subMesh = 0) const { return m_subMeshes[subMesh]; }
    int SubMeshCount() const { return static_cast<int>(m_subMeshes.size()); }
    void SetSubMeshCount(int count);

    // Becomes a single rectangle.
    void SetRectangle(const Rect& rect, const Rect& uv, Color32 color);
    // Removes everything, given bounds too.
    void Clear();

    // Computed from the vertices, unless they were given.
    const Bounds& GetBounds() const;
    void SetBounds(const Bounds& bounds);
    void RecalculateBounds();
    void RecalculateNormals();

private:
    friend class GlesDevice;

    template <class T>
    void Take(std::vector<T>& to, std::span<const T> from) {
        to.assign(from.begin(), from.end());
        m_isChanged = true;
    }

    std::vector<Vector3> m_vertices, m_normals;
    std::vector<Vector4> m_tangents;
    std::vector<Color32> m_colors;
    std::vector<Vector2> m_uvs, m_uv2s;
    std::vector<std::vector<int>> m_subMeshes = std::vector<std::vector<int>>(1);
    mutable Bounds m_bounds;
    mutable bool m_areBoundsKnown = false;
    bool m_areBoundsGiven = false;
    bool m_isChanged = true;
    std::unique_ptr<DeviceObject> m_device;
};
