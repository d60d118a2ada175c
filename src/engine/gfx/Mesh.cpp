/*
 * Builds and edits vertices and triangles in memory. SetVertices fixes how many vertices there
 * are; the setters of single attributes and SetTriangles then go by that number, so it has to come
 * first. Whatever alters vertices or triangles sets m_isChanged. Bounds are computed when somebody
 * asks and kept until the positions change. Normals are made from the triangles, and tangents from
 * triangles, texture coordinates and normals, so they are recalculated in this order.
 */
#include "engine/gfx/Mesh.h"

#include "engine/content/AssetLoader.h"

#include "engine/core/Class.h"

CLASS(Mesh, Asset);
FIND_ASSETS(Mesh, Mesh::Find);

// Four corners, from the lower left one to the upper right one.
static Ref<Mesh> MakeSquare(const std::array<Vector3, 4>& corners) {
    Ref<Mesh> square = New<Mesh>();
    square->SetVertices(corners);
    square->SetUVs(std::array<Vector2, 4>{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}});
    // The order of the corners decides where the normals point: for the plane the cross product of
    // 0 to 2 and 0 to 1 is (0, 100, 0), upwards.
    square->SetTriangles(std::array{0, 2, 1, 1, 2, 3});
    square->RecalculateNormals();
    return square;
}

// Both meshes are made at the first call and shared by all who ask, so a change to one shows
// wherever it is used.
Mesh* Mesh::Find(std::string_view name) {
    static const Ref<Mesh> s_plane = MakeSquare({{{-5, 0, -5}, {5, 0, -5}, {-5, 0, 5}, {5, 0, 5}}});
    static const Ref<Mesh> s_quad = MakeSquare({{{-0.5f, -0.5f}, {0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}}});
    return name == "Engine/Plane" ? s_plane.Get() : name == "Engine/Quad" ? s_quad.Get() : nullptr;
}

// Relies on x, y, z and w lying one after another. Fractions are cut off: 0.5 becomes 63, and 2 is
// clamped to 1 and becomes 127.
static void SetSignedBytes(int8_t (&to)[4], const Vector4& from) {
    const float* numbers = &from.x;
    for (int i = 0; i < 4; ++i) to[i] = static_cast<int8_t>(std::clamp(numbers[i], -1.0f, 1.0f) * 127.0f);
}

template <class T, class Set>
void Mesh::SetEach(std::span<const T> values, Set set) {
    if (m_vertices.empty() && !values.empty()) Log::Error("The mesh '{0}' has no positions yet", Name());
    for (size_t i = 0; i < std::min(values.size(), m_vertices.size()); ++i) set(m_vertices[i], values[i]);
    m_isChanged = true;
}

void Mesh::SetVertices(std::span<const Vector3> positions) {
    // Vertices that remain keep their colours, normals and the rest; new ones get the defaults of
    // Vertex. Indices are checked in SetTriangles alone, so whoever gives fewer vertices has to
    // set the triangles anew.
    m_vertices.resize(positions.size());
    for (size_t i = 0; i < positions.size(); ++i) m_vertices[i].position = positions[i];
    m_isChanged = true;
    m_areBoundsKnown = false;
}
void Mesh::SetVertices(std::vector<Vertex>&& vertices) {
    m_vertices.swap(vertices);
    m_isChanged = true;
    m_areBoundsKnown = false;
}
void Mesh::SetColors(std::span<const Color32> colors) {
    SetEach(colors, [](Vertex& vertex, Color32 color) { vertex.color = color; });
}
void Mesh::SetUVs(std::span<const Vector2> uvs) {
    SetEach(uvs, [](Vertex& vertex, Vector2 uv) { vertex.uv = uv; });
}
void Mesh::SetUV2s(std::span<const Vector2> uvs) {
    SetEach(uvs, [](Vertex& vertex, Vector2 uv) { vertex.uv2 = uv; });
}
void Mesh::SetNormals(std::span<const Vector3> normals) {
    SetEach(normals, [](Vertex& vertex, Vector3 n) { SetSignedBytes(vertex.normal, {n.x, n.y, n.z}); });
}
void Mesh::SetTangents(std::span<const Vector4> tangents) {
    SetEach(tangents, [](Vertex& vertex, const Vector4& tangent) { SetSignedBytes(vertex.tangent, tangent); });
}

void Mesh::SetTriangles(std::span<const int> indices, int subMesh) {
    if (subMesh >= SubMeshCount()) SetSubMeshCount(subMesh + 1);
    int vertexCount = static_cast<int>(m_vertices.size());
    auto isOutside = [&](int index) { return index < 0 || index >= vertexCount; };
    if (std::ranges::any_of(indices, isOutside)) {
        Log::Error("Triangles of the mesh '{0}' refer to vertices that it doesn't have", Name());
        // One bad index empties the whole sub-mesh instead of leaving some of its triangles.
        indices = {};
    }
    // An incomplete last triangle is dropped: of 8 indices 6 are kept.
    m_subMeshes[subMesh].assign(indices.begin(), indices.begin() + static_cast<ptrdiff_t>(indices.size() / 3 * 3));
    m_isChanged = true;
}

void Mesh::SetSubMeshCount(int count) {
    m_subMeshes.resize(count);
    m_isChanged = true;
}

void Mesh::SetRectangle(const Rect& rect, const Rect& uv, Color32 color) {
    // Without this the four vertices could keep second coordinates, normals and tangents of former
    // ones.
    Clear();
    SetVertices(
        std::array<Vector3, 4>{rect.Min(), Vector2(rect.XMax(), rect.y), Vector2(rect.x, rect.YMax()), rect.Max()});
    SetUVs(std::array{uv.Min(), Vector2(uv.XMax(), uv.y), Vector2(uv.x, uv.YMax()), uv.Max()});
    SetColors(std::array{color, color, color, color});
    SetTriangles(std::array{0, 1, 2, 2, 1, 3});
}

void Mesh::Clear() {
    m_vertices.clear();
    // One sub-mesh remains, though an empty one, so that Triangles() has something to return.
    m_subMeshes.resize(1);
    m_subMeshes[0].clear();
    m_isChanged = true;
    RecalculateBounds();
}

const Bounds& Mesh::GetBounds() const {
    if (m_areBoundsGiven || m_areBoundsKnown) return m_bounds;
    // Set for a mesh without vertices too, whose bounds are the default ones.
    m_areBoundsKnown = true;
    m_bounds = {};
    if (m_vertices.empty()) return m_bounds;
    // Starts from a vertex and not from zero, which would pull the origin into the box.
    Vector3 min = m_vertices[0].position, max = min;
    for (const Vertex& vertex : m_vertices) {
        min = Vector3::Min(min, vertex.position);
        max = Vector3::Max(max, vertex.position);
    }
    return m_bounds = Bounds::FromMinMax(min, max);
}

void Mesh::SetBounds(const Bounds& bounds) {
    m_bounds = bounds;
    // Given bounds outlast new vertices, until RecalculateBounds or Clear drops them.
    m_areBoundsGiven = true;
}

void Mesh::RecalculateBounds() { m_areBoundsGiven = m_areBoundsKnown = false; }

void Mesh::RecalculateNormals() {
    std::vector<Vector3> normals(m_vertices.size());
    auto at = [&](int index) { return m_vertices[index].position; };
    for (const std::vector<int>& triangles : m_subMeshes) {
        for (size_t i = 0; i < triangles.size(); i += 3) {
            int a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
            // Its length is twice the triangle's area, so large triangles count for more at a
            // shared corner: right-angled sides of 2 weigh 4, sides of 1 weigh 1.
            Vector3 normal = Vector3::Cross(at(b) - at(a), at(c) - at(a));
            for (int corner : {a, b, c}) normals[corner] += normal;
        }
    }
    for (Vector3& normal : normals) normal = normal.Normalized();
    SetNormals(normals);
}

void Mesh::RecalculateTangents() {
    std::vector<Vector3> rights(m_vertices.size()), ups(m_vertices.size());
    for (const std::vector<int>& triangles : m_subMeshes) {
        for (size_t i = 0; i < triangles.size(); i += 3) {
            const Vertex &a = m_vertices[triangles[i]], &b = m_vertices[triangles[i + 1]],
                         &c = m_vertices[triangles[i + 2]];
            Vector3 side1 = b.position - a.position, side2 = c.position - a.position;
            Vector2 uv1 = b.uv - a.uv, uv2 = c.uv - a.uv;
            float area = uv1.x * uv2.y - uv2.x * uv1.y;
            // The texture has no direction on a triangle whose coordinates lie on one line, and
            // the divisions below would be by zero.
            if (area == 0) continue;
            for (size_t corner = i; corner < i + 3; ++corner) {
                // Solves side = right * uv.x + up * uv.y for both sides. Sides (2, 0, 0) and (0,
                // 3, 0) with uv (1, 0) and (0, 1) give the sides themselves as right and up.
                rights[triangles[corner]] += (side1 * uv2.y - side2 * uv1.y) / area;
                ups[triangles[corner]] += (side2 * uv1.x - side1 * uv2.x) / area;
            }
        }
    }
    std::vector<Vector4> tangents;
    for (size_t i = 0; i < m_vertices.size(); ++i) {
        const int8_t* stored = m_vertices[i].normal;
        Vector3 normal = Vector3(stored[0], stored[1], stored[2]).Normalized();
        // Taking away the part along the normal leaves the tangent at a right angle to it.
        Vector3 tangent = (rights[i] - normal * Vector3::Dot(normal, rights[i])).Normalized();
        // -1 where the texture is mirrored, so that its up runs against the cross product of
        // normal and right.
        float handedness = Vector3::Dot(Vector3::Cross(normal, rights[i]), ups[i]) < 0 ? -1 : 1;
        tangents.emplace_back(tangent.x, tangent.y, tangent.z, handedness);
    }
    SetTangents(tangents);
}
