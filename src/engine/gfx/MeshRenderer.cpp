#include "engine/gfx/MeshRenderer.h"

#include "engine/gfx/Mesh.h"

CLASS(MeshRenderer, Renderer, mesh);

const Mesh* MeshRenderer::MeshToDraw() { return mesh; }
