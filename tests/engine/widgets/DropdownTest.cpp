/*
 * Drives a dropdown with touches, direct calls and the selection, then reads back its value, its
 * label and its popup. The fixture builds the same window anew for each test, with the choice at
 * the centre of the screen and a button far below it. Input is fed first and frames run
 * afterwards, so that the widgets have seen it before a test looks.
 */
#include "engine/widgets/Dropdown.h"

#include <gtest/gtest.h>

#include "TestCanvas.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"

namespace {
int s_clicks = 0;
void CountClick() { ++s_clicks; }

class DropdownTest : public testing::Test {
protected:
    static void Tap(Vector2 point) {
        InputFeed::TouchDown(0, point);
        RunFrames();
        InputFeed::TouchUp(0);
        RunFrames(2);
    }

    TestCanvas test{R"(
name: Window
components: [LayoutRect]
children:
  - name: Choice
    components: [Image: {size: [200, 50]}, Dropdown: {options: [A, B, C, D, E, F], label: ./Text, popup: ./Popup, list: ./Popup/List, row: ./Row}]
    children:
      - {name: Text, components: [Label]}
      - {name: Row, components: [Image: {size: [180, 50]}, Button, DropdownRow: {label: ./Text}], children: [{name: Text, components: [Label]}]}
      - name: Popup
        components: [Image: {size: [200, 220]}]
        children: [{name: List, components: [LayoutRect: {anchorMin: [0, 0], anchorMax: [1, 1], size: [0, -20]}, ClipArea, ScrollList]}]
  - {name: Below, components: [Image: {size: [400, 40], anchoredPosition: [0, -300]}, Button]}
)"};
    // The lookups need the finished tree, so test has to stay declared above them.
    Dropdown* dropdown = test.Find<Dropdown>("Choice");
    Image* popup = test.Find<Image>("Choice/Popup");
    const Vector2 center{640, 360};
};
}  // namespace

TEST_F(DropdownTest, AListOpensToChooseFrom) {
    EXPECT_FALSE(dropdown->IsOpen());
    Tap(center);
    ASSERT_TRUE(dropdown->IsOpen());
    EXPECT_EQ(popup->Height(), 220);
    // It is 25 to the lower edge of the choice, 10 to the list inside the popup, and 125 are two
    // and a half rows of 50: the middle of the third row, index 2.
    Tap(center - Vector2(0, 25 + 10 + 125));
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(dropdown->value, 2);
    EXPECT_EQ(dropdown->label->text, "C");

    // A press beside the list closes it and does nothing else.
    auto* below = test.Find<Button>("Below");
    below->OnClick.Add<&CountClick>();
    Tap(center);
    Tap({500, 60});
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(s_clicks, 0);
    Tap({500, 60});
    EXPECT_EQ(s_clicks, 1);

    // Index 3 lies beyond the single option, which is shown all the same. One row of 50 and the 20
    // around the list make the height of 70 below.
    dropdown->SetOptions({"only"}, 3);
    EXPECT_EQ(dropdown->label->text, "only");
    Tap(center);
    EXPECT_EQ(popup->Height(), 70);
}

TEST_F(DropdownTest, OpensAboveWhereThereIsNoRoomBelow) {
    // The lower edge is now at 360 - 250 - 25 = 85, too low for a popup of 220.
    dropdown->GetComponent<Image>()->SetAnchoredPosition({0, -250});
    dropdown->Open();
    EXPECT_TRUE(popup->Contains({640, 110 + 25 + 5}));
    dropdown->Close();
    dropdown->GetComponent<Image>()->SetAnchoredPosition({0, 250});
    dropdown->Open();
    EXPECT_TRUE(popup->Contains({640, 610 - 25 - 5}));
}

TEST_F(DropdownTest, ThePadChoosesWithoutLeavingTheList) {
    Selection::Select(dropdown);
    Selection::Current()->Submit();
    RunFrames();
    // Ten moves are more than the six options, so the selection has to stop at index 5 instead of
    // wrapping around.
    for (int i = 0; i < 10; ++i) {
        Selection::Move({0, -1});
        RunFrames(30);
    }
    Selection::Current()->Submit();
    EXPECT_EQ(dropdown->value, 5);
    EXPECT_EQ(Selection::Current(), dropdown);
}
