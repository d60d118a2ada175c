/*
 * Fills the base class's glyph table on demand from a font that draws characters into its texture.
 * Request picks out the printable characters that have no glyph yet, asks the font for them and
 * copies their corners and uvs. A rebuilt texture moves the glyphs, so everything asked for so far
 * is requested and copied again before listeners hear of it.
 */
#include "text/spkDrawnFont.h"

#include "engine/fonts/Font.h"
#include "engine/text/Utf8.h"

CLASS(spkDrawnFont, spkFontData, font, size);

void spkDrawnFont::WhenLoaded() {
    if (!font) return;
    if (lineHeight == 0) lineHeight = static_cast<float>(size + 2) * texelSize.y;
    font->OnTextureRebuilt.Add<&spkDrawnFont::HandleTextureRebuilt>(this);
    // With an empty glyph under 0, GetChar answers missing characters with something that takes no
    // width.
    SetChar(0, {});
    SetChar('\n', {});
    Request(U" ");
}

void spkDrawnFont::Request(std::u32string_view text) {
    std::u32string added;
    std::string request;
    for (char32_t character : text) {
        if (character < ' ' || FindChar(character) || added.find(character) != std::u32string::npos) continue;
        added += character;
        Utf8::Append(request, character);
    }
    if (added.empty() || !font) return;
    // Must come before the request: should the texture be rebuilt during it, HandleTextureRebuilt
    // reads m_known.
    m_known += added;
    font->RequestCharacters(request, size);
    TakeCharacters(added);
    SetTexture(font->GetTexture());
}

void spkDrawnFont::TakeCharacters(std::u32string_view text) {
    // The pen's line is the lower edge of Chinese characters, not their baseline.
    float below = std::round(static_cast<float>(size) / 6);
    for (char32_t character : text) {
        const Glyph* glyph = font->FindGlyph(character, size);
        if (!glyph) continue;
        SetChar(character, {.p0 = Vector2(glyph->minX, glyph->maxY + below) * texelSize,
                            .p1 = Vector2(glyph->maxX, glyph->minY + below) * texelSize,
                            .uv0 = Vector2(glyph->uv.x, glyph->uv.YMax()),
                            .uv1 = Vector2(glyph->uv.XMax(), glyph->uv.y),
                            .advance = glyph->advance * texelSize.x});
    }
}

void spkDrawnFont::HandleTextureRebuilt() {
    if (m_isTakingAll) return;  // it can't hold them
    m_isTakingAll = true;
    std::string request;
    for (char32_t character : m_known) Utf8::Append(request, character);
    font->RequestCharacters(request, size);
    m_isTakingAll = false;
    TakeCharacters(m_known);
    SetTexture(font->GetTexture());
    OnCharactersMoved();
}
