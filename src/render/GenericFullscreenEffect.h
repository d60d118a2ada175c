#pragma once
#include "engine/Core.h"

class Material;
class RenderTarget;
class Shader;

// Passes a camera's picture through a material, and can keep one.
class GenericFullscreenEffect : public Component {
public:
    Ref<Shader> shader;  // for a material of its own
    bool dualPass = false;
    Ref<Material> materialInstance;

    bool CacheCurrentFrameToBuffer = false;  // keeps the next picture

    Material* ActiveMaterial() const;
    void SetMaterial(Material* material);
    RenderTarget* GetCachedFrame() const;
    void ClearCachedFrame();
};
