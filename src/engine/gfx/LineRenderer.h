#pragma once
#include "engine/gfx/RibbonRenderer.h"

// A band along given points of the world.
class LineRenderer : public RibbonRenderer {
public:
    std::vector<Vector3> points;

protected:
    const Mesh* MeshToDraw() override;
    bool IsMeshInWorld() const override { return true; }
};
