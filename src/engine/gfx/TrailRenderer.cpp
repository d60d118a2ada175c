/*
 * Records the object's positions late in the frame, the newest in front, drops those older than
 * the set time and draws a ribbon through the rest.
 */
#include "engine/gfx/TrailRenderer.h"

CLASS(TrailRenderer, RibbonRenderer, time, minVertexDistance);
LATE_FRAME_ORDER(TrailRenderer, LateFrameOrder::Camera);

void TrailRenderer::EachFrameLate() {
    float now = Time::GameTime();
    while (!m_way.empty() && m_way.back().time < now - time) m_way.pop_back();
    Vector3 position = transform()->Position();
    if (m_way.empty() || Vector3::Distance(position, m_way.front().position) >= minVertexDistance)
        m_way.push_front({position, now});
}

void TrailRenderer::WhenDisabled() {
    RibbonRenderer::WhenDisabled();
    Clear();
}

const Mesh* TrailRenderer::MeshToDraw() {
    // The object's present place comes first, so the ribbon reaches it even between two recorded
    // steps. The second value is the age as a share of the time: 2 of 5 seconds give 0.4.
    std::vector<Point> ribbon = {{transform()->Position(), 0}};
    for (const Step& step : m_way) ribbon.push_back({step.position, (Time::GameTime() - step.time) / time});
    return BuildRibbon(ribbon);
}
