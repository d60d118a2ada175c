/*
 * Names the quad's transform and the two mask textures of MinimapRenderer to the CLASS macro.
 */
#include "render/MinimapRenderer.h"

#include "engine/gfx/Texture.h"

CLASS(MinimapRenderer, Component, QuadTransform, MapMaskFullscreen, MapMaskSmallscreen);
