/*
 * Fills and joins the vertex lists from which controls are drawn. Positions, texture coordinates
 * and colors run in parallel, one entry for each vertex, while triangles hold indices shifted by
 * the vertices already present. So AddQuad and Merge note the vertex count before they append.
 */
#include "guikit/qvRenderData.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Shader.h"

CLASS(qvRenderData, Object);

void qvRenderData::Clear() {
    Material = nullptr;
    Shader = nullptr;
    Transform = {};
    Vertices.clear();
    UV.clear();
    Normals.clear();
    Tangents.clear();
    Triangles.clear();
    Colors.clear();
    Checksum = 0;
    Intersection = qvIntersectionType::None;
}

bool qvRenderData::IsValid() const {
    // An empty buffer is invalid too; normals and tangents aren't looked at.
    return !Vertices.empty() && Vertices.size() <= 65000 && UV.size() == Vertices.size() &&
           Colors.size() == Vertices.size();
}

void qvRenderData::AddQuad(const std::array<Vector3, 4>& corners, const std::array<Vector2, 4>& uvs, Color32 top,
                           Color32 bottom) {
    int first = static_cast<int>(Vertices.size());
    // The quad is split between corners 1 and 3. With 4 vertices already there, the indices are 4,
    // 5, 7 and 7, 5, 6.
    for (int index : {0, 1, 3, 3, 1, 2}) Triangles.push_back(first + index);
    Vertices.insert(Vertices.end(), corners.begin(), corners.end());
    UV.insert(UV.end(), uvs.begin(), uvs.end());
    Colors.insert(Colors.end(), {top, top, bottom, bottom});
}

// The buffer must not be this object, since a vector can't insert a range of its own elements.
void qvRenderData::Merge(const qvRenderData* buffer, bool transformVertices) {
    int first = static_cast<int>(Vertices.size());
    Vertices.insert(Vertices.end(), buffer->Vertices.begin(), buffer->Vertices.end());
    if (transformVertices)
        for (Vector3& vertex : std::span(Vertices).subspan(first)) vertex = buffer->Transform.MultiplyPoint(vertex);
    for (int index : buffer->Triangles) Triangles.push_back(first + index);
    UV.insert(UV.end(), buffer->UV.begin(), buffer->UV.end());
    Colors.insert(Colors.end(), buffer->Colors.begin(), buffer->Colors.end());
    Normals.insert(Normals.end(), buffer->Normals.begin(), buffer->Normals.end());
    Tangents.insert(Tangents.end(), buffer->Tangents.begin(), buffer->Tangents.end());
}

void qvRenderData::ApplyTransform(const Matrix4& matrix) {
    for (Vector3& vertex : Vertices) vertex = matrix.MultiplyPoint(vertex);
    for (Vector3& normal : Normals) normal = matrix.MultiplyVector(normal);
}

std::string qvRenderData::ToString() const {
    return Format("V:{0} T:{1} U:{2} C:{3}", Vertices.size(), Triangles.size(), UV.size(), Colors.size());
}
