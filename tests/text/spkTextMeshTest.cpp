/*
 * Checks how a text mesh turns a string into quads: line breaks, anchors, colour commands, partial
 * display, moving ranges, pictures and the choice of font. The fixture builds a font with simple
 * measures, so that expected places can be worked out by hand, and installs its own options in
 * English while a test lasts. Show sets a text and commits it at once; without a commit the mesh
 * waits for the next frame. Results are read back from the vertices, four to a character.
 */
#include "text/spkTextMesh.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/TimeInvariantBehaviour.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/text/Utf8.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

namespace {
// Every character is one unit high and half a unit wide, of which the pen leaves an eighth between two of them.
Ref<spkFontData> MakeFont() {
    Ref<spkFontData> font = New<spkFontData>();
    font->lineHeight = 1;
    // The index in the list is the character code, so this font covers plain ASCII and nothing
    // beyond it.
    for (int character = 0; character < 128; ++character)
        font->chars.push_back({.p0 = {0, 1}, .p1 = {0.5f, 0}, .advance = 0.625f});
    return font;
}

class spkTextMeshTest : public testing::Test {
protected:
    Ref<GameOptions> options = New<GameOptions>();
    Ref<spkFontData> font = MakeFont();
    spkTextMesh* mesh = GameObject::Create("Text")->AddComponent<spkTextMesh>();

    spkTextMeshTest() {
        options->m_currentLanguage = GameOptions::TombrelSupportedLanguages::ENGLISH;
        GameManager::SetOptions(options);
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        mesh->SetFont(font);
        mesh->SetMaxChars(20);
        mesh->SetInlineStyling(true);
        mesh->SetFormatting(true);
    }
    // The options are shared through GameManager and must not reach the next test.
    ~spkTextMeshTest() override { GameManager::SetOptions(nullptr); }

    // The quads lie in the order of the text, so character 2 begins at vertex 8.
    const std::vector<Vertex>& Vertices() const { return mesh->GetComponent<MeshRenderer>()->mesh->Vertices(); }
    // The lower left corner of a character.
    Vector2 PlaceOf(int character) const { return Vertices()[character * 4 + 2].position; }
    Color32 ColorOf(int character, int corner = 0) const { return Vertices()[character * 4 + corner].color; }
    void Show(const std::string& text) {
        mesh->SetText(text);
        mesh->Commit();
    }
};
}  // namespace

TEST_F(spkTextMeshTest, BreaksLines) {
    mesh->SetWordWrapWidth(40);  // four characters
    // The width of 40 equals 2.5 units, or four advances of 0.625. A space stays at the end of the
    // line it breaks, a long word is cut after its fourth character, and an exclamation mark may
    // hang over the edge. Colour commands take no width, "^^" counts as one character, and a break
    // in the text starts the count anew, so "b cd" still fits.
    const std::pair<const char*, const char*> cases[] = {{"ab cd", "ab \ncd"},   {"ab c", "ab c"},
                                                         {"abcdef", "abcd\nef"}, {"abcd!ef", "abcd!\nef"},
                                                         {"a\nb cd", "a\nb cd"}, {"ab ^cF00Fcd", "ab \n^cF00Fcd"},
                                                         {"a^^b c", "a^^b \nc"}};
    for (auto [text, lines] : cases) {
        Show(text);
        EXPECT_EQ(mesh->FormattedText(), lines);
    }
}

TEST_F(spkTextMeshTest, AnchorsLines) {
    // "ab" is 1.25 wide and "c" 0.625, the last advance included, and both lines together are 2
    // high. Centred, the lines therefore begin at -0.625 and -0.3125, and their lower edges lie at
    // 0 and -1.
    struct {
        TextAnchor anchor;
        Vector2 first, second;
    } cases[] = {{TextAnchor::LowerLeft, {0, 1}, {0, 0}},
                 {TextAnchor::MiddleCenter, {-0.625f, 0}, {-0.3125f, -1}},
                 {TextAnchor::UpperRight, {-1.25f, -1}, {-0.625f, -2}}};
    for (auto [anchor, first, second] : cases) {
        mesh->SetAnchor(anchor);
        Show("ab\nc");
        EXPECT_EQ(PlaceOf(0), first) << ToText(anchor);
        // The line break gets no quad, which makes "c" number 2.
        EXPECT_EQ(PlaceOf(2), second) << ToText(anchor);
    }
    // The anchor is still UpperRight from the last case, so the box reaches from (-1.25, -2) to
    // (0, 0).
    EXPECT_EQ(mesh->GetEstimatedMeshBoundsForString("ab\nc"), Bounds({-0.625f, -1}, {1.25f, 2}));
    EXPECT_EQ(mesh->NumTotalCharacters(), 3);
}

TEST_F(spkTextMeshTest, ColoursByCommands) {
    // After ^c each channel has one digit, so F00F is opaque red. ^G takes two colours of eight
    // digits, here green for corner 0 and blue for corner 3. The characters are a, b, c, ^ and d,
    // which makes five.
    Show("a^cF00Fb^G00FF00FF0000FFFFc^^d^cF0");
    EXPECT_EQ(ColorOf(0), Color32(255, 255, 255));
    EXPECT_EQ(ColorOf(1), Color32(255, 0, 0));
    EXPECT_EQ(ColorOf(2, 0), Color32(0, 255, 0));
    EXPECT_EQ(ColorOf(2, 3), Color32(0, 0, 255));
    EXPECT_EQ(mesh->NumTotalCharacters(), 5);
    // Quad 10 lies beyond the five characters and shows the colour that the unfinished command
    // left.
    EXPECT_EQ(ColorOf(10), Color32(255, 0, 255));  // the command was cut off

    // The mesh's own colour tints the commands too: white from FFFF loses its red.
    mesh->SetColor({0, 1, 1, 1});
    Show("a^cFFFFb");
    EXPECT_EQ(ColorOf(1), Color32(0, 255, 255));
}

TEST_F(spkTextMeshTest, ShowsPartOfTheText) {
    // With 1, quads 0 and 1 are both opaque. Hidden characters keep their quads and only lose
    // their alpha.
    mesh->visibleCharacters = 1;
    Show("abc");
    EXPECT_EQ(ColorOf(1).a, 255);
    EXPECT_EQ(ColorOf(2).a, 0);
    mesh->visibleCharacters = 2;
    // Changing the field alone doesn't rebuild the colours; the commit does.
    mesh->Commit();
    EXPECT_EQ(ColorOf(2).a, 255);
    mesh->SetMaxChars(2);
    Show("abc");
    // Two characters of four vertices; the third is dropped.
    EXPECT_EQ(Vertices().size(), 8);
    EXPECT_EQ(mesh->NumDrawnCharacters(), 2);
}

TEST_F(spkTextMeshTest, BuildsOnceAFrame) {
    RunFrames();
    mesh->SetText("abc");
    mesh->SetText("ab");
    // Neither text has been built yet, so the quad still lies at the origin.
    EXPECT_EQ(PlaceOf(1), Vector2());
    RunFrames();
    EXPECT_EQ(PlaceOf(1), Vector2(0.625f, 0));
    // The later text won: "ab" has no third character.
    EXPECT_EQ(PlaceOf(2), Vector2());
}

TEST_F(spkTextMeshTest, MovesMarkedRanges) {
    mesh->supportsWooblyText = true;
    mesh->SetWordWrapWidth(40);
    // Only complete marks are taken out; one without its closing brace stays as text.
    EXPECT_EQ(mesh->GetStrippedWoobleString("{wb}x{w} {wy"), "x {wy");
    // Must come before Show, as it strips the marks and remembers which characters they held.
    std::string text = mesh->PreprocessWoobleSignifiers("ab cd {wq}efg{w}");
    EXPECT_EQ(text, "ab cd efg");
    Show(text);
    ASSERT_EQ(mesh->FormattedText(), "ab \ncd \nefg");
    // The first one starts at once, the others later; the quads have no line breaks among them.
    auto heights = [this] {
        std::vector<float> found;
        // Quads 5 to 8 are the space after "cd", then e, f and g. The space is outside the range
        // and keeps the height of the second line, 1; the others rest at 0 until their turn comes.
        for (int i = 5; i < 9; ++i) found.push_back(PlaceOf(i).y);
        return found;
    };
    RunFrames(4);
    EXPECT_EQ(heights()[0], 1);
    EXPECT_NE(heights()[1], 0);
    EXPECT_EQ(heights()[2], 0);
    EXPECT_EQ(heights()[3], 0);
    RunFrames(10);
    EXPECT_NE(heights()[3], 0);
}

TEST_F(spkTextMeshTest, HoldsPictures) {
    Show("a[sprite \"xbone_a\"]b");
    ASSERT_EQ(mesh->transform()->ChildCount(), 1);
    const Transform* button = mesh->transform()->Child(0);
    EXPECT_EQ(button->GetComponent<spkBaseSprite>()->CurrentSprite()->name, "xbone_a");
    EXPECT_EQ(Vector2(button->LocalPosition()), Vector2(0.625f, 0));
    // The picture counts as one character, so "b" is number 2. It stands after the advance of "a"
    // and the picture's own width of 0.6875.
    EXPECT_EQ(PlaceOf(2), Vector2(0.625f + 0.6875f, 0));
    mesh->visibleCharacters = 0;
    mesh->Commit();
    EXPECT_FALSE(button->GetComponent<Renderer>()->IsEnabled());
    Show("ab");
    // The old picture is gone only after a frame has passed.
    RunFrames();
    EXPECT_EQ(mesh->transform()->ChildCount(), 0);
}

TEST_F(spkTextMeshTest, TakesTheFontOfTheLanguage) {
    options->m_currentLanguage = GameOptions::TombrelSupportedLanguages::CHINESE;
    Show("你好");
    EXPECT_EQ(mesh->font(), Resources::Load<spkFontData>("Fonts/Drawn"));
    EXPECT_GT(PlaceOf(1).x, 0.5f);
    options->m_currentLanguage = GameOptions::TombrelSupportedLanguages::ENGLISH;
    // The mesh has to remember the font it was given while the language's font stands in for it,
    // or there would be nothing to return to.
    Show("Hi");
    EXPECT_EQ(mesh->font(), font);
    Ref<spkFontData> other = MakeFont();  // as who speaks another tongue has
    mesh->SetFont(other);
    Show("Ho");
    EXPECT_EQ(mesh->font(), other);
}
