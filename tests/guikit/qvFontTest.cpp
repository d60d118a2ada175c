/*
 * Checks how a font renderer places and colours its quads and how the tokenizers cut a text before
 * it is laid out. Picture turns the rendered vertices into a short string of places, so that line
 * breaks and alignment can be compared as text. The token test does the same with a string of type
 * numbers and values. The language is static state that changes where lines break, so the test
 * that switches it also puts it back.
 */
#include "guikit/qvFont.h"

#include <gtest/gtest.h>

#include "TestGui.h"
#include "guikit/qvBitmappedFontRenderer.h"
#include "guikit/qvMarkupTokenizer.h"
#include "guikit/qvRenderData.h"
#include "text/StringTableManager.h"

namespace {
// What a text looks like: a letter for each character at its place, by rows.
std::string Picture(qvFontRendererBase* renderer, const std::string& text) {
    auto data = New<qvRenderData>();
    renderer->PixelRatio = 1;
    renderer->Render(text, data);
    std::string rows;
    for (size_t i = 0; i < data->Vertices.size(); i += 4) {
        Vector3 corner = data->Vertices[i], opposite = data->Vertices[i + 2];
        // Four vertices make a quad, and numbers 0 and 2 are opposite corners. Quads without width
        // or height, such as blanks, show nothing and are left out.
        if (opposite.x <= corner.x || opposite.y >= corner.y) continue;
        // Rows grow downwards from zero. Subtracting from 0 keeps the first row at "0", where a
        // plain minus sign would give negative zero.
        rows += Format("{0},{1} ", corner.x, 0 - corner.y);
    }
    return rows;
}
}  // namespace

TEST(qvFontTest, BreaksLines) {
    TestGui gui;
    struct Case {
        std::string text, places;
        bool isChinese = false;
        TextAlignment alignment = TextAlignment::Left;
    };
    // Letters are 3 wide and rows 4 high. A width of 12 holds four letters, so on the right a
    // single one stands at 12 - 3 = 9. The Chinese width of 10 holds three.
    const Case cases[] = {
        {"a b", "0,0 6,0 "},
        {"abc ab", "0,0 3,0 6,0 0,4 3,4 "},  // the blank at the break is gone
        {"a\r\nb", "0,0 0,4 "},
        {"abcdefgh", "0,0 3,0 6,0 9,0 "},  // cut off
        {"a\nab", "9,0 6,4 9,4 ", false, TextAlignment::Right},
        {"一二三四五六七八九十", "0,0 3,0 0,4 3,4 6,4 0,8 3,8 6,8 0,12 3,12 ", true},
    };
    for (const Case& expected : cases) {
        StringTableManager::SetCurrentLanguage(expected.isChinese
                                                   ? StringTableManagerTombrelSupportedLanguages::CHINESE
                                                   : StringTableManagerTombrelSupportedLanguages::ENGLISH);
        Ref<qvFontRendererBase> renderer = gui.font->ObtainRenderer();
        renderer->MaxSize = {expected.isChinese ? 10.0f : 12.0f, 100};
        renderer->WordWrap = true;
        renderer->TextAlign = expected.alignment;
        EXPECT_EQ(Picture(renderer, expected.text), expected.places) << expected.text;
    }
    // The last case leaves the language at Chinese, which would reach the tests that run
    // afterwards.
    StringTableManager::SetCurrentLanguage(StringTableManagerTombrelSupportedLanguages::ENGLISH);
}

TEST(qvFontTest, DrawsTagsAndEdges) {
    TestGui gui;
    Ref<qvFontRendererBase> renderer = gui.font->ObtainRenderer();
    renderer->MaxSize = {100, 100};
    renderer->PixelRatio = 1;
    renderer->ProcessMarkup = true;
    renderer->Shadow = renderer->Outline = true;
    renderer->Opacity = 0.5f;
    auto data = New<qvRenderData>();
    // The second closing tag has nothing left to close and must do no harm.
    renderer->Render("[color #FF0000]a[/color][/color]b[sprite plain]", data);
    // Each letter takes six quads, five for shadow and outline and then the letter itself; the
    // sprite takes one.
    ASSERT_EQ(data->Vertices.size(), 4u * (6 + 6 + 1));
    EXPECT_EQ(data->Colors[0], Color32(0, 0, 0, 127));  // the shadow lies below
    EXPECT_EQ(data->Colors[5 * 4], Color32(255, 0, 0, 127));
    EXPECT_EQ(data->Colors[11 * 4], Color32(255, 255, 255, 127));
    // The two letters end at 2 * 3 = 6 and the sprite is 20 wide, so it ends at 26. It hangs below
    // the row, whose height stays 4.
    EXPECT_EQ(data->Vertices[12 * 4 + 2], Vector3(26, -20));
    EXPECT_EQ(renderer->RenderedSize, Vector2(26, 4));
}

TEST(qvFontTest, PartsTexts) {
    auto parts = [](const std::vector<qvMarkupToken>& tokens) {
        std::string text;
        for (const qvMarkupToken& token : tokens) {
            // In the expected strings 1 is text, 2 blanks, 3 a line break, 4 an opening tag and 5
            // a closing one.
            text += Format("{0}<{1}", static_cast<int>(token.TokenType), token.Value);
            if (!token.Attributes.empty()) text += Format("={0}", token.Attributes[0].Value.Value);
            text += ">";
        }
        return text;
    };
    struct Case {
        const char *text, *tagged, *plain;
    };
    // An unknown tag such as [cop] stays text, while a known one counts even without its closing
    // bracket. Quotes hold a value with blanks together.
    const Case cases[] = {
        {"Hello  world", "1<Hello>2<  >1<world>", "1<Hello>2<  >1<world>"},
        {"a\r\nb", "1<a>3<\n>1<b>", "1<a>3<\n>1<b>"},
        {"[color red]x[/Color]", "4<color=red>1<x>5<Color>", "1<[color>2< >1<red]x[/Color]>"},
        {"a[sprite \"big heart\"]", "1<a>4<sprite=big heart>", "1<a[sprite>2< >1<\"big>2< >1<heart\"]>"},
        {"[cop]", "1<[cop]>", "1<[cop]>"},
        {"[color", "4<color>", "1<[color>"},
        {"", "", ""},
    };
    for (const Case& expected : cases) {
        EXPECT_EQ(parts(qvMarkupTokenizer::Tokenize(expected.text)), expected.tagged);
        EXPECT_EQ(parts(qvPlainTextTokenizer::Tokenize(expected.text)), expected.plain);
    }
    EXPECT_EQ(parts(qvJapaneseMarkupTokenizer::Tokenize("一二[/color]三")), "1<一>1<二>5<color>1<三>");
}
