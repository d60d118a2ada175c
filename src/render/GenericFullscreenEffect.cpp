/*
 * Names GenericFullscreenEffect as a Component and defines its four methods, each a single call to
 * NotBuiltYet().
 */
#include "render/GenericFullscreenEffect.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/RenderTarget.h"

// CacheCurrentFrameToBuffer is not in this list, so a new object starts with the false of its
// initialiser.
CLASS(GenericFullscreenEffect, Component, shader, dualPass, materialInstance);

Material* GenericFullscreenEffect::ActiveMaterial() const { return NotBuiltYet(); }
void GenericFullscreenEffect::SetMaterial(Material* material) { NotBuiltYet(); }
RenderTarget* GenericFullscreenEffect::GetCachedFrame() const { return NotBuiltYet(); }
void GenericFullscreenEffect::ClearCachedFrame() { NotBuiltYet(); }
