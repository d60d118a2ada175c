#pragma once
#include "engine/Core.h"

class Camera;
class Material;
class Shader;

// Draws a GUI camera's picture in the pixels of the game.
class Pixelator_Simple : public Component {
public:
    Ref<Shader> renderShader;
    Ref<Shader> upsideDownShader;
    Ref<Camera> slaveCamera;

    void Initialize();
    Material* RenderMaterial() const { return m_renderMaterial; }
    void SetRenderMaterial(Material* material) { m_renderMaterial = material; }

private:
    Ref<Material> m_renderMaterial;
};
