#include "guikit/qvPanel.h"

#include "engine/gfx/Camera.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvSprite.h"

CLASS(qvPanel, qvControl, atlas, backgroundSprite, backgroundColor, padding);

void qvPanel::WhenEnabled() {
    qvControl::WhenEnabled();
    Camera* camera = size == Vector2() && GetManager() ? GetCamera() : nullptr;
    if (!camera) return;
    SuspendLayout();
    SetSize(Vector2(camera->PixelWidth() / 2, camera->PixelHeight() / 2));
    ResumeLayout();
}

void qvPanel::OnLocalize() {
    qvControl::OnLocalize();
    SetBackgroundSprite(getLocalizedValue(backgroundSprite));
}

void qvPanel::OnRebuildRenderData() {
    if (Atlas())
        qvSprite::renderBackground(m_renderData, this, Atlas(), Atlas()->Item(backgroundSprite),
                                   ApplyOpacity(backgroundColor));
}

void qvPanel::FitToContents() {
    if (Controls().empty()) return;
    Vector2 extent;
    for (qvControl* child : Controls()) extent = Vector2::Max(extent, Vector2(child->RelativePosition()) + child->size);
    SetSize(extent + Vector2(padding.right, padding.bottom));
}

void qvPanel::CenterChildControls() {
    if (Controls().empty()) return;
    Vector2 min(3.4028235e38f, 3.4028235e38f), max = -min;
    for (qvControl* child : Controls()) {
        Vector2 corner = child->RelativePosition();
        min = Vector2::Min(min, corner);
        max = Vector2::Max(max, corner + child->size);
    }
    Vector2 offset = (size - (max - min)) * 0.5f - min;
    for (qvControl* child : Controls()) child->SetRelativePosition(Vector2(child->RelativePosition()) + offset);
}

const std::array<Plane, 4>& qvPanel::GetClippingPlanes() {
    m_paddedPlanes = qvControl::GetClippingPlanes();
    float pixel = PixelsToUnits();
    m_paddedPlanes[0].distance -= padding.left * pixel;
    m_paddedPlanes[1].distance -= padding.right * pixel;
    m_paddedPlanes[2].distance -= padding.bottom * pixel;
    m_paddedPlanes[3].distance -= padding.top * pixel;
    return m_paddedPlanes;
}
