#pragma once
#include "engine/Core.h"

class Camera;
class Material;
class RenderTarget;
class Shader;

// Draws a GUI camera's picture in the pixels of the game. Texts in scripts that need finer ones stay as they are.
class Pixelator_Simple : public Component {
public:
    Ref<Shader> renderShader;
    Ref<Shader> upsideDownShader;
    Ref<Camera> slaveCamera;

    void Initialize();
    Material* RenderMaterial() const { return m_renderMaterial; }
    void SetRenderMaterial(Material* material);

    void WhenStarted() override;
    void AfterImage(RenderTarget* source, RenderTarget* target) override;

private:
    void RebuildRenderTarget(const RenderTarget* source);
    void RenderSlaveCamera(RenderTarget* into);

    Ref<Camera> m_camera;  // of its own object
    Ref<RenderTarget> m_renderTarget;
    Ref<Material> m_renderMaterial;
    Ref<Material> m_upsideDownMaterial;
    int m_cachedCullingMask = 0;
    bool m_initialized = false;
};
