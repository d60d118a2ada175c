/*
 * Writes four corner coordinates into both UV sets of the renderer's mesh when the component is
 * enabled, so a MeshRenderer with a mesh must sit on the same object.
 */
#include "world/QuadUVSetter.h"

#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"

CLASS(QuadUVSetter, Component, uv0, uv1, uv2, uv3);

void QuadUVSetter::WhenEnabled() {
    Mesh* mesh = GetComponent<MeshRenderer>()->mesh;
    std::array<Vector2, 4> uvs = {uv0, uv1, uv2, uv3};
    mesh->SetUVs(uvs);
    mesh->SetUV2s(uvs);
}
