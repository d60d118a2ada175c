/*
 * Lays a glow over a camera's picture: the bright parts are copied out small, blurred in two
 * directions and combined with the source.
 */
#include "view/BloomEffect.h"

#include "engine/gfx/Graphics.h"
#include "engine/gfx/Material.h"

CLASS(BloomEffect, Component, shader, intensity);

void BloomEffect::WhenCreated() { m_material = New<Material>(shader.Get()); }

Ref<RenderTarget> BloomEffect::Glow(RenderTarget* source, IntVector2 screenSize, Material* material) {
    // A quarter each way: a screen of 1920 by 1080 glows in 480 by 270.
    Ref<RenderTarget> glow = RenderTarget::Take(screenSize.x / 4, screenSize.y / 4);
    Ref<RenderTarget> other = RenderTarget::Take(glow->Width(), glow->Height());
    glow->filter = other->filter = TextureFilter::Linear;
    Graphics::Copy(source, glow, material, Bright);
    Graphics::Copy(glow, other, material, GlowUp);
    Graphics::Copy(other, glow, material, GlowAside);
    RenderTarget::GiveBack(other);
    return glow;
}

void BloomEffect::AfterImage(RenderTarget* source, RenderTarget* target) {
    static const ShaderProperty kIntensity = "_Intensity", kGlow = "_GlowTex";
    Ref<RenderTarget> glow = Glow(source, {source->Width(), source->Height()}, m_material);
    m_material->SetFloat(kIntensity, intensity);
    m_material->SetTexture(kGlow, glow);
    Graphics::Copy(source, target, m_material, Combine);
    // The material outlives this frame, so it must not hold on to a target that goes back to the
    // pool.
    m_material->SetTexture(kGlow, nullptr);
    RenderTarget::GiveBack(glow);
}
