/*
 * Holds the materials of a renderer, works out its bounds in the world, and enters it among all
 * renderers while it is enabled. Bounds come from the mesh that the derived class wants drawn at
 * the moment.
 */
#include "engine/gfx/Renderer.h"

#include <cstring>

#include "engine/gfx/Mesh.h"
#include "engine/gfx/Renderers.h"
#include "engine/scene/Transform.h"

CLASS(Renderer, Component, sharedMaterials, sortingLayer, sortingOrder);

void Renderer::SetSharedMaterial(Material* material) {
    if (sharedMaterials.empty()) sharedMaterials.resize(1);
    sharedMaterials[0] = material;
}

Material* Renderer::OwnMaterial() { return sharedMaterials.empty() ? nullptr : OwnMaterials()[0].Get(); }

const std::vector<Ref<Material>>& Renderer::OwnMaterials() {
    m_ownMaterials.resize(sharedMaterials.size());
    // A slot that still holds its own copy is left alone, so repeated calls copy nothing. A
    // material assigned since then differs from m_ownMaterials and is copied in its turn.
    for (size_t i = 0; i < sharedMaterials.size(); ++i)
        if (sharedMaterials[i] && sharedMaterials[i] != m_ownMaterials[i])
            sharedMaterials[i] = m_ownMaterials[i] = sharedMaterials[i]->Copy();
    return sharedMaterials;
}

// Neither turned nor scaled, as most are.
static bool IsOnlyMoved(const Matrix4& place) {
    static constexpr Matrix4 kIdentity;
    return std::memcmp(place.m, kIdentity.m, 12 * sizeof(float)) == 0;
}

Bounds Renderer::GetBounds() {
    const Mesh* mesh = MeshToDraw();
    if (!mesh) return {transform()->Position(), {}};
    Bounds bounds = mesh->GetBounds();
    if (IsMeshInWorld()) return bounds;
    const Matrix4& place = transform()->LocalToWorld();
    if (IsOnlyMoved(place)) {
        bounds.center = bounds.center + Vector3(place.m[12], place.m[13], place.m[14]);
        return bounds;
    }
    // The box around the turned box: each axis adds up what the three half sizes contribute to it.
    // Turned by 90 degrees about z, half sizes of 2, 1, 0 become 1, 2, 0. Bounds takes the full
    // size, hence the doubling.
    Vector3 half = bounds.extents;
    auto reach = [&](int row) {
        return std::abs(place(row, 0)) * half.x + std::abs(place(row, 1)) * half.y + std::abs(place(row, 2)) * half.z;
    };
    return {place.MultiplyPoint(bounds.center), Vector3(reach(0), reach(1), reach(2)) * 2};
}

void Renderer::WhenEnabled() { Renderers::Add(this); }
void Renderer::WhenDisabled() { Renderers::Remove(this); }
