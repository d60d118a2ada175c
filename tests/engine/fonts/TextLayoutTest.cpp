/*
 * Checks how text is broken into lines, how tags change single characters and how colours and
 * damaged UTF-8 are read. Lines() makes the breaks visible by ending every line with a bar, and
 * measures the width in characters so that the cases don't depend on the font's exact measures.
 */
#include "engine/fonts/TextLayout.h"

#include <gtest/gtest.h>

#include "engine/text/ColorText.h"
#include "engine/text/Utf8.h"

namespace {
// The text's lines as they are broken at a width of so many of a character.
std::string Lines(std::string_view text, float characters, const char* like) {
    Font* font = Font::Default();
    font->RequestCharacters(like, 20);
    size_t at = 0;
    // The extra pixel keeps rounding from pushing out the last character that should just fit.
    float width = font->FindGlyph(Utf8::Next(like, at), 20)->advance * characters + 1;
    TextLayout layout(text, {.font = font, .size = 20, .width = width});
    std::string lines;
    for (const TextLine& line : layout.Lines()) {
        for (size_t i = line.first; i < line.end; ++i)
            if (char32_t c = layout.Characters()[i].character; c != '\n') Utf8::Append(lines, c);
        lines += '|';
    }
    return lines;
}
}  // namespace

TEST(TextLayoutTest, BreaksLines) {
    struct Case {
        const char* text;
        float width;
        const char* like;
        const char* lines;
    };
    // Empty text still has one line, and a newline at the end opens another. A space at a break
    // stays on the line before it. A word too long for a line is cut: twelve n at a width of 5
    // give 5, 5 and 2, and the next word joins the last two.
    const Case cases[] = {
        {"", 5, "n", "|"},
        {"nnn nnn nnn", 8, "n", "nnn nnn |nnn|"},
        {"nn\nnn\n", 8, "n", "nn|nn||"},
        {"nnnnnnnnnnnn nn", 5, "n", "nnnnn|nnnnn|nn nn|"},
        {"一二三四五六七", 3, "一", "一二三|四五六|七|"},
        {"一二三。四五六", 3, "一", "一二|三。四|五六|"},  // no full stop at the beginning of a line
        {"一二三“四五六", 4, "一", "一二三|“四五六|"},     // nor an opening quote at the end
        {"한국어 문장", 4, "한", "한국어 |문장|"},
    };
    for (const Case& one : cases) EXPECT_EQ(Lines(one.text, one.width, one.like), one.lines) << one.text;
}

TEST(TextLayoutTest, TagsChangeTheLook) {
    TextLayout layout("a<color=#ff0000>b<size=40>c</size></color><b>d</b> 1<2 <x> </b>",
                      {.font = Font::Default(), .size = 20, .tagScale = 0.5f});
    std::string text;
    for (const TextCharacter& character : layout.Characters()) Utf8::Append(text, character.character);
    // What isn't a known tag stays as text, and so does a closing tag that has no opening one.
    EXPECT_EQ(text, "abcd 1<2 <x> </b>");
    EXPECT_EQ(layout.Characters()[1].color, Color32(255, 0, 0));
    // The tag's 40 times the tagScale of 0.5.
    EXPECT_EQ(layout.Characters()[2].size, 20);
    EXPECT_EQ(layout.Characters()[3].style, FontStyle::Bold);
    EXPECT_EQ(layout.Characters()[3].color, Color32(255, 255, 255));
    EXPECT_EQ(TextLayout("<b>", {.font = Font::Default(), .hasTags = false}).Characters().size(), 3u);
}

TEST(TextLayoutTest, ReadsColorsAndDamagedText) {
    EXPECT_EQ(ParseColor("#DBB78EFF"), Color(Color32(0xdb, 0xb7, 0x8e)));
    EXPECT_EQ(ParseColor("#00000032"), Color(Color32(0, 0, 0, 0x32)));
    EXPECT_EQ(ParseColor("red"), Color::Red());
    for (const char* bad : {"", "#", "#12345", "#12345g", "reddish"}) EXPECT_FALSE(ParseColor(bad)) << bad;

    for (std::string_view bad : {"\xff", "\xe4\xbd", "\xc0\x80", "\xed\xa0\x80", "\xf8"}) {
        size_t at = 0;
        EXPECT_EQ(Utf8::Next(bad, at), 0xfffdu);
        // Only one byte is skipped, however long the damaged sequence claims to be, so reading can
        // resume at the next valid character.
        EXPECT_EQ(at, 1u);
    }
}
