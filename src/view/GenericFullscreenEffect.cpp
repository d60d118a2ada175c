/*
 * Draws a camera's picture through a material in one pass or two, and on request keeps a copy that
 * went through it as well.
 */
#include "view/GenericFullscreenEffect.h"

#include "engine/gfx/Graphics.h"
#include "engine/gfx/Material.h"

CLASS(GenericFullscreenEffect, Component, shader, dualPass, materialInstance);

void GenericFullscreenEffect::WhenCreated() {
    // A given material is used itself, not a copy, so changes to it show here.
    m_material = materialInstance ? materialInstance : New<Material>(shader.Get());
}

void GenericFullscreenEffect::SetMaterial(Material* material) { m_material = material; }

void GenericFullscreenEffect::ClearCachedFrame() { RenderTarget::GiveBack(m_cachedFrame); }

void GenericFullscreenEffect::AfterImage(RenderTarget* source, RenderTarget* target) {
    if (dualPass) {
        Ref<RenderTarget> between = RenderTarget::Take(source->Width(), source->Height());
        Graphics::Copy(source, between, m_material, 0);
        Graphics::Copy(between, target, m_material, 1);
        RenderTarget::GiveBack(between);
    } else {
        Graphics::Copy(source, target, m_material);
    }
    if (!CacheCurrentFrameToBuffer) return;
    // The picture kept before goes back first, or its target would be lost to the pool.
    ClearCachedFrame();
    m_cachedFrame = RenderTarget::Take(source->Width(), source->Height(), 0, source->Format());
    Graphics::Copy(source, m_cachedFrame, m_material);
    // One request keeps one picture.
    CacheCurrentFrameToBuffer = false;
}
