/*
 * Measures markup tokens and turns them into quads, with letters taken from a dynamic font at the
 * size of the text. Measuring and drawing share WidthOf and FindSprite, so the room kept for a
 * token matches what is drawn in it. Positions are worked out in whole pixels and multiplied by
 * PixelRatio at the end. Letters go to the given destination, sprites to SpriteBuffer.
 */
#include "guikit/qvDynamicFontRenderer.h"

#include "engine/math/Mathf.h"
#include "engine/text/Utf8.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvDynamicFont.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvSprite.h"

CLASS(qvDynamicFontRenderer, qvFontRendererBase);

using enum qvMarkupTokenType;

qvDynamicFontRenderer::qvDynamicFontRenderer(qvDynamicFont* font) : m_font(font) { Font = font; }

float qvDynamicFontRenderer::LineAdvance() const { return TextScale * static_cast<float>(m_font->Baseline()); }

int qvDynamicFontRenderer::WidthOf(char32_t character) const {
    // A tab takes TabSize as it stands, not multiplied by TextScale.
    return character == '\t' ? TabSize : m_font->AdvanceOf(character, m_font->SizeAt(TextScale), FontStyle::Normal);
}

void qvDynamicFontRenderer::MeasureToken(qvMarkupToken& token) const {
    // Holds for all tokens but sprites, whose height is set again below.
    token.Height = m_font->LineHeight();
    if (token.TokenType == Text || token.TokenType == Whitespace) {
        float width = 0;
        for (size_t at = 0; at < token.Value.size();) {
            // Spacing goes between letters only: three letters get two spacings.
            if (at > 0) width += TextScale * static_cast<float>(CharacterSpacing);
            width += static_cast<float>(WidthOf(Utf8::Next(token.Value, at)));
        }
        // Rounded once for the whole token, so fractions of the spacing add up first: 20.5 becomes
        // 21.
        token.Width = Mathf::CeilToInt(width);
    }
    // Sprites are as high as the letters.
    if (!token.IsTag(StartTag, "sprite") || !SpriteAtlas) return;
    const qvAtlasItemInfo* sprite = FindSprite(token);
    const float height = TextScale * static_cast<float>(m_font->Baseline());
    token.Height = Mathf::CeilToInt(height);
    // Keeps the sprite's proportions: 32 by 16 pixels at a height of 18 becomes 36 wide. A sprite
    // that the atlas lacks takes no room.
    token.Width = sprite ? Mathf::CeilToInt(height * sprite->sizeInPixels.x / sprite->sizeInPixels.y) : 0;
}

std::vector<float> qvDynamicFontRenderer::GetCharacterWidths(const std::string& text) {
    // Comes first because WidthOf gives 0 for a glyph that isn't there yet.
    Font->RequestCharacters(text, TextScale);
    std::vector<float> widths;
    for (size_t at = 0; at < text.size();)
        widths.push_back(static_cast<float>(WidthOf(Utf8::Next(text, at))) * PixelRatio);
    // One width for each character, not for each byte, and without the spacing.
    return widths;
}

void qvDynamicFontRenderer::RenderText(const qvMarkupToken& token, Color32 color, Vector3 pen,
                                       qvRenderData* destination) const {
    auto [top, bottom] = ColorsOf(color);
    const int size = m_font->SizeAt(TextScale);
    // Letters stand on whole pixels.
    float x = std::ceil(pen.x / PixelRatio);
    // Goes down from the pen to the baseline, from which the glyph's edges are measured. At a
    // PixelRatio of 0.5, a pen at 100 is pixel 200; with a baseline of 19 the letters stand at
    // 181.
    const float y = std::ceil(pen.y / PixelRatio) - static_cast<float>(m_font->BaselineAt(size));
    for (size_t at = 0; at < token.Value.size();) {
        const char32_t character = Utf8::Next(token.Value, at);
        const Glyph* glyph = m_font->baseFont->FindGlyph(character, size);
        if (!glyph) continue;
        auto corners = CornersOf(x + glyph->minX, y + glyph->maxY, x + glyph->maxX, y + glyph->minY);
        // Only now back from pixels, so that the rounding above was done on real pixels.
        for (Vector2& corner : corners) corner *= PixelRatio;
        const Rect& uv = glyph->uv;
        // Left, top, right, bottom, in the same order as the corners, so each corner gets its own
        // point of the texture.
        const auto uvs = CornersOf(uv.x, uv.YMax(), uv.XMax(), uv.y);
        // Added before the letter's own quad, which therefore comes later in the destination.
        RenderEdges(corners, uvs, PixelRatio, destination);
        destination->AddQuad(Moved(corners, {}), uvs, top, bottom);
        x += static_cast<float>(WidthOf(character)) + TextScale * static_cast<float>(CharacterSpacing);
    }
}

const qvAtlasItemInfo* qvDynamicFontRenderer::FindSprite(const qvMarkupToken& token) const {
    // The name is the value of the tag's one attribute; with none or several, no sprite is found.
    return SpriteAtlas && token.Attributes.size() == 1 ? SpriteAtlas->Item(token.Attributes[0].Value.Value) : nullptr;
}

void qvDynamicFontRenderer::RenderSprite(const qvMarkupToken& token, Color32 color, Vector3 pen, qvRenderData*) const {
    const qvAtlasItemInfo* sprite = FindSprite(token);
    if (!sprite || !SpriteBuffer) return;
    // The size is the one that MeasureToken stored in the token. The pen is divided by PixelRatio
    // because the offset is given in pixels, with the ratio passed beside it.
    qvSprite::renderSprite(SpriteBuffer, {.atlas = SpriteAtlas,
                                          .spriteInfo = sprite,
                                          .color = ApplyOpacity(color),
                                          .pixelsToUnits = PixelRatio,
                                          .size = Vector2(token.Width, token.Height),
                                          .offset = pen / PixelRatio});
}
