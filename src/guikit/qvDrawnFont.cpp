/*
 * Feeds a bitmap font from one that draws letters on demand. RequestCharacters adds new letters to
 * m_known and has the font draw them, then TakeCharacters rebuilds the glyph list from the
 * texture. When the font rebuilds its texture, the same two steps run again for all known letters,
 * so m_known must never lose one that a text still shows.
 */
#include "guikit/qvDrawnFont.h"

#include "engine/fonts/Font.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/text/Utf8.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvGUIManager.h"

CLASS(qvDrawnFont, qvFont, font, baseline);

void qvDrawnFont::WhenLoaded() {
    if (!font) return;
    // Zero means not set. A size of 13 gives a line of 16 and a baseline of (16 + 9.75) / 2,
    // rounded to 13.
    if (lineHeight == 0) lineHeight = size + 3;
    if (baseline == 0) baseline = Mathf::RoundToInt((static_cast<float>(lineHeight) + size * 0.75f) / 2);
    // The texture of the letters is the only sprite of an atlas.
    auto sheet = New<qvAtlas>();
    // A copy, since TakeCharacters puts the font's texture on it, which must not reach others that
    // use the atlas.
    sheet->material = atlas && atlas->Material() ? atlas->Material()->Copy() : New<::Material>();
    sheet->items = {{.name = "sheet", .region = {0, 0, 1, 1}, .border = {}, .sizeInPixels = {}}};
    atlas = sheet;
    sprite = "sheet";
    font->OnTextureRebuilt.Add<&qvDrawnFont::HandleTextureRebuilt>(this);
    RequestCharacters(" ", 1);
}

void qvDrawnFont::RequestCharacters(const std::string& text, float scale) {
    std::string added;
    for (size_t at = 0; at < text.size();) {
        char32_t character = Utf8::Next(text, at);
        if (character < ' ' || GetGlyph(static_cast<int>(character))) continue;
        std::string letter;
        Utf8::Append(letter, character);
        // Letters are compared as whole UTF-8 sequences, which cannot match in the middle of
        // another. One that the font lacks stays in m_known and is not asked for again.
        if (m_known.find(letter) == std::string::npos && added.find(letter) == std::string::npos) added += letter;
    }
    if (added.empty() || !font) return;
    m_known += added;
    // Asks for all known letters, not just the added ones, because the glyph list is rebuilt from
    // the whole set.
    font->RequestCharacters(m_known, size);
    TakeCharacters();
}

void qvDrawnFont::TakeCharacters() {
    ::Texture* texture = font->GetTexture();
    Material()->SetMainTexture(texture);
    glyphs.clear();
    for (size_t at = 0; at < m_known.size();) {
        char32_t character = Utf8::Next(m_known, at);
        const Glyph* glyph = font->FindGlyph(character, size);
        if (!glyph) continue;
        // Texture coordinates count from the bottom, glyphs from the top: an upper edge at 0.75 in
        // a texture 256 high gives y = 64. With a baseline of 13, a letter rising 10 above it
        // starts 3 pixels below the line's upper edge.
        glyphs.push_back({.id = static_cast<int>(character),
                          .x = Mathf::RoundToInt(glyph->uv.x * texture->Width()),
                          .y = Mathf::RoundToInt((1 - glyph->uv.YMax()) * texture->Height()),
                          .width = Mathf::RoundToInt(glyph->Width()),
                          .height = Mathf::RoundToInt(glyph->Height()),
                          .xoffset = Mathf::RoundToInt(glyph->minX),
                          .yoffset = baseline - Mathf::RoundToInt(glyph->maxY),
                          .xadvance = Mathf::RoundToInt(glyph->advance)});
    }
    // The map was made from the former list and would lead to wrong glyphs.
    ForgetGlyphMap();
}

// The letters have moved in the texture, so that all texts must be drawn anew.
void qvDrawnFont::HandleTextureRebuilt() {
    font->RequestCharacters(m_known, size);
    TakeCharacters();
    qvGUIManager::RefreshAll();
}
