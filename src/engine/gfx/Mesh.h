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

struct Vertex {
    Vector3 position;
    Color32 color = {255, 255, 255, 255};
    Vector2 uv, uv2;
    // -127 to 127 for -1 to 1.
    int8_t normal[4] = {0, 0, -127, 0};
    int8_t tangent[4] = {127, 0, 0, -127};
};

// Triangles in space, cheap to change in every frame.
class Mesh : public Asset {
public:
    // Content may name one of the engine's: "Engine/Plane" lies on x and z, ten units each way, and is seen from above;
    // "Engine/Quad" stands on x and y, one unit each way. Null for others.
    static Mesh* Find(std::string_view name);

    // The positions come first: there are as many vertices. Of longer lists the rest is ignored, and what a shorter one
    // leaves out stays as it is.
    void SetVertices(std::span<const Vector3> positions);
    void SetColors(std::span<const Color32> colors);
    void SetUVs(std::span<const Vector2> uvs);
    void SetUV2s(std::span<const Vector2> uvs);
    void SetNormals(std::span<const Vector3> normals);
    void SetTangents(std::span<const Vector4> tangents);
    // Leaves the memory of the former ones to the caller.
    void SetVertices(std::vector<Vertex>&& vertices);
    const std::vector<Vertex>& Vertices() const { return m_vertices; }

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
    // Along which the texture runs to the right. After the normals.
    void RecalculateTangents();

private:
    friend class GlesDevice;

    template <class T, class Set>
    void SetEach(std::span<const T> values, Set set);

    std::vector<Vertex> m_vertices;
    std::vector<std::vector<int>> m_subMeshes = std::vector<std::vector<int>>(1);
    mutable Bounds m_bounds;
    mutable bool m_areBoundsKnown = false;
    bool m_areBoundsGiven = false;
    bool m_isChanged = true;
    std::unique_ptr<DeviceObject> m_device;
};
