/*
 * Prepares the drawing of controls that show text over a background. RenderMultiple refills two
 * buffers only after an invalidation: m_renderData, with the atlas material, for background and
 * sprites, and m_textRenderData for the letters. Derived classes fill them in RenderContent,
 * through renderers from ObtainRenderer. Changes of font or scale go to qvFontManager too, so that
 * the characters are asked for again.
 */
#include "guikit/qvFieldBase.h"

#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvFontManager.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPivotExtensions.h"
#include "guikit/qvRenderData.h"

CLASS(qvFieldBase, qvInteractiveBase, font, shadow, shadowColor, shadowOffset);

void qvFieldBase::WhenEnabled() {
    qvInteractiveBase::WhenEnabled();
    if ((!font || !font->IsValid()) && GetManager()) SetFont(GetManager()->DefaultFont());
}

void qvFieldBase::SetFont(qvFontBase* value) {
    if (font == value) return;
    font = value;
    qvFontManager::Invalidate(font);
    Invalidate();
}

void qvFieldBase::ChangeTextScale(float& field, float value) {
    value = std::max(0.1f, value);
    if (Mathf::Approximately(field, value)) return;
    field = value;
    qvFontManager::Invalidate(Font());
    Invalidate();
}

Ref<qvFontRendererBase> qvFieldBase::ObtainRenderer(Vector2 place, Vector2 maxSize, float scale, Color32 color) {
    Ref<qvFontRendererBase> renderer = Font()->ObtainRenderer();
    renderer->PixelRatio = PixelsToUnits();
    // Places count downwards, the control's space upwards: place (10, 20) lies 10 right of the
    // corner and 20 below it.
    renderer->VectorOffset = (TransformToUpperLeft(pivot, size) + Vector3(place.x, -place.y)) * PixelsToUnits();
    renderer->MaxSize = maxSize;
    renderer->TextScale = scale;
    renderer->DefaultColor = color;
    renderer->ProcessMarkup = true;
    renderer->Opacity = CalculateOpacity();
    renderer->Shadow = shadow;
    renderer->ShadowColor = shadowColor;
    renderer->ShadowOffset = shadowOffset;
    renderer->SpriteAtlas = Atlas();
    renderer->SpriteBuffer = m_renderData;
    return renderer;
}

std::vector<Ref<qvRenderData>> qvFieldBase::RenderMultiple() {
    if (!Atlas() || !Font() || !isVisible) return {};
    if (!m_renderData) {
        m_renderData = New<qvRenderData>();
        m_textRenderData = New<qvRenderData>();
        m_isControlInvalidated = true;
    }
    // The flag is cleared before drawing, so an invalidation that happens meanwhile is kept for
    // the next call.
    if (std::exchange(m_isControlInvalidated, false)) {
        m_renderData->Clear();
        m_textRenderData->Clear();
        m_renderData->Material = Atlas()->Material();
        renderBackground();
        if (Font()->IsValid()) RenderContent();
    }
    // Set whenever the buffers are handed out, so a control that merely moves needs no new
    // vertices.
    m_renderData->Transform = m_textRenderData->Transform = transform()->LocalToWorld();
    return {m_renderData, m_textRenderData};
}
