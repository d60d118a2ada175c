/*
 * Keeps a control and what lies below it in a mesh of its own, and gathers the draw calls for that
 * mesh only while marked dirty. Enabled groups stand in a shared list, through which a control's
 * groups are found and invalidated. Render fills the mesh and reports the controls drawn;
 * UpdateRenderQueue takes the materials of those same draw calls, so it relies on an earlier
 * Render.
 */
#include "guikit/qvRenderGroup.h"

#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "guikit/qvControl.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvTriangleClippingRegion.h"

CLASS(qvRenderGroup, Component);

qvRenderGroup* qvRenderGroup::GetRenderGroupForControl(const qvControl* control, bool directlyAttachedOnly) {
    // Groups are tried in the order in which they were enabled, and the first match is returned.
    for (qvRenderGroup* group : s_activeInstances)
        if (group->gameObject() == control->gameObject() ||
            (!directlyAttachedOnly && control->transform()->IsChildOf(group->transform())))
            return group;
    return nullptr;
}

void qvRenderGroup::InvalidateGroupForControl(const qvControl* control) {
    for (qvRenderGroup* group : s_activeInstances)
        if (control->transform()->IsChildOf(group->transform())) {
            group->m_isDirty = true;
            group->m_meshRenderer->SetEnabled(false);  // until it is drawn again, which hidden groups aren't
        }
}

void qvRenderGroup::Render(qvControl* control, std::vector<Ref<qvControl>>& controlsRendered, uint32_t checksum,
                           float opacity) {
    if (m_isDirty) {
        m_drawCalls.Clear();
        m_drawCalls.AddControl(control, checksum, opacity, {}, this);
        m_drawCalls.FillMesh(m_meshRenderer->mesh, transform()->WorldToLocal());
        m_meshRenderer->SetEnabled(m_drawCalls.Count() > 0);
        // With nothing to draw the group stays dirty, so the next Render gathers again.
        if (m_drawCalls.Count() == 0) return;
        m_isDirty = false;
    }
    const auto& own = m_drawCalls.ControlsRendered();
    controlsRendered.insert(controlsRendered.end(), own.begin(), own.end());
}

void qvRenderGroup::UpdateRenderQueue(int& renderQueue) {
    // With a renderQueue of 10 and two draw calls, 11 is passed for the materials and the queue
    // becomes 12; a nested group goes on from there.
    m_meshRenderer->sharedMaterials = m_drawCalls.TakeMaterials(renderQueue + 1);
    renderQueue += m_drawCalls.Count();
    for (qvRenderGroup* group : m_drawCalls.RenderGroups())
        if (group) group->UpdateRenderQueue(renderQueue);
}

void qvRenderGroup::WhenEnabled() {
    s_activeInstances.push_back(this);
    m_isDirty = true;
    // The renderer and its mesh are kept when the group is disabled, so enabling it again makes no
    // new ones.
    if (!m_meshRenderer) {
        m_meshRenderer = GetComponent<MeshRenderer>();
        if (!m_meshRenderer) m_meshRenderer = gameObject()->AddComponent<MeshRenderer>();
        m_meshRenderer->mesh = New<Mesh>();
    }
    m_meshRenderer->SetEnabled(true);
    InvalidateControl();
}

void qvRenderGroup::WhenDisabled() {
    std::erase_if(s_activeInstances, [&](const auto& group) { return group.Identity() == this; });
    m_meshRenderer->SetEnabled(false);
    InvalidateControl();
}

void qvRenderGroup::WhenDestroyed() { qvGUIManager::InvalidateAll(); }

void qvRenderGroup::InvalidateControl() {
    if (auto* control = GetComponent<qvControl>())
        control->Invalidate();
    else
        qvGUIManager::InvalidateAll();
}
