// What the boxes of a formatted text draw.
#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "engine/text/Utf8.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvDynamicFont.h"
#include "guikit/qvMarkupBox.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvSlicedSprite.h"

CLASS(qvMarkupBoxText, qvMarkupBox);
CLASS(qvMarkupBoxSprite, qvMarkupBox);
CLASS(qvMarkupBoxTexture, qvMarkupBox);

// Made at the first call and reused after it. Clearing keeps quads from piling up when a box is
// drawn again; the box's Ref stays the owner.
static qvRenderData* Emptied(Ref<qvRenderData>& data) {
    if (!data) data = New<qvRenderData>();
    data->Clear();
    return data;
}

static void AddPicture(qvRenderData* data, const Rect& place, const Rect& uv, Color32 color) {
    // With y upward YMax is the upper edge. Corners and uv both run clockwise from the upper left
    // and must keep the same order.
    const float top = place.YMax(), right = place.XMax();
    data->AddQuad(
        {Vector3(place.x, top), Vector3(right, top), Vector3(right, place.y), Vector3(place.x, place.y)},
        {Vector2(uv.x, uv.YMax()), Vector2(uv.XMax(), uv.YMax()), Vector2(uv.XMax(), uv.y), Vector2(uv.x, uv.y)}, color,
        color);
}

// --- Words ---

void qvMarkupBoxText::SetText(const std::string& text, bool isWhitespace) {
    m_isWhitespace = isWhitespace;
    // A run of blanks shrinks to one space, so four of them take the width of one.
    m_text = isWhitespace && !Style.PreserveWhitespace ? " " : text;
    // Without a font nothing can be measured, and the box keeps the size it has.
    if (!Style.Font) return;
    // The height is that of the line, not of the letters measured.
    Size = {Style.Font->MeasureText(m_text, Style.FontSize, Style.FontStyle).x, static_cast<float>(Style.LineHeight())};
    Baseline = Style.Font->BaselineAt(Style.FontSize);
}

qvRenderData* qvMarkupBoxText::OnRebuildRenderData() {
    const qvDynamicFont* font = Style.Font;
    // Blanks take up room but draw nothing.
    if (!font || m_isWhitespace) return nullptr;
    qvRenderData* data = Emptied(m_renderData);
    data->Material = font->Material();
    // The whole word is requested, in the same size and style, before the first glyph is looked
    // up.
    font->baseFont->RequestCharacters(m_text, Style.FontSize, Style.FontStyle);
    float pen = 0;
    // The origin is the upper left corner with y upward, so a baseline 15 pixels down lies at -15.
    const float baseline = -static_cast<float>(Baseline);
    for (size_t at = 0; at < m_text.size();) {
        const char32_t character = Utf8::Next(m_text, at);
        const Glyph* glyph = font->baseFont->FindGlyph(character, Style.FontSize, Style.FontStyle);
        // A character without a glyph leaves no gap, since the pen doesn't move.
        if (!glyph) continue;
        AddPicture(data, {pen + glyph->minX, baseline + glyph->minY, glyph->Width(), glyph->Height()}, glyph->uv,
                   Style.Color);
        pen += static_cast<float>(font->AdvanceOf(character, Style.FontSize, Style.FontStyle));
    }
    return data;
}

// --- Pictures ---

void qvMarkupBoxSprite::SetImage(qvAtlas* atlas, const std::string& source) {
    // Checks nothing and leaves Size alone, which suits a background that is as large as its text.
    m_atlas = atlas;
    m_source = source;
}

void qvMarkupBoxSprite::LoadImage(qvAtlas* atlas, const std::string& source) {
    const qvAtlasItemInfo* sprite = atlas ? atlas->Item(source) : nullptr;
    // Callers who can do without the picture look the name up first, as the img tag does.
    if (!sprite) throw std::invalid_argument("Sprite does not exist in atlas: " + source);
    SetImage(atlas, source);
    Size = sprite->sizeInPixels;
    // The lower edge is the baseline, so a picture stands on the line as letters do.
    Baseline = Height();
}

qvRenderData* qvMarkupBoxSprite::OnRebuildRenderData() {
    qvRenderData* data = Emptied(m_renderData);
    // Looked up again at each rebuild, as SetImage takes any name. One that isn't found gives data
    // without quads.
    const qvAtlasItemInfo* sprite = m_atlas ? m_atlas->Item(m_source) : nullptr;
    if (!sprite) return data;
    data->Material = m_atlas->Material();
    qvSlicedSprite::renderSprite(
        data, {.atlas = m_atlas, .spriteInfo = sprite, .color = Style.Color, .pixelsToUnits = 1, .size = Size});
    return data;
}

void qvMarkupBoxTexture::LoadTexture(Texture* texture) {
    if (!texture) throw std::invalid_argument("No texture");
    m_texture = texture;
    Size = Vector2(texture->Width(), texture->Height());
    Baseline = Height();
}

qvRenderData* qvMarkupBoxTexture::OnRebuildRenderData() {
    // Made at the first drawing and kept, with the texture that is set by then.
    if (!m_material) {
        m_material = New<Material>(Shader::Find("Lantern Work/Default UI Shader"));
        m_material->SetMainTexture(m_texture);
    }
    qvRenderData* data = Emptied(m_renderData);
    data->Material = m_material;
    // The picture hangs down from the origin: one of 32 by 16 covers y from -16 to 0, with the
    // whole texture on it.
    AddPicture(data, {0, -Size.y, Size.x, Size.y}, {0, 0, 1, 1}, Style.Color);
    return data;
}
