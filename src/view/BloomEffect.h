#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"

class Material;
class RenderTarget;
class Shader;

// Lets what is bright shine over its edges.
class BloomEffect : public Component {
public:
    // Passes: the bright parts, both pictures together, blurred upwards and sideways by a size, and as the glow is.
    enum Pass { Bright, Combine, BlurUp, BlurAside, GlowUp, GlowAside };

    Ref<Shader> shader;
    float intensity = 0.05f;

    void WhenCreated() override;
    // The glow alone, for a screen of this size; the material tells which part of the source is shown there. It goes
    // back to the pool.
    static Ref<RenderTarget> Glow(RenderTarget* source, IntVector2 screenSize, Material* material);
    void AfterImage(RenderTarget* source, RenderTarget* target) override;

private:
    Ref<Material> m_material;
};
