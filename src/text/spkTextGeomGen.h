#pragma once
#include "text/spkFontData.h"
#include "text/spkTextMeshData.h"

// Breaks, measures and lays out a text as the settings of a text mesh say. Besides characters it may hold
// - pictures: [sprite "ps4_cross"]
// - with inline styling, colours and rows of the font's gradient, each after a caret, which itself is written twice:
//   ^cF00F and ^CFF0000FF for one colour, ^g and ^G with twice the digits for one above and one below, ^3
// Indices count characters, of which a picture is one where it is said so.
class spkTextGeomGen {
public:
    // What a layout fills: four corners for each character, the upper ones first.
    struct Quads {
        std::vector<Vector3> positions;
        std::vector<Vector2> uvs, uv2s;
        std::vector<Color32> colors;

        void Resize(size_t characterCount);
    };
    // Of texts that move: by character of the text.
    struct Movement {
        std::span<const Vector2> offsets;
        std::span<const uint8_t> areRainbow;
    };

    // Both stay where they are. The font is ready for use.
    spkTextGeomGen(const spkTextMeshData& settings, const spkFontData& font) : m_settings(settings), m_font(font) {}

    // The lines end where the words no longer fit. Whoever keeps places in the text is told of each line break that is
    // put in, by its place.
    std::u32string FormatText(std::u32string_view source, const std::function<void(int place)>& onLineBreak = {}) const;
    // The height is negative.
    Vector2 GetMeshDimensionsForString(std::u32string_view text) const;
    float GetXAnchorForWidth(float width) const;
    float GetYAnchorForHeight(float height) const;
    float LineStep() const { return (m_font.lineHeight + m_settings.lineSpacing) * m_settings.scale.y; }

    // Returns how many characters are drawn. Those after the last visible one are transparent.
    int SetTextMeshGeom(std::u32string_view text, int visibleCharacters, const Movement& movement, Quads& quads);
    // The lower left corners of the pictures of the last layout.
    const std::vector<Vector3>& InlineSpriteOffsets() const { return m_inlineSpriteOffsets; }

    // The end of the picture's mark that begins here; 0 when none does.
    static size_t FindInlineSpriteEnd(std::u32string_view text, size_t start);
    // The text may go on behind the mark.
    static std::string InlineSpriteName(std::u32string_view text, size_t start);
    // The length of the style command that begins here, with its caret; 0 when none does.
    size_t FindStyleCommand(std::u32string_view text, size_t start) const;
    // Which is drawn as one.
    bool IsDoubledCaret(std::u32string_view text, size_t start) const;

private:
    struct Style {
        Color32 top{255, 255, 255}, bottom{255, 255, 255};
        float gradientU = 0;
    };
    float Advance(const spkFontChar& glyph) const { return (glyph.advance + m_settings.spacing) * m_settings.scale.x; }
    float Kerning(char32_t character, char32_t next) const;
    static spkFontChar InlineSpriteGlyph(const std::string& name);
    size_t ReadStyleCommand(std::u32string_view command, Style& style) const;
    void AddQuad(const spkFontChar& glyph, Vector2 pen, float gradientU, Quads& quads, int number) const;
    void PostAlignTextData(Quads& quads, int first, int end, size_t firstSprite, float width);

    const spkTextMeshData& m_settings;
    const spkFontData& m_font;
    std::vector<Vector3> m_inlineSpriteOffsets;
};
