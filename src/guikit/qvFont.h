#pragma once
#include "guikit/qvFontBase.h"

class qvAtlas;

// Where a character stands in the sheet, and how the pen goes on.
struct qvFontGlyphDefinition {
    int id = 0;  // the character's code
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
    int xoffset = 0;
    int yoffset = 0;
    int xadvance = 0;
    bool rotated = false;
};
struct qvFontGlyphKerning {
    int first = 0;
    int second = 0;
    int amount = 0;
};

// A font whose characters are a sprite of an atlas.
class qvFont : public qvFontBase {
public:
    using GlyphDefinition = qvFontGlyphDefinition;
    using GlyphKerning = qvFontGlyphKerning;

    Ref<qvAtlas> atlas;
    std::string sprite;
    std::string face;
    int size = 0;
    bool bold = false;
    bool italic = false;
    std::vector<int> padding;
    std::vector<int> spacing;
    int outline = 0;
    int lineHeight = 0;
    std::vector<GlyphDefinition> glyphs;
    std::vector<GlyphKerning> kerning;

    qvAtlas* Atlas() const { return atlas; }
    // Null when it has none.
    const GlyphDefinition* GetGlyph(int id) const;
    int GetKerning(int previousChar, int currentChar) const;

    ::Material* Material() const override;
    void SetMaterial(::Material* value) override;
    ::Texture* Texture() const override;
    bool IsValid() const override;
    int FontSize() const override { return size; }
    void SetFontSize(int value) override;
    int LineHeight() const override { return lineHeight; }
    void SetLineHeight(int height) override { lineHeight = height; }
    Ref<qvFontRendererBase> ObtainRenderer() override;

protected:
    // After glyphs were changed.
    void ForgetGlyphMap() { m_glyphMap.clear(); }

private:
    mutable std::unordered_map<int, int> m_glyphMap;  // places in the list
    mutable std::map<std::pair<int, int>, int> m_kerningMap;
};
