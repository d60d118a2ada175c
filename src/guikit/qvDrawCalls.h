#pragma once
#include "engine/Core.h"

class Material;
class Mesh;
class qvControl;
class qvRenderData;
class qvRenderGroup;
class qvTriangleClippingRegion;
struct Bounds;

// What a manager or a render group shows: the triangles of its controls in one mesh, with as few draw calls as their
// order allows.
class qvDrawCalls {
public:
    void Clear();
    // With all controls below it. Those that belong to another group are drawn by that one.
    void AddControl(qvControl* control, uint32_t checksum, float opacity, const qvTriangleClippingRegion& region,
                    const qvRenderGroup* owner = nullptr);
    // The triangles lie in the world, the mesh relative to its object.
    void FillMesh(Mesh* mesh, const Matrix4& worldToLocal);
    // One for each draw call, drawn one after the other from the queue on. Shaders with a queue above all others keep
    // it if asked.
    std::vector<Ref<Material>> TakeMaterials(int firstQueue, bool keepsHighQueues = false) const;

    int Count() const { return static_cast<int>(m_buffers.size()); }
    // In the order in which they were drawn, those of the groups among them too.
    const std::vector<Ref<qvControl>>& ControlsRendered() const { return m_controlsRendered; }
    const std::vector<Ref<qvRenderGroup>>& RenderGroups() const { return m_renderGroups; }

    bool mergeMaterials = false;  // draws all that has the same material together

private:
    bool AddPiece(qvRenderData* data, const Bounds& bounds, uint32_t checksum, const qvTriangleClippingRegion& region);
    qvRenderData* FindBuffer(const qvRenderData* data);

    std::vector<Ref<qvRenderData>> m_buffers;
    qvRenderData* m_currentBuffer = nullptr;
    std::vector<Ref<qvControl>> m_controlsRendered;
    std::vector<Ref<qvRenderGroup>> m_renderGroups;
};
