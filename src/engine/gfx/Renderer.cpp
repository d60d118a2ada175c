#include "engine/gfx/Renderer.h"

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
    for (size_t i = 0; i < sharedMaterials.size(); ++i)
        if (sharedMaterials[i] && sharedMaterials[i] != m_ownMaterials[i])
            sharedMaterials[i] = m_ownMaterials[i] = sharedMaterials[i]->Copy();
    return sharedMaterials;
}

Bounds Renderer::GetBounds() {
    const Mesh* mesh = MeshToDraw();
    if (!mesh) return {transform()->Position(), {}};
    Bounds bounds = mesh->GetBounds();
    if (IsMeshInWorld()) return bounds;
    const Matrix4& place = transform()->LocalToWorld();
    Vector3 half = bounds.extents;
    auto reach = [&](int row) {
        return std::abs(place(row, 0)) * half.x + std::abs(place(row, 1)) * half.y + std::abs(place(row, 2)) * half.z;
    };
    return {place.MultiplyPoint(bounds.center), Vector3(reach(0), reach(1), reach(2)) * 2};
}

void Renderer::WhenEnabled() { Renderers::Add(this); }
void Renderer::WhenDisabled() { Renderers::Remove(this); }
