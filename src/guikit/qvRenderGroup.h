#pragma once
#include "engine/Core.h"
#include "guikit/qvDrawCalls.h"

class MeshRenderer;

// Draws the control on its object, and all below it, into a mesh of its own, which stays as it is until something in
// there changes. It lies over all else that the manager draws.
class qvRenderGroup : public Component {
public:
    // The group that draws the control; only one on its own object if asked. Null when there is none.
    static qvRenderGroup* GetRenderGroupForControl(const qvControl* control, bool directlyAttachedOnly = false);
    // Of all groups around the control.
    static void InvalidateGroupForControl(const qvControl* control);

    // Appends the controls that are to be seen.
    void Render(qvControl* control, std::vector<Ref<qvControl>>& controlsRendered, uint32_t checksum, float opacity);
    // Its materials come after the queue, which goes on to the last of them.
    void UpdateRenderQueue(int& renderQueue);

    void WhenEnabled() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;

private:
    void InvalidateControl();

    static inline std::vector<Ref<qvRenderGroup>> s_activeInstances;

    qvDrawCalls m_drawCalls;
    Ref<MeshRenderer> m_meshRenderer;
    bool m_isDirty = false;
};
