#pragma once
#include "engine/Core.h"
#include "engine/math/Matrix4.h"

class Material;
class Shader;

ENUM(qvIntersectionType, None = 0, Inside = 1, Intersecting = 2);

// The triangles of a control, or of all that are drawn in one call.
class qvRenderData : public Object {
public:
    Ref<::Material> Material;
    Ref<::Shader> Shader;  // in place of the material's
    Matrix4 Transform;
    std::vector<Vector3> Vertices;
    std::vector<Vector2> UV;
    std::vector<Vector3> Normals;
    std::vector<Vector4> Tangents;
    std::vector<int> Triangles;
    std::vector<Color32> Colors;
    // The last test against the clipping region, and for which state of the controls it holds.
    uint32_t Checksum = 0;
    qvIntersectionType Intersection = qvIntersectionType::None;
    bool Glitchy = false;  // letters are torn

    // Leaves only Glitchy as it is.
    void Clear();
    bool IsValid() const;
    // Corners clockwise from the upper left.
    void AddQuad(const std::array<Vector3, 4>& corners, const std::array<Vector2, 4>& uvs, Color32 top, Color32 bottom);
    void Merge(const qvRenderData* buffer, bool transformVertices = true);
    void ApplyTransform(const Matrix4& matrix);
    std::string ToString() const;
};
