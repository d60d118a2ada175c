#include "guikit/qvDrawCalls.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"
#include "guikit/IQVMultiRender.h"
#include "guikit/qvChecksumUtil.h"
#include "guikit/qvControl.h"
#include "guikit/qvMaterialCache.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvRenderGroup.h"
#include "guikit/qvTriangleClippingRegion.h"

void qvDrawCalls::Clear() {
    m_buffers.clear();
    m_currentBuffer = nullptr;
    m_controlsRendered.clear();
    m_renderGroups.clear();
}

void qvDrawCalls::AddControl(qvControl* control, uint32_t checksum, float opacity,
                             const qvTriangleClippingRegion& region, const qvRenderGroup* owner) {
    if (!control->Component::IsEnabled() || !control->gameObject()->IsActiveSelf()) return;
    opacity *= control->Opacity();
    qvRenderGroup* group = qvRenderGroup::GetRenderGroupForControl(control, true);
    if (group && group != owner && group->IsEnabled()) {
        m_renderGroups.push_back(group);
        group->Render(control, m_controlsRendered, checksum, opacity);
        return;
    }
    if (opacity <= 0.001f || !control->GetIsVisibleRaw()) return;

    checksum = qvChecksumUtil::Calculate(checksum, control->Version());
    Bounds bounds = control->GetBounds();
    bool isClipped = false;
    if (auto* several = dynamic_cast<IQVMultiRender*>(control)) {
        for (qvRenderData* piece : several->RenderMultiple())
            if (piece) isClipped = !AddPiece(piece, bounds, checksum, region);
    } else if (qvRenderData* data = control->Render()) {
        isClipped = !AddPiece(data, bounds, checksum, region);
    }
    control->setClippingState(isClipped);
    m_controlsRendered.push_back(control);

    std::vector<Ref<qvControl>> children = control->Controls();
    if (children.empty()) return;
    std::optional<qvTriangleClippingRegion> narrowed;
    if (control->clipChildren) narrowed.emplace(region, control);
    for (qvControl* child : children)
        if (child) AddControl(child, checksum, opacity, narrowed ? *narrowed : region, owner);
}

// False when it lies outside the region.
bool qvDrawCalls::AddPiece(qvRenderData* data, const Bounds& bounds, uint32_t checksum,
                           const qvTriangleClippingRegion& region) {
    if (!data->Material || !data->IsValid()) return true;
    m_currentBuffer = FindBuffer(data);
    return region.PerformClipping(m_currentBuffer, bounds, checksum, data);
}

qvRenderData* qvDrawCalls::FindBuffer(const qvRenderData* data) {
    auto isFit = [&](const qvRenderData* buffer) {
        return buffer->Material == data->Material && buffer->Shader == data->Shader;
    };
    if (m_currentBuffer && isFit(m_currentBuffer)) return m_currentBuffer;
    if (mergeMaterials)
        for (qvRenderData* buffer : m_buffers)
            if (isFit(buffer)) return buffer;
    m_buffers.push_back(New<qvRenderData>());
    m_buffers.back()->Material = data->Material;
    m_buffers.back()->Shader = data->Shader;
    return m_buffers.back();
}

void qvDrawCalls::FillMesh(Mesh* mesh, const Matrix4& worldToLocal) {
    std::erase_if(m_buffers, [](const auto& buffer) { return buffer->Vertices.empty(); });
    std::vector<Vertex> vertices;
    std::vector<int> firstVertices;
    for (const qvRenderData* buffer : m_buffers) {
        firstVertices.push_back(static_cast<int>(vertices.size()));
        for (size_t i = 0; i < buffer->Vertices.size(); ++i)
            vertices.push_back({.position = worldToLocal.MultiplyPoint(buffer->Vertices[i]),
                                .color = buffer->Colors[i],
                                .uv = buffer->UV[i],
                                .uv2 = {}});
    }
    mesh->Clear();
    mesh->SetVertices(std::move(vertices));
    mesh->SetSubMeshCount(std::max(1, Count()));
    for (int i = 0; i < Count(); ++i) {
        std::vector<int> triangles = m_buffers[i]->Triangles;
        for (int& index : triangles) index += firstVertices[i];
        mesh->SetTriangles(triangles, i);
    }
}

std::vector<Ref<Material>> qvDrawCalls::TakeMaterials(int firstQueue, bool keepsHighQueues) const {
    std::vector<Ref<Material>> materials;
    for (const qvRenderData* buffer : m_buffers) {
        Material* material = qvMaterialCache::Lookup(buffer->Material);
        material->SetMainTexture(buffer->Material->MainTexture());
        if (buffer->Shader) material->shader = buffer->Shader;
        bool keepsQueue = keepsHighQueues && material->shader && material->shader->queue >= 6001;
        material->queue = keepsQueue ? material->shader->queue : firstQueue + static_cast<int>(materials.size());
        material->SetMainTextureOffset({});
        material->SetMainTextureScale({});
        materials.push_back(material);
    }
    return materials;
}
