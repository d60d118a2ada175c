#pragma once
#include <deque>

#include "engine/gfx/RibbonRenderer.h"

// A band along the way that its object came, from the object to the place where it was a while ago.
class TrailRenderer : public RibbonRenderer {
public:
    float time = 5;  // how long the way is remembered, in seconds
    float minVertexDistance = 0.1f;

    // Forgets the way, as after a jump.
    void Clear() { m_way.clear(); }

    void EachFrameLate() override;
    void WhenDisabled() override;

protected:
    const Mesh* MeshToDraw() override;
    bool IsMeshInWorld() const override { return true; }

private:
    struct Step {
        Vector3 position;
        float time;
    };
    std::deque<Step> m_way;  // the newest first
};
