/*
 * Builds a strip mesh once and then bends it along a cubic Bezier curve as often as asked. Create
 * fixes ten pairs of vertices and the triangles that join them; BuildMeshAlongCurve moves only the
 * vertices, so both must agree on kPoints and on the order of the pairs.
 */
#include "world/effects/CurveRibbon.h"

#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "render/DepthLookupManager.h"

CLASS(CurveRibbon, Component);

constexpr int kPoints = 10;

CurveRibbon* CurveRibbon::Create(const std::string& name, Material* material, int layer) {
    GameObject* object = GameObject::Create(name);
    object->SetLayer(layer);
    auto* ribbon = object->AddComponent<CurveRibbon>();
    ribbon->m_mesh = New<Mesh>();
    ribbon->m_mesh->SetVertices(std::array<Vector3, 2 * kPoints>{});
    std::vector<int> triangles;
    // Two neighbouring points make a quad of two triangles: i = 0 gives 0, 2, 1 and 2, 3, 1. Ten
    // points make nine quads.
    for (int i = 0; i < 2 * (kPoints - 1); i += 2)
        for (int corner : {0, 2, 1, 2, 3, 1}) triangles.push_back(i + corner);
    ribbon->m_mesh->SetTriangles(triangles);
    ribbon->renderer = object->AddComponent<MeshRenderer>();
    ribbon->renderer->mesh = ribbon->m_mesh;
    ribbon->renderer->sharedMaterials = {material};
    DepthLookupManager::ProcessRenderer(ribbon->renderer);
    return ribbon;
}

static Vector2 Across(Vector2 way) { return Vector2(-way.y, way.x).Normalized(); }

void CurveRibbon::BuildMeshAlongCurve(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, const Shape& shape) {
    std::array<Vector3, 2 * kPoints> vertices;
    auto pointAt = [&](int i) {
        return OrvikMathCollege::CalculateBezierPoint(static_cast<float>(i) / (kPoints - 1), p0, p1, p2, p3);
    };
    Vector2 previous;
    for (int i = 0; i < kPoints; ++i) {
        float t = static_cast<float>(i) / (kPoints - 1);
        Vector2 point = pointAt(i), side;
        // An inner point takes the mean direction of the segments before and after it, which keeps
        // the strip joined at bends; the end points have just one segment.
        if (i > 0) side += Across(point - previous);
        if (i < kPoints - 1) side += Across(pointAt(i + 1) - point);
        side = side.Normalized() * Mathf::Lerp(shape.startWidth, shape.endWidth, t);
        float wave = Mathf::Sin(shape.phase + shape.phaseStep * static_cast<float>(i));
        // Scaled by t, so the first point stays where it is fastened.
        point += Across(p3 - p0) * (t * shape.amplitude * wave);
        vertices[2 * i] = ToVector3ZisY(point + side, shape.zOffset);
        vertices[2 * i + 1] = ToVector3ZisY(point - side, shape.zOffset);
        previous = point;
    }
    m_mesh->SetVertices(vertices);
    m_mesh->RecalculateBounds();
    m_mesh->RecalculateNormals();
}
