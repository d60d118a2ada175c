/*
 * Turns a sprite into a colored rectangle, written anew into one reused mesh whenever the mesh is
 * asked for. Without a sprite there is neither mesh nor texture.
 */
#include "engine/gfx/SpriteRenderer.h"

#include "engine/gfx/Mesh.h"
#include "engine/gfx/Sprite.h"

CLASS(SpriteRenderer, Renderer, sprite, color, flipX, flipY);

void SpriteRenderer::WhenCreated() {
    static const Ref<Material> s_plain = New<Material>(Shader::Find("Engine/Sprite"));
    if (sharedMaterials.empty()) sharedMaterials = {s_plain};
}

const Mesh* SpriteRenderer::MeshToDraw() {
    if (!sprite) return nullptr;
    if (!m_mesh) m_mesh = New<Mesh>();
    Rect rect = sprite->LocalRect(), uv = sprite->UVRect();
    // Mirrors about the object, not the rectangle's middle: x -0.25 and width 1 become 0.25 and
    // -1, so it reaches from 0.25 to -0.75.
    if (flipX) rect = {-rect.x, rect.y, -rect.width, rect.height};
    if (flipY) rect = {rect.x, -rect.y, rect.width, -rect.height};
    m_mesh->SetRectangle(rect, uv, color);
    return m_mesh;
}

Texture* SpriteRenderer::TextureToDraw(int) const { return sprite ? sprite->texture.Get() : nullptr; }
