/*
 * Measures marked-up text and draws it as quads cut from one picture sheet. Measuring works in
 * unscaled font pixels, while drawing multiplies the same advances by TextScale * PixelRatio.
 * MeasureToken stores each token's size in the token itself, and RenderSprite reads it back, so a
 * sprite token has to be measured before it is drawn. Both find a sprite through FindSprite, which
 * also tells whose atlas it came from and so which buffer receives the quad.
 */
#include "guikit/qvBitmappedFontRenderer.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/text/Utf8.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvFont.h"
#include "guikit/qvRenderData.h"

CLASS(qvBitmappedFontRenderer, qvFontRendererBase);

using enum qvMarkupTokenType;

qvBitmappedFontRenderer::qvBitmappedFontRenderer(qvFont* font) : m_font(font) { Font = font; }

// Kerning and CharacterSpacing come before each known glyph except at the very start. Advances 8
// and 7 with kerning -1 and spacing 2 give 8 + (-1 + 2) + 7 = 16. An unknown character adds no
// width, but the next glyph is still kerned against it.
int qvBitmappedFontRenderer::WidthOf(std::string_view text) const {
    int width = 0;
    char32_t previous = 0;
    for (size_t at = 0; at < text.size();) {
        // Utf8::Next moves the index on, so the start must be tested before the call.
        bool isFirst = at == 0;
        char32_t character = Utf8::Next(text, at);
        if (character == '\t') {
            width += TabSize;
        } else if (const qvFont::GlyphDefinition* glyph = m_font->GetGlyph(static_cast<int>(character))) {
            if (!isFirst)
                width += m_font->GetKerning(static_cast<int>(previous), static_cast<int>(character)) + CharacterSpacing;
            width += glyph->xadvance;
        }
        previous = character;
    }
    return width;
}

float qvBitmappedFontRenderer::LineAdvance() const { return static_cast<float>(m_font->LineHeight()); }

void qvBitmappedFontRenderer::MeasureToken(qvMarkupToken& token) const {
    token.Height = m_font->LineHeight();
    if (token.TokenType == Text || token.TokenType == Whitespace) token.Width = WidthOf(token.Value);
    if (!token.IsTag(StartTag, "sprite")) return;
    if (token.Attributes.empty()) throw std::invalid_argument("Missing sprite name in markup");
    // A sprite that is not found leaves the token at line height and its width untouched.
    if (const qvAtlasItemInfo* sprite = FindSprite(token)) {
        // With a scaled UI font a sprite of 12 by 9 takes 60 by 45, otherwise 12 by 9.
        float scale = m_font->IsSpriteScaledUIFont() ? 5 : 1;
        token.Width = Mathf::CeilToInt(sprite->sizeInPixels.x * scale);
        token.Height = Mathf::CeilToInt(sprite->sizeInPixels.y * scale);
    }
}

// Gives one entry for each character, not each byte, and 0 where the font has no glyph. Spacing
// goes to the entry before, so the last has none: advances 8 and 7, spacing 2 and scale 1.5 give
// 15 and 10.5 at a PixelRatio of 1. Kerning is left out.
std::vector<float> qvBitmappedFontRenderer::GetCharacterWidths(const std::string& text) {
    Font->RequestCharacters(text, TextScale);
    std::vector<float> widths;
    for (size_t at = 0; at < text.size();) {
        const qvFont::GlyphDefinition* glyph = m_font->GetGlyph(static_cast<int>(Utf8::Next(text, at)));
        if (glyph && !widths.empty()) widths.back() += TextScale * PixelRatio * CharacterSpacing;
        widths.push_back(glyph ? TextScale * PixelRatio * glyph->xadvance : 0);
    }
    return widths;
}

void qvBitmappedFontRenderer::RenderText(const qvMarkupToken& token, Color32 color, Vector3 pen,
                                         qvRenderData* destination) const {
    auto [top, bottom] = ColorsOf(color);
    float pixel = TextScale * PixelRatio;
    Vector2 sheetSize(m_font->Texture()->Width(), m_font->Texture()->Height());
    Rect sheet = m_font->atlas->Item(m_font->sprite)->region;
    int previous = 0;
    for (size_t at = 0; at < token.Value.size();) {
        int character = static_cast<int>(Utf8::Next(token.Value, at));
        int before = std::exchange(previous, character);
        const qvFont::GlyphDefinition* glyph = character != 0 ? m_font->GetGlyph(character) : nullptr;
        if (!glyph) continue;

        int kerning = m_font->GetKerning(before, character);
        float left = pen.x + pixel * (kerning + glyph->xoffset), upper = pen.y - pixel * glyph->yoffset;
        auto corners = CornersOf(left, upper, left + pixel * glyph->width, upper - pixel * glyph->height);
        // Glyph positions count down from the top of the sheet, while v grows upwards. In a region
        // from 0 to 1 on a sheet 256 high, a glyph at y 64 with height 32 runs from v 0.75 down to
        // 0.625, hence the negative height.
        Vector2 uv(sheet.x + glyph->x / sheetSize.x, sheet.YMax() - glyph->y / sheetSize.y);
        Vector2 uvSize(glyph->width / sheetSize.x, -glyph->height / sheetSize.y);
        auto uvs = CornersOf(uv.x, uv.y, uv.x + uvSize.x, uv.y + uvSize.y);

        // This must run before the glitch below replaces uvs, so that the edges get the true
        // glyph.
        RenderEdges(corners, uvs, pixel, destination);
        if (destination->Glitchy) {
            auto shift = [] {  // one draw after the other
                const float part = Random::Range(0.0f, 1.0f);
                return part * Random::Range(2.0f, 3.0f);
            };
            const float x = shift(), y = shift();
            float width = Random::Range(2.0f, 5.0f), height = Random::Range(2.0f, 5.0f);
            // The window starts 0 to 3 glyph sizes back and spans 2 to 5 of them, so the unchanged
            // quad shows a shrunken piece of the sheet around the glyph.
            Vector2 start = uv - Vector2(x, y) * uvSize;
            uvs = CornersOf(start.x, start.y, start.x + width * uvSize.x, start.y + height * uvSize.y);
        }
        destination->AddQuad(Moved(corners, {}), uvs, top, bottom);
        // Kerning moved this glyph and must move the pen as well, or the next glyph would lose it.
        // The accumulated offset is added unscaled.
        pen.x += pixel * (glyph->xadvance + kerning + CharacterSpacing) + PerCharacterAccumulatedOffset.x;
        pen.y += PerCharacterAccumulatedOffset.y;
    }
}

const qvAtlasItemInfo* qvBitmappedFontRenderer::FindSprite(const qvMarkupToken& token, bool* isFromFont) const {
    if (token.Attributes.empty()) return nullptr;
    std::string_view name = token.Attributes[0].Value.Value;
    const qvAtlasItemInfo* own = m_font->atlas->Item(name);
    // Without attributes the flag is never written, so callers give it a starting value.
    if (isFromFont) *isFromFont = own != nullptr;
    return own || !SpriteAtlas ? own : SpriteAtlas->Item(name);
}

void qvBitmappedFontRenderer::RenderSprite(const qvMarkupToken& token, Color32 color, Vector3 pen,
                                           qvRenderData* destination) const {
    bool isFromFont = false;
    const qvAtlasItemInfo* sprite = FindSprite(token, &isFromFont);
    // A sprite from SpriteAtlas belongs to another picture than the font's, so without a buffer of
    // its own it is not drawn.
    if (!sprite || (!isFromFont && !SpriteBuffer)) return;
    float pixel = TextScale * PixelRatio;
    // A scaled sprite 45 high is raised by 9 font pixels. Otherwise one 9 high in a line of 20 is
    // lowered by floor(11 / 2) = 5, and one taller than the line stays put.
    if (m_font->IsSpriteScaledUIFont())
        pen.y += pixel * token.Height * 0.2f;
    else  // small ones stand in the middle of the line
        pen.y -= pixel * std::floor(std::max(0.0f, LineAdvance() - static_cast<float>(token.Height)) / 2);
    Color32 tint = ApplyOpacity(ColorizeSymbols ? color : DefaultColor);
    const Rect& region = sprite->region;
    auto corners = CornersOf(pen.x, pen.y, pen.x + pixel * token.Width, pen.y - pixel * token.Height);
    (isFromFont ? destination : SpriteBuffer.Get())
        ->AddQuad(Moved(corners, {}), CornersOf(region.x, region.YMax(), region.XMax(), region.y), tint, tint);
}
