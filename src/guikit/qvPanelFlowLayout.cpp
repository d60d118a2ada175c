/*
 * Places a panel's children one after another and starts a new row or column when the next child
 * would pass the limit. Size changes of the panel, and size or z-order changes of children it
 * listens to, run PerformLayout again, which computes all positions anew and keeps none from the
 * last run.
 */
#include "guikit/qvPanelFlowLayout.h"

#include "engine/scene/Members.h"
#include "guikit/qvPanel.h"

CLASS(qvPanelFlowLayout, Component, borderPadding, itemSpacing, flowDirection, hideClippedControls, maxLayoutSize,
      excludedControls);
METHODS(qvPanelFlowLayout, OnControlAdded, OnControlRemoved);

void qvPanelFlowLayout::WhenEnabled() {
    m_panel = GetComponent<qvPanel>();
    if (m_panel) {
        m_panel->SizeChanged.Add<&qvPanelFlowLayout::HandleChange<Vector2>>(this);
        return;
    }
    Log::Error("The {0} component requires a qvPanel component.", GetClass().name);
    SetEnabled(false);
}

void qvPanelFlowLayout::WhenDisabled() {
    if (m_panel) m_panel->SizeChanged.Remove<&qvPanelFlowLayout::HandleChange<Vector2>>(this);
    m_panel = nullptr;
}

void qvPanelFlowLayout::ListenTo(qvControl* child, bool listen) {
    // Removing first keeps a child that is added twice down to one subscription per event.
    child->ZOrderChanged.Remove<&qvPanelFlowLayout::HandleChange<int>>(this);
    child->SizeChanged.Remove<&qvPanelFlowLayout::HandleChange<Vector2>>(this);
    if (!listen) return;
    child->ZOrderChanged.Add<&qvPanelFlowLayout::HandleChange<int>>(this);
    child->SizeChanged.Add<&qvPanelFlowLayout::HandleChange<Vector2>>(this);
}

void qvPanelFlowLayout::OnControlAdded(qvControl* container, qvControl* child) {
    ListenTo(child, true);
    PerformLayout();
}
void qvPanelFlowLayout::OnControlRemoved(qvControl* container, qvControl* child) {
    if (child) ListenTo(child, false);
    PerformLayout();
}

void qvPanelFlowLayout::PerformLayout() {
    // WhenDisabled drops m_panel, so a call while disabled has to find the panel again.
    if (!m_panel) m_panel = GetComponent<qvPanel>();
    if (!m_panel) return;
    bool isHorizontal = flowDirection == qvControlOrientation::Horizontal;
    Vector2 start(borderPadding.left, borderPadding.top);
    Vector2 edge = m_panel->size - Vector2(borderPadding.right, borderPadding.bottom), limit = edge;
    // This replaces the limit only along the flow, and it counts from the panel's edge, so the
    // leading padding is part of it. Clipping below still goes by edge.
    if (maxLayoutSize >= 1) (isHorizontal ? limit.x : limit.y) = static_cast<float>(maxLayoutSize);
    Vector2 place = start;
    float extent = 0;  // of this row or column, across
    // The loop has a list of its own, so handlers that run when a child moves can't disturb it.
    std::vector<Ref<qvControl>> children = m_panel->Controls();
    for (qvControl* child : children) {
        bool isLeftOut = !child->Component::IsEnabled() || !child->gameObject()->IsActiveSelf() ||
                         std::find(excludedControls.begin(), excludedControls.end(), child) != excludedControls.end();
        if (isLeftOut) continue;
        bool isFirst = child == children.front();
        if (!isFirst && isHorizontal) {
            place.x += itemSpacing.x;
            // With start 0,0, limit 200 and spacing 10, a child 100 wide after one of 120 by 30
            // would end at 230, so it goes to 0,40. A child wider than the limit wraps once and
            // then sticks out.
            if (place.x + child->size.x > limit.x) place = {start.x, place.y + std::exchange(extent, 0.0f)};
        } else if (!isFirst) {
            place.y += itemSpacing.y;
            if (place.y + child->size.y > limit.y) place = {place.x + std::exchange(extent, 0.0f), start.y};
        }
        child->SetRelativePosition(place);
        Vector2 end = place + child->size;
        // With hideClippedControls off, each child placed here is made visible, even if other code
        // had hidden it.
        child->SetIsVisible(!hideClippedControls || (end.x < edge.x && end.y < edge.y));
        if (isHorizontal) {
            // The spacing across is already included, so a wrap adds nothing more.
            extent = std::max(extent, std::ceil(child->size.y + itemSpacing.y));
            place.x = end.x;
        } else {
            extent = std::max(extent, std::ceil(child->size.x + itemSpacing.x));
            place.y = end.y;
        }
    }
}
