#pragma once
#include "engine/gfx/RenderTarget.h"
#include "engine/math/Rect.h"

class Material;
struct PixelArea;

// Drawing without objects.
namespace Graphics {
// Stretches the source over the target, through one pass of a material when there is one. The material reads it as
// "_MainTex". Drawing a target onto itself leaves "_MainTex" black: the pass joins the target by its blend mode.
void Copy(Texture* source, RenderTarget* target, Material* material = nullptr, int pass = 0);
// The same for parts of the two.
void CopyPart(Texture* source, const PixelArea& from, RenderTarget* target, const PixelArea& to,
              Material* material = nullptr, int pass = 0);
// Stretches the source over a part of the target, but draws only some of it: 0 to 1, from the part's lower left corner
// to its upper right one.
void CopyWithin(Texture* source, RenderTarget* target, const PixelArea& part, Vector2 min, Vector2 max,
                Material* material, int pass = 0);
void Fill(RenderTarget* target, const Color& color);

// Draws over everything else of this frame: a rectangle of the screen in pixels from its upper left corner.
void DrawOnScreen(Texture* texture, const Rect& rect, const Color& tint = Color::White());

// The engine's: all enabled cameras and what was drawn on the screen.
void DrawFrame();
}  // namespace Graphics
