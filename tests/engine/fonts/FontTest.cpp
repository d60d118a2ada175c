/*
 * Requests characters from the default font and inspects the glyphs drawn into its texture. A
 * glyph can be found only after RequestCharacters() has asked for it in the same size and style,
 * so requests come before lookups. Cover() turns a glyph's texture coordinates back into pixels
 * and averages their alpha, which shows that something was really drawn.
 */
#include "engine/fonts/Font.h"

#include <gtest/gtest.h>

#include "engine/text/Utf8.h"

namespace {
int s_rebuilds = 0;
void CountRebuild() { ++s_rebuilds; }

// How much of its rectangle in the texture a character covers, 0 to 1.
float Cover(Font& font, const Glyph& glyph) {
    Texture& texture = *font.GetTexture();
    int left = static_cast<int>(std::round(glyph.uv.x * static_cast<float>(texture.Width())));
    int bottom = static_cast<int>(std::round(glyph.uv.y * static_cast<float>(texture.Height())));
    float sum = 0;
    for (int y = 0; y < static_cast<int>(glyph.Height()); ++y)
        for (int x = 0; x < static_cast<int>(glyph.Width()); ++x)
            sum += static_cast<float>(texture.Pixel(left + x, bottom + y).a) / 255;
    return sum / (glyph.Width() * glyph.Height());
}
}  // namespace

TEST(FontTest, DrawsCharactersOfAllLanguages) {
    Font& font = *Font::Default();
    constexpr std::string_view kText = "Ag1Жя中國あ한é";
    font.RequestCharacters(kText, 32);
    // Utf8::Next() moves the position on by the bytes it has read, so the loop has no step of its
    // own.
    for (size_t at = 0; at < kText.size();) {
        char32_t character = Utf8::Next(kText, at);
        const Glyph* glyph = font.FindGlyph(character, 32);
        ASSERT_TRUE(glyph) << static_cast<uint32_t>(character);
        EXPECT_GT(Cover(font, *glyph), 0.15f);
        EXPECT_GT(glyph->advance, 8);
    }
    // The g reaches below the baseline, while the A stands on it.
    EXPECT_LT(font.FindGlyph('g', 32)->minY, 0);
    EXPECT_EQ(font.FindGlyph('A', 32)->minY, 0);
    EXPECT_EQ(font.FindGlyph('A', 33), nullptr);
    EXPECT_EQ(font.FindGlyph('B', 32), nullptr);
    font.RequestCharacters("A", 32, FontStyle::Bold);
    EXPECT_GT(Cover(font, *font.FindGlyph('A', 32, FontStyle::Bold)), Cover(font, *font.FindGlyph('A', 32)));
}

TEST(FontTest, TellsWhenItsTextureIsRebuilt) {
    Font& font = *Font::Default();
    s_rebuilds = 0;
    font.OnTextureRebuilt.Add<&CountRebuild>();
    font.RequestCharacters("A", 32);
    float cover = Cover(font, *font.FindGlyph('A', 32));
    auto request = [&](char32_t first, int count) {
        std::string text;
        for (int i = 0; i < count; ++i) Utf8::Append(text, first + static_cast<char32_t>(i));
        font.RequestCharacters(text, 60);
    };
    request(0x4e00, 200);
    EXPECT_EQ(s_rebuilds, 1);  // it grew, and kept what it had
    EXPECT_FLOAT_EQ(Cover(font, *font.FindGlyph('A', 32)), cover);
    // With the first batch that makes 1800 characters. At about 60 by 60 pixels they need some 6.5
    // million pixels, more than the 4.2 million of a texture of 2048 by 2048.
    for (int i = 0; i < 8; ++i) request(static_cast<char32_t>(0x5000 + i * 200), 200);
    EXPECT_EQ(font.GetTexture()->Width(), 2048);
    EXPECT_EQ(font.FindGlyph('A', 32), nullptr);  // it was full and began again
    EXPECT_TRUE(font.FindGlyph(0x5000 + 7 * 200, 60));
}
