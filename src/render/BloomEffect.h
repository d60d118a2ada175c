#pragma once
#include "engine/Core.h"

class Material;
class Shader;

// Lets what is bright shine over its edges.
class BloomEffect : public Component {
public:
    // Passes: the bright parts, both pictures together, blurred upwards and sideways.
    enum Pass { Bright, Combine, BlurUp, BlurAside };

    Ref<Shader> shader;
    float intensity = 0.05f;

    void WhenCreated() override;
    void AfterImage(RenderTarget* source, RenderTarget* target) override;

private:
    Ref<Material> m_material;
};
