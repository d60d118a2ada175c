/*
 * Checks how labels measure, break, shrink and cut their text, by asking for carets, areas and
 * preferred sizes instead of comparing pixels. Expected values come from the margins and from
 * sizes measured earlier in the same test, so they hardly depend on the font. The smallest
 * readable size is a setting shared by all labels, so the tests that raise it put it back to 0
 * before they end.
 */
#include "engine/widgets/Label.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/widgets/SmallScreens.h"

TEST(LabelTest, FindsCharactersByPlaceAndPlacesByCharacter) {
    TestCanvas test("{name: Field, components: [Label: {size: [200, 300], fontSize: 20, margins: [10, 10, 10, 10]}]}");
    auto* label = test.root->gameObject()->GetComponent<Label>();
    for (Alignment alignment : {Alignment::UpperLeft, Alignment::MiddleCenter, Alignment::LowerRight}) {
        label->SetAlignment(alignment);
        label->SetText("Words that go on for more than a line\nand <b>then</b> 中文");
        // Lies left of and above everything in the label, so that the first caret passes the
        // comparison.
        Vector2 last(-1000, 1000);
        for (size_t offset = 0; offset <= label->text.size(); ++offset) {
            // Inside a tag the next '>' comes before the next '<'. If neither follows, both
            // searches give npos and the offset counts as text. The '<' itself needs the check
            // below, which also skips the later bytes of a UTF-8 character, since no caret belongs
            // there.
            bool isWithinTag = label->text.find('<', offset) > label->text.find('>', offset);
            if (isWithinTag || label->text[offset] == '<' || (label->text[offset] & 0xc0) == 0x80) continue;
            Rect caret = label->CaretAt(offset);
            EXPECT_EQ(label->OffsetAt(caret.Center()), offset);
            // Carets follow the order of reading: further right, or on a lower line, as y grows
            // upwards.
            EXPECT_TRUE(caret.y < last.y || caret.x > last.x) << offset;
            last = caret.Min();
        }
    }
    label->SetText("");
    Rect caret = label->CaretAt(0);
    // The alignment is still LowerRight from the last round: half the width of 200 less the margin
    // of 10.
    EXPECT_EQ(caret.x, 90);  // at the right, where the text will begin
    EXPECT_GT(caret.height, 20);
    EXPECT_EQ(label->OffsetAt({0, 0}), 0u);
}

TEST(LabelTest, TellsTheRoomThatItNeeds) {
    TestCanvas test("{name: Line, components: [Label: {size: [150, 10], fontSize: 20, margins: [5, 3, 5, 3]}]}");
    auto* label = test.root->gameObject()->GetComponent<Label>();
    label->SetText("word");
    // The margins take 3 + 3 of the height and 5 + 5 of the width. Six words also have spaces
    // between them, so they need more than six times the bare width of one.
    float line = label->PreferredHeight() - 6, width = label->PreferredWidth();
    label->SetText("word word word word word word");
    EXPECT_GE(label->PreferredHeight(), 2 * line + 6);
    EXPECT_GT(label->PreferredWidth(), 6 * (width - 10));
    // The preferred width includes the margins, so at exactly this width the text has to fit on
    // one line again.
    label->SetWidth(label->PreferredWidth());
    EXPECT_EQ(label->PreferredHeight(), line + 6);
}

TEST(LabelTest, EndsWhatAPlayerWroteWhereItsRoomEnds) {
    TestCanvas test(
        "{name: Name, components: [Label: {size: [150, 30], fontSize: 20, smallestSize: 14, wraps: false, hasTags: "
        "false}]}");
    auto* label = test.root->gameObject()->GetComponent<Label>();
    for (const char* name :
         {"Anna", "A name that goes on and on without an end", "一二三四五六七八九十一二三四五六七八九十"}) {
        label->SetText(name);
        const std::vector<Rect> areas = label->AreasOf(0, label->text.size());
        ASSERT_EQ(areas.size(), 1u);
        EXPECT_LE(areas[0].width, 150) << name;
        // A short name keeps its full width, and a long one may be cut but has to use at least 130
        // of the 150.
        EXPECT_GE(areas[0].width, std::min(label->PreferredWidth(), 130.0f)) << name;
    }
}

TEST(LabelTest, GrowsOnSmallScreensAsFarAsThereIsRoom) {
    TestCanvas test("{name: Root, components: [Label: {size: [400, 60], fontSize: 20, text: Short}]}");
    auto* label = test.root->gameObject()->GetComponent<Label>();
    auto height = [&] { return label->AreasOf(0, 1).front().height; };
    const float written = height();
    ReadableText::SetSmallestSize(30);
    // From a font size of 20 to 30 is a factor of 1.5, and one line has room for that.
    EXPECT_NEAR(height(), written * 1.5f, 2);
    label->SetText("Long enough to fill this line, and then a good part of the next");
    // Two lines of size 30 don't fit into a height of 60, so this text grows little, but never
    // below its written size.
    EXPECT_LT(height(), written * 1.2f);
    EXPECT_GE(height(), written);
    ReadableText::SetSmallestSize(0);
}

TEST(LabelTest, EndsNamesEarlyBeforeTheyGetTooSmallToRead) {
    TestCanvas test(
        "{name: Root, components: [Label: {size: [200, 60], wraps: false, hasTags: false, smallestSize: 8}]}");
    auto* label = test.root->gameObject()->GetComponent<Label>();
    label->SetText("Short");
    auto height = [&] { return label->AreasOf(0, 1).front().height; };
    const float written = height();
    ReadableText::SetSmallestSize(32);
    label->SetText("Wilhelmina of the Long Stairs");
    // Although smallestSize would allow 8, the name keeps its height and is cut to the width
    // instead.
    EXPECT_NEAR(height(), written, 1);
    EXPECT_LE(label->AreasOf(0, label->text.size()).front().width, 200);
    ReadableText::SetSmallestSize(0);
    // The same text shrinks as soon as the setting is gone, without being set again.
    EXPECT_LT(height(), written * 0.8f);
}
