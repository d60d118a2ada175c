/*
 * Finds glyphs and kerning of a font kept as a sprite in an atlas. The public lists stay the
 * source; the maps over them are built at the first query.
 */
#include "guikit/qvFont.h"

#include "guikit/qvAtlas.h"
#include "guikit/qvBitmappedFontRenderer.h"

CLASS(qvFont, qvFontBase, atlas, sprite, face, size, bold, italic, padding, spacing, outline, lineHeight, glyphs,
      kerning);
RECORD(qvFontGlyphDefinition, id, x, y, width, height, xoffset, yoffset, xadvance, rotated);
RECORD(qvFontGlyphKerning, first, second, amount);

// Needs an atlas; IsValid tells beforehand whether there is one.
Material* qvFont::Material() const { return atlas->Material(); }
Texture* qvFont::Texture() const { return atlas->Texture(); }
bool qvFont::IsValid() const { return atlas && atlas->Item(sprite); }

const qvFont::GlyphDefinition* qvFont::GetGlyph(int id) const {
    // The map holds places in the list and not pointers. It isn't rebuilt while it has entries, so
    // ForgetGlyphMap must follow a change of glyphs.
    if (m_glyphMap.empty())
        for (size_t i = 0; i < glyphs.size(); ++i) m_glyphMap[glyphs[i].id] = static_cast<int>(i);
    auto found = m_glyphMap.find(id);
    return found != m_glyphMap.end() ? &glyphs[found->second] : nullptr;
}

int qvFont::GetKerning(int previousChar, int currentChar) const {
    if (kerning.empty()) return 0;
    // If a pair is listed twice, the later amount counts.
    if (m_kerningMap.empty())
        for (const GlyphKerning& pair : kerning) m_kerningMap[{pair.first, pair.second}] = pair.amount;
    auto found = m_kerningMap.find({previousChar, currentChar});
    return found != m_kerningMap.end() ? found->second : 0;
}

void qvFont::SetMaterial(::Material* value) { throw std::logic_error("The material of a font is that of its atlas"); }
void qvFont::SetFontSize(int value) { throw std::logic_error("The size of a font made of pictures can't be changed"); }

Ref<qvFontRendererBase> qvFont::ObtainRenderer() { return New<qvBitmappedFontRenderer>(this); }
