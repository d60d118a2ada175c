/*
 * Builds a ring-shaped mesh that covers what the light's rays do not reach. Each ray owns two
 * vertices, an inner one where it ends and an outer one a unit beyond the maximum distance. The
 * triangles are fixed at the start, and after that only the vertices move, late in each frame.
 */
#include "view/lights/PlayerLightController.h"

#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/physics/Collider.h"

CLASS(PlayerLightController, Component, resolution, maxDistance, distortionMax, shadowMaterial, layerMask);

void PlayerLightController::WhenStarted() {
    for (int i = 0; i < resolution; ++i)
        m_directions.push_back(
            Quaternion::Euler(0, 0, 360.0f / static_cast<float>(resolution) * static_cast<float>(i)) * Vector3::Up());
    m_vertices.resize(2 * resolution);
    std::vector<int> triangles;
    int count = 2 * resolution;
    for (int at = 0; at < count; at += 2) {
        // Joins each ray to the one before it with two triangles, and the first to the last: with
        // 1000 rays, at 0 gives before 1998, which closes the ring.
        int before = (at + count - 2) % count;
        triangles.insert(triangles.end(), {before + 1, before, at, at, at + 1, before + 1});
    }
    m_mesh = New<Mesh>();
    // The triangles refer to vertices by index, so the vertices go in first.
    MoveVertices();
    m_mesh->SetTriangles(triangles);
    MeshRenderer* renderer = GetComponent<MeshRenderer>();
    if (!renderer) renderer = gameObject()->AddComponent<MeshRenderer>();
    renderer->mesh = m_mesh;
    renderer->SetSharedMaterial(shadowMaterial);
}

void PlayerLightController::EachFrameLate() { MoveVertices(); }

void PlayerLightController::MoveVertices() {
    Vector3 center = transform()->Position();
    Matrix4 toLocal = transform()->WorldToLocal();
    // The walls in range are gathered once, and each ray is then tested against these alone.
    const std::vector<Collider*> walls = Colliders::InSphere(center, maxDistance, layerMask);
    for (size_t i = 0; i < m_directions.size(); ++i) {
        const Vector3& direction = m_directions[i];
        float reach = maxDistance;
        RayHit hit;
        // The extra depth shrinks for walls beyond half the distance: with 10 and 0.5, a hit at 2
        // reaches 2.25, and a hit at 8 reaches 8.1.
        if (Colliders::Raycast({center, direction}, maxDistance, &hit, walls))
            reach = hit.distance + distortionMax * Mathf::Clamp01(1 - std::max(hit.distance / maxDistance, 0.5f));
        // Rays are cast in world space, but the mesh hangs on this object and needs local points.
        m_vertices[2 * i] = toLocal.MultiplyPoint(center + direction * reach);
        m_vertices[2 * i + 1] = toLocal.MultiplyPoint(center + direction * (maxDistance + 1));
    }
    m_mesh->SetVertices(m_vertices);
}
