/*
 * Draws one texture as a single quad through qvSprite::renderQuad. The setters store values and
 * invalidate, and OnRebuildRenderData later makes whatever material is missing and fills the
 * render data. Drawing uses a copy of the material that belongs to the control, unless
 * OverrideMaterial is set.
 */
#include "guikit/qvTextureSprite.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "engine/scene/Members.h"
#include "guikit/qvPivotExtensions.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvSprite.h"
#include "guikit/qvVectorExtensions.h"

CLASS(qvTextureSprite, qvControl, texture, material, flip, fillDirection, fillAmount, invertFill, cropRect, cropImage,
      OverrideMaterial);
EVENTS(qvTextureSprite, TextureChanged);

void qvTextureSprite::WhenCreated() {
    // Comes before the base call, so that the base already finds the size filled in.
    TakeSizeOfTexture();
    qvControl::WhenCreated();
}

void qvTextureSprite::TakeSizeOfTexture() {
    // Only a size of exactly zero in both directions is replaced, so later textures don't resize
    // the control.
    if (texture && size == Vector2()) size = Vector2(texture->Width(), texture->Height());
}

void qvTextureSprite::SetTexture(::Texture* value) {
    if (texture == value) return;
    texture = value;
    TakeSizeOfTexture();
    Invalidate();
    // Raised last, so handlers already see the new texture and size. Setting the same texture
    // again raises nothing.
    OnTextureChanged(value);
}

void qvTextureSprite::OnTextureChanged(::Texture* value) {
    SignalHierarchy("OnTextureChanged", {this, value});
    TextureChanged(this, value);
}

void qvTextureSprite::SetMaterial(::Material* value) {
    if (material == value) return;
    // ensureMaterial keeps an existing copy, so without this the control would go on drawing with
    // the old material. A null value leads to the default material at the next rebuild.
    renderMaterial = nullptr;
    material = value;
    Invalidate();
}

void qvTextureSprite::SetCropRect(const Rect& value) {
    // Each number by itself: what reaches beyond the edge isn't drawn.
    Vector2 pixels = texture ? Vector2(texture->Width(), texture->Height()) : Vector2();
    Rect crop(Clamp(value.Min(), {}, pixels), Clamp(value.Size(), {}, pixels));
    Change(cropRect, crop);
}

void qvTextureSprite::ensureMaterial() {
    if (!material) {
        Shader* shader = Shader::Find("Lantern Work/Default UI Shader");
        // Without the shader, material stays null, and with no copy at hand OnRebuildRenderData
        // ends without drawing.
        if (!shader) {
            Log::Error("Failed to find default shader");
            return;
        }
        material = New<::Material>(shader);
        material->SetName("Default Texture Shader");
    }
    if (renderMaterial) return;
    // The texture is set on this copy, so other users of the same material keep theirs.
    renderMaterial = material->Copy();
    renderMaterial->SetName(material->Name() + " (copy)");
}

Rect qvTextureSprite::ShownRegion() const {
    if (!cropImage) return {0, 0, 1, 1};
    // Needs a texture; OnRebuildRenderData returns early without one.
    Vector2 pixels(texture->Width(), texture->Height()), texel(1 / pixels.x, 1 / pixels.y);
    // For a texture of 100 by 50, a crop at (80, 10) sized 40 by 50 reaches to (120, 60). Cut to
    // (100, 50), it gives 0.8 to 1 across and 0.2 to 1 upward.
    return Rect::FromMinMax(Vector2::Min(cropRect.Min(), pixels) * texel, Vector2::Min(cropRect.Max(), pixels) * texel);
}

void qvTextureSprite::OnRebuildRenderData() {
    if (!texture) return;
    ensureMaterial();
    if (!renderMaterial) return;
    renderMaterial->SetMainTexture(texture);
    // An override is used as it is: the texture was set on renderMaterial only.
    m_renderData->Material = OverrideMaterial ? OverrideMaterial : renderMaterial;
    float pixel = PixelsToUnits();
    // Rounded while still in pixels, before scaling, so the corner falls on a whole pixel.
    Vector3 corner = RoundToInt(TransformToUpperLeft(pivot, size)) * pixel;
    Vector3 right(size.x * pixel, 0), down(0, -size.y * pixel);
    qvSprite::renderQuad(m_renderData, {corner, corner + right, corner + right + down, corner + down}, ShownRegion(),
                         {.color = ApplyOpacity(color),
                          .flip = flip,
                          .fillDirection = fillDirection,
                          .fillAmount = fillAmount,
                          .invertFill = invertFill});
}
