/*
 * Walks a tree of controls, sorts their triangles into buffers by material and shader, and turns
 * these into one mesh with a submesh for each buffer. A round runs Clear, AddControl, FillMesh,
 * TakeMaterials. FillMesh drops empty buffers, so materials taken before it might not match the
 * submeshes. Cleared buffers go to a pool that all instances share.
 */
#include "guikit/qvDrawCalls.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"
#include "engine/platform/SystemInfo.h"
#include "guikit/IQVMultiRender.h"
#include "guikit/qvChecksumUtil.h"
#include "guikit/qvControl.h"
#include "guikit/qvMaterialCache.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvRenderGroup.h"
#include "guikit/qvTriangleClippingRegion.h"

// Buffers whose memory is used again, since a HUD changes in most frames.
static std::vector<Ref<qvRenderData>> s_spareBuffers;

void qvDrawCalls::Clear() {
    for (Ref<qvRenderData>& buffer : m_buffers) {
        // Must be empty before it goes to the pool, since FindBuffer sets only its material and
        // shader when handing it out.
        buffer->Clear();
        s_spareBuffers.push_back(std::move(buffer));
    }
    m_buffers.clear();
    m_currentBuffer = nullptr;
    m_controlsRendered.clear();
    m_renderGroups.clear();
}

void qvDrawCalls::AddControl(qvControl* control, uint32_t checksum, float opacity,
                             const qvTriangleClippingRegion& region, const qvRenderGroup* owner) {
    // Leaves out the whole branch below, as the children are reached only through this call.
    if (!control->Component::IsEnabled() || !control->gameObject()->IsActiveSelf()) return;
    // Opacities multiply down the tree: 0.5 inside 0.5 draws at 0.25.
    opacity *= control->Opacity();
    qvRenderGroup* group = qvRenderGroup::GetRenderGroupForControl(control, true);
    // A group that draws its own controls passes itself as owner; without that test it would hand
    // them back to itself without end.
    if (group && group != owner && group->IsEnabled()) {
        m_renderGroups.push_back(group);
        group->Render(control, m_controlsRendered, checksum, opacity);
        return;
    }
    if (opacity <= 0.001f || !control->GetIsVisibleRaw()) return;

    // Builds on the parent's checksum, so a new version of a control also changes the checksums of
    // everything drawn below it.
    checksum = qvChecksumUtil::Calculate(checksum, control->Version());
    // The bounds serve clipping alone, so they are not worked out when the region holds
    // everything.
    Bounds bounds = region.IsEverything() ? Bounds() : control->GetBounds();
    bool isClipped = false;
    if (auto* several = As<IQVMultiRender>(control)) {
        for (qvRenderData* piece : several->RenderMultiple())
            if (piece) isClipped = !AddPiece(piece, bounds, checksum, region);
    } else if (qvRenderData* data = control->Render()) {
        isClipped = !AddPiece(data, bounds, checksum, region);
    }
    control->setClippingState(isClipped);
    m_controlsRendered.push_back(control);

    const std::vector<Ref<qvControl>>& children = control->Controls();
    if (children.empty()) return;
    // Built from the region so far and this control, so nested clipping adds up. It lives here
    // until all the children have been drawn.
    std::optional<qvTriangleClippingRegion> narrowed;
    if (control->clipChildren) narrowed.emplace(region, control);
    for (size_t i = 0; i < children.size(); ++i)
        if (qvControl* child = children[i]) AddControl(child, checksum, opacity, narrowed ? *narrowed : region, owner);
}

// False when it lies outside the region.
bool qvDrawCalls::AddPiece(qvRenderData* data, const Bounds& bounds, uint32_t checksum,
                           const qvTriangleClippingRegion& region) {
    // A piece with nothing to draw counts as inside, or its control would be marked as clipped.
    if (!data->Material || !data->IsValid()) return true;
    if (SystemInfo::isUnattended && region.IsEverything()) return true;
    m_currentBuffer = FindBuffer(data);
    return region.PerformClipping(m_currentBuffer, bounds, checksum, data);
}

// Only the latest buffer can be shared without changing the drawing order. Pieces with materials
// A, B, A make three buffers; with mergeMaterials they make two, and the second A is drawn before
// B.
qvRenderData* qvDrawCalls::FindBuffer(const qvRenderData* data) {
    auto isFit = [&](const qvRenderData* buffer) {
        return buffer->Material == data->Material && buffer->Shader == data->Shader;
    };
    if (m_currentBuffer && isFit(m_currentBuffer)) return m_currentBuffer;
    if (mergeMaterials)
        for (qvRenderData* buffer : m_buffers)
            if (isFit(buffer)) return buffer;
    if (s_spareBuffers.empty()) s_spareBuffers.push_back(New<qvRenderData>());
    m_buffers.push_back(std::move(s_spareBuffers.back()));
    s_spareBuffers.pop_back();
    m_buffers.back()->Material = data->Material;
    m_buffers.back()->Shader = data->Shader;
    return m_buffers.back();
}

void qvDrawCalls::FillMesh(Mesh* mesh, const Matrix4& worldToLocal) {
    static std::vector<Vertex> s_vertices;  // gets the mesh's former memory each time
    static std::vector<int> s_triangles;
    // A buffer whose pieces were all clipped away would cost a draw call for nothing.
    std::erase_if(m_buffers, [](const auto& buffer) { return buffer->Vertices.empty(); });
    size_t count = 0;
    for (const qvRenderData* buffer : m_buffers) count += buffer->Vertices.size();
    s_vertices.resize(count);
    Vertex* vertex = s_vertices.data();
    for (const qvRenderData* buffer : m_buffers)
        for (size_t i = 0; i < buffer->Vertices.size(); ++i)
            *vertex++ = {.position = worldToLocal.MultiplyPoint(buffer->Vertices[i]),
                         .color = buffer->Colors[i],
                         .uv = buffer->UV[i],
                         .uv2 = {}};
    mesh->Clear();
    mesh->SetVertices(std::move(s_vertices));
    mesh->SetSubMeshCount(std::max(1, Count()));
    int firstVertex = 0;
    for (int i = 0; i < Count(); ++i) {
        s_triangles = m_buffers[i]->Triangles;
        // Indices count within their own buffer: after a first buffer of 4 vertices, index 0 of
        // the second becomes 4.
        for (int& index : s_triangles) index += firstVertex;
        mesh->SetTriangles(s_triangles, i);
        firstVertex += static_cast<int>(m_buffers[i]->Vertices.size());
    }
}

std::vector<Ref<Material>> qvDrawCalls::TakeMaterials(int firstQueue, bool keepsHighQueues) const {
    std::vector<Ref<Material>> materials;
    for (const qvRenderData* buffer : m_buffers) {
        Material* material = qvMaterialCache::Lookup(buffer->Material);
        material->SetMainTexture(buffer->Material->MainTexture());
        if (buffer->Shader) material->shader = buffer->Shader;
        bool keepsQueue = keepsHighQueues && material->shader && material->shader->queue >= 6001;
        // Rising queues keep the order of the buffers: from 3000 on they get 3000, 3001, 3002. One
        // that keeps its own queue still uses up its number, so the third gets 3002 either way.
        material->queue = keepsQueue ? material->shader->queue : firstQueue + static_cast<int>(materials.size());
        material->SetMainTextureOffset({});
        material->SetMainTextureScale({});
        materials.push_back(material);
    }
    return materials;
}
