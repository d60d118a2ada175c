#pragma once
#include "engine/gfx/Renderer.h"

// Draws a mesh where its object is.
class MeshRenderer : public Renderer {
public:
    Ref<Mesh> mesh;

protected:
    const Mesh* MeshToDraw() override;
};
