/*
 * Adds a glow to the finished picture: bright parts are copied to a small target, blurred there
 * and combined with the source. Both small targets are borrowed and given back within the call.
 */
#include "render/BloomEffect.h"

#include "engine/gfx/Graphics.h"
#include "engine/gfx/Material.h"

CLASS(BloomEffect, Component, shader, intensity);

void BloomEffect::WhenCreated() { m_material = New<Material>(shader.Get()); }

void BloomEffect::AfterImage(RenderTarget* source, RenderTarget* target) {
    static const ShaderProperty kBlurSize = "_BlurSize", kIntensity = "_Intensity", kGlow = "_GlowTex";
    // A quarter of each side: 1920 by 1080 becomes 480 by 270, a sixteenth of the pixels to blur.
    Ref<RenderTarget> glow = RenderTarget::Take(source->Width() / 4, source->Height() / 4);
    Ref<RenderTarget> other = RenderTarget::Take(glow->Width(), glow->Height());
    glow->filter = other->filter = TextureFilter::Linear;
    Graphics::Copy(source, glow, m_material, Bright);
    // Each round ends in glow, so the next one, with size 2 after 1, blurs further what is already
    // blurred.
    for (int i = 0; i < 2; ++i) {
        m_material->SetFloat(kBlurSize, 1 + static_cast<float>(i));
        Graphics::Copy(glow, other, m_material, BlurUp);
        Graphics::Copy(other, glow, m_material, BlurAside);
    }
    m_material->SetFloat(kIntensity, intensity);
    m_material->SetTexture(kGlow, glow);
    Graphics::Copy(source, target, m_material, Combine);
    m_material->SetTexture(kGlow, nullptr);
    RenderTarget::GiveBack(glow);
    RenderTarget::GiveBack(other);
}
