#pragma once
#include "engine/gfx/Renderer.h"

class Sprite;

// Shows a sprite where its object is. Without materials it uses a plain one.
class SpriteRenderer : public Renderer {
public:
    Ref<Sprite> sprite;
    Color color = Color::White();
    bool flipX = false;
    bool flipY = false;

    void WhenCreated() override;

protected:
    const Mesh* MeshToDraw() override;
    Texture* TextureToDraw(int subMesh) const override;

private:
    Ref<Mesh> m_mesh;
};
