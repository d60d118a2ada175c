#pragma once
#include "engine/fonts/Font.h"

// Not what belongs to the character before it, as a full stop does.
bool MayBeginLine(char32_t character);

// How a text is set. Everything is in pixels.
struct TextSettings {
    Font* font = nullptr;
    int size = 32;
    FontStyle style = FontStyle::Normal;
    Color color = Color::White();
    float width = 0;        // that lines may have; 0: they end only where the text says so
    float lineSpacing = 1;  // times the font's line height
    bool hasTags = true;    // <color=#ff8000>, <color=red>, <size=40>, <b>, <i>, each ended by </color> and so on
    float tagScale = 1;     // times the sizes that tags name
};

struct TextCharacter {
    size_t offset = 0;  // in the text
    char32_t character = 0;
    int size = 0;
    FontStyle style = FontStyle::Normal;
    Color32 color;
    float x = 0;  // of the pen, from the beginning of the line
    float advance = 0;
};

struct TextLine {
    size_t first = 0, end = 0;  // among the characters; a line break belongs to the line that it ends
    float width = 0;            // without the spaces at the end
    float baseline = 0;         // below the top of the text, so negative
    float top = 0, bottom = 0;
};

// Where the characters of a text stand: broken into lines, from the upper left corner rightwards and down.
class TextLayout {
public:
    TextLayout() = default;
    TextLayout(std::string_view text, const TextSettings& settings);

    const std::vector<TextCharacter>& Characters() const { return m_characters; }
    // At least one, even for an empty text.
    const std::vector<TextLine>& Lines() const { return m_lines; }
    Vector2 Size() const { return m_size; }
    // Shows that the text goes on.
    void FadeEnd();

private:
    class Reader;

    void Measure(std::string_view text, const TextSettings& settings);
    void BreakLines(const TextSettings& settings);
    size_t FindLineEnd(size_t first, float width) const;
    void AddLine(size_t first, size_t end, const TextSettings& settings);

    std::vector<TextCharacter> m_characters;
    std::vector<TextLine> m_lines;
    Vector2 m_size;
};
