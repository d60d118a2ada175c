#pragma once
#include "engine/Core.h"

class Material;
class RenderTarget;
class Shader;

// Passes a camera's picture through a material, and can keep one.
class GenericFullscreenEffect : public Component {
public:
    Ref<Shader> shader;     // for a material of its own
    bool dualPass = false;  // the shader's first two passes, one after the other
    Ref<Material> materialInstance;

    bool CacheCurrentFrameToBuffer = false;  // keeps the next picture

    Material* ActiveMaterial() const { return m_material; }
    void SetMaterial(Material* material);
    // Null when none was kept.
    RenderTarget* GetCachedFrame() const { return m_cachedFrame; }
    void ClearCachedFrame();

    void WhenCreated() override;
    void AfterImage(RenderTarget* source, RenderTarget* target) override;
    void WhenDestroyed() override { ClearCachedFrame(); }

private:
    Ref<Material> m_material;
    Ref<RenderTarget> m_cachedFrame;
};
