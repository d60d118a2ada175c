/*
 * Checks the path from markup to a label on the screen: the parser builds a tree of elements, the
 * label arranges it in lines, and its vertices show where the letters went. Sizes are compared
 * with the height of one line or with the edges of the label, so the tests depend little on the
 * measures of the font. Clicks are sent straight to the label as rays, without going through the
 * input. The last test uses the same font through its renderer instead.
 */
#include "guikit/qvRichTextLabel.h"

#include <gtest/gtest.h>

#include "TestGui.h"
#include "engine/content/Resources.h"
#include "guikit/qvDynamicFont.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvMarkupBox.h"
#include "guikit/qvMarkupElement.h"
#include "guikit/qvRenderData.h"

namespace {
std::string TreeOf(std::string_view source) {
    std::string text;
    for (const Ref<qvMarkupElement>& element : qvMarkupParser::Parse(source)) text += element->ToString();
    return text;
}

struct Page : TestGui {
    qvRichTextLabel* label = Add<qvRichTextLabel>("Text", {0, 0}, {200, 100});
    std::vector<std::string> links;

    Page() {
        label->SetFont(Resources::Load<qvDynamicFont>("Fonts/Written"));
        label->SetFontSize(20);
        label->allowScrolling = true;
        label->LinkClicked.Add<&Listener::HandleLink>(listener);
    }
    class Listener : public Object {
    public:
        void HandleLink(qvRichTextLabel*, qvMarkupTagAnchor* tag) { targets.push_back(tag->HRef()); }
        std::vector<std::string> targets;
    };
    // Initialised before the constructor's body runs, although it stands below it, so it can be
    // hooked up there.
    Ref<Listener> listener = New<Listener>();

    void Show(const std::string& text) {
        label->SetText(text);
        RunFrames(2);
    }
    // Where the letters are, without gaps.
    Rect Seen() {
        // Starts inside out, so that the first vertex sets both corners.
        Vector2 least(1e9f, 1e9f), most(-1e9f, -1e9f);
        for (const qvRenderData* data : label->RenderMultiple())
            for (Vector3 vertex : data->Vertices) {
                // Vertices are in world units with y upwards from the top of the label, so visible
                // letters lie between 0 and -100 pixels.
                const Vector2 place(vertex / label->PixelsToUnits());
                least = Vector2::Min(least, place);
                most = Vector2::Max(most, place);
            }
        return Rect::FromMinMax(least, most);
    }
};
}  // namespace
CLASS(Page::Listener, Object);

TEST(qvRichTextLabelTest, ReadsTags) {
    struct Case {
        const char *source, *tree;
    };
    // A closing tag ends the innermost open element whatever its name: </b> closes the <i>, and
    // "c" still lands in the <b>. Elements left open are closed at the end, and a stray </p>
    // vanishes. Entries of a style become attributes with lower-case names, while an attribute of
    // its own keeps its spelling and is dropped when empty. A "<" that starts no tag stays text.
    const Case cases[] = {
        {"a b", "[span]a b[/span]"},
        {"<B>a<i>b</b>c", "[b][span]a[/span][i][span]b[/span][/i][span]c[/span][/b]"},
        {"<p style='Font-Size: 20; color:red' COLOR=blue x=\"\"/>", "[p font-size='20' color='red' COLOR='blue'/]"},
        {"a<br >b</p>", "[span]a[/span][br/][span]b[/span]"},
        {"1 < 2 &lt;b&gt; &amp;lt;", "[span]1 < 2 <b> <[/span]"},
        {"<a href=\"x y\">z", "[a href='x y'][span]z[/span][/a]"},
        {"<b\nc>", "[span]<b\nc>[/span]"},
    };
    for (const Case& expected : cases) EXPECT_EQ(TreeOf(expected.source), expected.tree) << expected.source;
    EXPECT_EQ(qvMarkupParser::Parse("你好，ab c")[0]->ChildNodes().size(), 5u);  // lines may break between them
    EXPECT_EQ(qvMarkupStyle::ParseSize("150%", 20), 30);
    // Three numbers mean top, both sides and bottom, as in CSS; the offset lists left, right, top,
    // bottom.
    EXPECT_EQ(qvMarkupBorders::Parse("1 2 3"), (qvRectOffset{2, 2, 1, 3}));
}

TEST(qvRichTextLabelTest, FillsLinesAndScrolls) {
    Page page;
    qvRichTextLabel& label = *page.label;
    page.Show("word");
    // One line of text is the unit for the cases below.
    const float line = label.ContentSize().y;
    struct Case {
        const char* text;
        float lines;
    };
    // A newline in the source is only a gap and does not end the line, unlike <br/>. Text without
    // spaces may still wrap between Chinese characters, and <pre> never wraps however long it
    // gets.
    const Case cases[] = {
        {"word word word word word word", 2},
        {"一二三四五六七八九十一二三四五", 2},
        {"word\nword", 1},
        {"word<br/>word", 2},
        {"<pre>word word word word word word</pre>", 1},
        {"<p>word</p><p>word</p>", 3},  // the margins between them meet
    };
    for (const Case& expected : cases) {
        page.Show(expected.text);
        EXPECT_NEAR(label.ContentSize().y / line, expected.lines, 0.35f) << expected.text;
    }
    page.Show("<p align='right'>word</p>");
    EXPECT_NEAR(page.Seen().XMax(), 200, 3);

    std::string longText;
    for (int i = 0; i < 20; ++i) longText += "word<br/>";
    page.Show(longText);
    label.ScrollToBottom();
    EXPECT_EQ(label.ScrollPosition().y, label.ContentSize().y - 100);
    EXPECT_GE(page.Seen().y, -100.1f);  // nothing reaches beyond the edges
    EXPECT_LE(page.Seen().YMax(), 0.1f);
    // The label grows to hold all its text, so nothing is left to scroll and the position falls
    // back to zero.
    label.SetAutoHeight(true);
    RunFrames(2);
    EXPECT_EQ(label.ScrollPosition(), Vector2());
    EXPECT_EQ(label.Height(), label.ContentSize().y);
    label.SetText("word");
    // Called before any frame has arranged the new text; the height must still shrink to one line.
    label.ScrollToTop();
    RunFrames(2);
    EXPECT_EQ(label.Height(), label.ContentSize().y);
}

TEST(qvRichTextLabelTest, HearsOfClicksOnLinks) {
    Page page;
    page.Show("<a href='home'><b>wide words</b></a> others");
    auto at = [&](float x) {
        auto args = New<qvMouseEventArgs>(page.label);
        args->Buttons = qvMouseButtons::Left;
        const Vector3 corner = page.label->GetCorners()[0];
        // The ray starts one pixel in front of the label, 10 pixels below its upper edge and x
        // pixels from its left one.
        args->Ray = Ray(corner + Vector3(x, -10, -1) * page.label->PixelsToUnits(), Vector3::Forward());
        return args;
    };
    auto click = [&](float from, float to) {
        page.label->OnMouseDown(at(from));
        page.label->OnMouseUp(at(to));
    };
    click(10, 12);
    EXPECT_EQ(page.listener->targets, std::vector<std::string>{"home"});
    // Press and release must both hit the link; here one or both of them miss it.
    click(10, 150);
    click(150, 150);
    EXPECT_EQ(page.listener->targets.size(), 1u);
}

TEST(qvRichTextLabelTest, ItsFontServesLabelsToo) {
    qvDynamicFont* font = qvDynamicFont::FindByName("Written");
    EXPECT_EQ(qvDynamicFont::FindByName("wriTTen"), font);
    EXPECT_EQ(qvDynamicFont::FindByName("Fonts/Nowhere"), nullptr);
    Ref<qvFontRendererBase> renderer = font->ObtainRenderer();
    renderer->MaxSize = {60, 100};
    renderer->PixelRatio = 1;
    renderer->WordWrap = true;
    auto data = New<qvRenderData>();
    renderer->Render("wide words", data);
    EXPECT_EQ(renderer->LineCount(), 2);
    // Four corners for each of the 9 letters; the space draws nothing.
    EXPECT_EQ(data->Vertices.size(), 9u * 4);
    for (Vector3 vertex : data->Vertices) EXPECT_LE(vertex.x, 60);

    TestGui gui;
    renderer->WordWrap = false;
    renderer->ProcessMarkup = true;
    renderer->SpriteAtlas = gui.atlas;
    renderer->SpriteBuffer = New<qvRenderData>();
    renderer->Render("w[sprite \"plain\"][sprite \"plain\"][sprite \"plain\"]", data);
    // An empty buffer would let the loop below pass without checking a single vertex.
    ASSERT_FALSE(renderer->SpriteBuffer->Vertices.empty());
    for (Vector3 vertex : renderer->SpriteBuffer->Vertices) EXPECT_LE(vertex.x, 60);
}
