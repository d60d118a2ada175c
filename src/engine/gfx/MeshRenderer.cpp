#include "engine/gfx/MeshRenderer.h"

#include "engine/gfx/Mesh.h"

CLASS(MeshRenderer, Renderer, mesh);

// A mesh lives as long as it is referred to, so it needn't be asked whether it does.
const Mesh* MeshRenderer::MeshToDraw() { return mesh.operator->(); }
