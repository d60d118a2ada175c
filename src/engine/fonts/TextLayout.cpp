/*
 * Turns a text with tags into placed characters and lines. The constructor makes its passes over
 * m_characters in a fixed order: Reader decodes the text and gives the characters their look,
 * Measure fills in the advances from the font, and BreakLines cuts them into lines, whose pens and
 * heights AddLine sets. Each pass needs what the one before has stored. Heights start from 0 at
 * the top and fall, so baselines and bottoms are negative.
 */
#include "engine/fonts/TextLayout.h"

#include <charconv>

#include "engine/text/ColorText.h"
#include "engine/text/Utf8.h"

// Reads the characters with what the tags around them say.
class TextLayout::Reader {
public:
    // Keeps a view of the text and a reference to the settings, so both must outlive the reader.
    Reader(std::string_view text, const TextSettings& settings) : m_text(text), m_settings(settings) {
        m_look = {.size = settings.size, .style = settings.style, .color = settings.color};
    }

    std::vector<TextCharacter> Read() {
        std::vector<TextCharacter> characters;
        for (size_t at = 0; at < m_text.size();) {
            // SkipTag moves the position only when it succeeds. Otherwise the '<' is read as an
            // ordinary character, so "a < b" stays as it is.
            if (m_settings.hasTags && m_text[at] == '<' && SkipTag(at)) continue;
            TextCharacter character = m_look;
            // Taken before Next moves on. Measure cuts the text at these offsets.
            character.offset = at;
            character.character = Utf8::Next(m_text, at);
            // Dropped, so that "\r\n" makes one line break.
            if (character.character != '\r') characters.push_back(character);
        }
        return characters;
    }

private:
    struct OpenTag {
        std::string_view name;
        TextCharacter lookBefore;
    };

    // False when this is no tag but part of the text.
    bool SkipTag(size_t& at) {
        size_t end = m_text.find('>', at);
        if (end == std::string_view::npos) return false;
        std::string_view tag = m_text.substr(at + 1, end - at - 1);
        if (!(tag.starts_with('/') ? Close(tag.substr(1)) : Open(tag))) return false;
        at = end + 1;
        return true;
    }

    // "size=40" gives the name "size" and the value "40"; "b" has no '=', so its value is empty.
    // Both positions are held to the tag's length, because substr throws beyond it. A tag that is
    // refused leaves the look and the open tags untouched.
    bool Open(std::string_view tag) {
        size_t equals = std::min(tag.find('='), tag.size());
        std::string_view name = tag.substr(0, equals), value = tag.substr(std::min(equals + 1, tag.size()));
        // With a length of at least two, a single quotation mark isn't taken for both ends.
        if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
        TextCharacter look = m_look;
        if (name == "color") {
            std::optional<Color> color = ParseColor(value);
            if (!color) return false;
            look.color = *color;
        } else if (name == "size") {
            int size = 0;
            // Reading stops at the first character that is no digit, so "40px" counts as 40.
            if (std::from_chars(value.data(), value.data() + value.size(), size).ec != std::errc() || size <= 0)
                return false;
            look.size = static_cast<int>(std::round(static_cast<float>(size) * m_settings.tagScale));
        } else if (name == "b" || name == "i") {
            // The styles are bits: Bold (1) inside Italic (2) gives BoldAndItalic (3).
            FontStyle added = name == "b" ? FontStyle::Bold : FontStyle::Italic;
            look.style = static_cast<FontStyle>(static_cast<int>(look.style) | static_cast<int>(added));
        } else {
            return false;
        }
        // The look from before the tag is kept whole, so that closing needn't know what the tag
        // changed.
        m_open.push_back({name, std::exchange(m_look, look)});
        return true;
    }

    // Only the innermost open tag can be closed: in "<b><i>x</b>" the "</b>" remains as text, and
    // the look stays bold and italic.
    bool Close(std::string_view name) {
        if (m_open.empty() || m_open.back().name != name) return false;
        m_look = m_open.back().lookBefore;
        m_open.pop_back();
        return true;
    }

    std::string_view m_text;
    const TextSettings& m_settings;
    TextCharacter m_look;
    std::vector<OpenTag> m_open;
};

bool MayBeginLine(char32_t c) {
    constexpr std::u32string_view kNever =
        U"，。、；：？！）】》」』〉〕”’…—％々ー・ぁぃぅぇぉっゃゅょァィゥェォッャュョ,.;:?!)]}%";
    return kNever.find(c) == std::u32string_view::npos;
}

namespace {
// 0x3000 is the full-width space. It also lies in the first range of IsChineseOrJapanese, so
// MayBreakBetween has to ask about spaces first.
bool IsSpace(char32_t c) { return c == ' ' || c == '\t' || c == '\n' || c == 0x3000; }

// Written without spaces, so that lines may end almost anywhere.
bool IsChineseOrJapanese(char32_t c) {
    return (c >= 0x2e80 && c < 0xa000) || (c >= 0xf900 && c < 0xfb00) || (c >= 0xff00 && c < 0xfff0) ||
           (c >= 0x20000 && c < 0x40000);
}

bool MayEndLine(char32_t c) {
    constexpr std::u32string_view kNever = U"（【《「『〈〔“‘￥([{$";
    return kNever.find(c) == std::u32string_view::npos;
}

// Spaces stay on the line that they follow, and after one a break is fine whatever comes next.
// Otherwise both characters must permit it, and one must be Chinese or Japanese or the first a
// hyphen: "中A" may be parted, "ab" may not.
bool MayBreakBetween(char32_t before, char32_t after) {
    if (IsSpace(after)) return false;
    if (IsSpace(before)) return true;
    if (!MayEndLine(before) || !MayBeginLine(after)) return false;
    return before == '-' || IsChineseOrJapanese(before) || IsChineseOrJapanese(after);
}
}  // namespace

TextLayout::TextLayout(std::string_view text, const TextSettings& settings) {
    m_characters = Reader(text, settings).Read();
    // Without a font the characters keep an advance of 0, and there are no lines.
    if (!settings.font) return;
    Measure(text, settings);
    BreakLines(settings);
}

// Of five characters, the fourth keeps 0.7 of its alpha and the fifth 0.35, so 255 becomes 178 and
// 89. A lone character gets 0.7. Calling it again fades them further.
void TextLayout::FadeEnd() {
    constexpr float kFades[] = {0.7f, 0.35f};  // the last characters
    const size_t count = std::min(std::size(kFades), m_characters.size());
    for (size_t i = 0; i < count; ++i) {
        Color32& color = m_characters[m_characters.size() - count + i].color;
        color.a = static_cast<uint8_t>(static_cast<float>(color.a) * kFades[i]);
    }
}

// Works through runs of equal size and style, since the font is asked for one of each at a time.
// In "ab<b>cd" the first run is requested as "ab<b>", up to the offset of 'c'. The request must
// come before FindGlyph, which knows only requested characters. Just the advance is copied,
// because a glyph is good only until the texture is rebuilt.
void TextLayout::Measure(std::string_view text, const TextSettings& settings) {
    for (size_t first = 0; first < m_characters.size();) {
        int size = m_characters[first].size;
        FontStyle style = m_characters[first].style;
        size_t end = first;
        while (end < m_characters.size() && m_characters[end].size == size && m_characters[end].style == style) ++end;
        // Tags between equal characters are asked for too, which does no harm.
        size_t textEnd = end < m_characters.size() ? m_characters[end].offset : text.size();
        settings.font->RequestCharacters(text.substr(m_characters[first].offset, textEnd - m_characters[first].offset),
                                         size, style);
        for (; first < end; ++first) {
            TextCharacter& character = m_characters[first];
            const Glyph* glyph = settings.font->FindGlyph(character.character, size, style);
            // A character that no file has takes no room.
            character.advance = glyph ? glyph->advance : 0;
            if (character.character == '\t') character.advance = static_cast<float>(size) * 2;
        }
    }
}

// FindLineEnd returns more than first in all its cases, which is what makes this loop end.
void TextLayout::BreakLines(const TextSettings& settings) {
    size_t first = 0;
    while (first < m_characters.size()) {
        size_t end = FindLineEnd(first, settings.width);
        AddLine(first, end, settings);
        first = end;
    }
    if (m_characters.empty() || m_characters.back().character == '\n') AddLine(first, first, settings);
}

// With a width of 100 and 20 for each character, "abc def" passes the edge at 'e' (120); the last
// break was before 'd', so 4 is returned. "abcdefg" has no break and is cut at 5. The first
// character stays even if it alone is too wide.
size_t TextLayout::FindLineEnd(size_t first, float width) const {
    float x = 0;
    size_t lastBreak = first;
    for (size_t i = first; i < m_characters.size(); ++i) {
        const TextCharacter& character = m_characters[i];
        if (character.character == '\n') return i + 1;
        if (i > first && MayBreakBetween(m_characters[i - 1].character, character.character)) lastBreak = i;
        x += character.advance;
        // Spaces hang over the edge; a word that is too long for a line is cut.
        if (width > 0 && x > width && i > first && !IsSpace(character.character))
            return lastBreak > first ? lastBreak : i;
    }
    return m_characters.size();
}

void TextLayout::AddLine(size_t first, size_t end, const TextSettings& settings) {
    TextLine line{.first = first, .end = end};
    // The largest character decides the line's height; a line without characters takes the size of
    // the settings.
    int size = first < end ? 0 : settings.size;
    float x = 0;
    for (size_t i = first; i < end; ++i) {
        TextCharacter& character = m_characters[i];
        character.x = x;
        x += character.advance;
        size = std::max(size, character.size);
        if (!IsSpace(character.character)) line.width = x;
    }
    float ascent = settings.font->Ascent(size), descent = settings.font->Descent(size);
    // The additional spacing goes above each line but the first. With ascent and descent making 40
    // and a lineSpacing of 1.5, the first line ends at -40 and the second begins at -60.
    float above = m_lines.empty() ? 0 : (settings.lineSpacing - 1) * (ascent + descent);
    line.top = (m_lines.empty() ? 0 : m_lines.back().bottom) - std::round(above);
    line.baseline = line.top - ascent;
    line.bottom = line.baseline - descent;
    // The width is that of the widest line, the height that of the last one added.
    m_size = {std::max(m_size.x, line.width), -line.bottom};
    m_lines.push_back(line);
}
