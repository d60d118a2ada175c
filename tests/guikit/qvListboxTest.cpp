/*
 * Checks lists and the dropdowns that open them: selection, scrolling, cutting at the edges, and
 * the ways in which a popup opens and closes. Rows are 25 pixels high, and most of the expected
 * numbers follow from that. Key hands a key straight to a control, while Click goes through the
 * input manager and needs a frame for each of its steps. Choices are collected in the static
 * s_chosen, so tests that read it clear it first.
 */
#include "guikit/qvListbox.h"

#include <gmock/gmock.h>

#include "TestGui.h"
#include "engine/input/Input.h"
#include "engine/input/KeyCode.h"
#include "guikit/qvButton.h"
#include "guikit/qvDropdown.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvScrollbar.h"

using testing::ElementsAre;

namespace {
std::vector<int> s_chosen;
void NoteChoice(qvControl* control, int index) { s_chosen.push_back(index); }

void Key(qvControl* control, KeyCode key) {
    control->OnKeyDown(New<qvKeyEventArgs>(control, key, false, false, false));
}
Vector2 OnScreen(float x, float y) { return {x, 720 - y}; }
void Click(float x, float y) {
    InputFeed::MoveMouse(OnScreen(x, y));
    RunFrames();
    InputFeed::MouseButton(0, true);
    RunFrames();
    InputFeed::MouseButton(0, false);
    RunFrames();
}
std::vector<std::string> Letters(int count) {
    std::vector<std::string> result;
    for (int i = 0; i < count; ++i) result.emplace_back(1, static_cast<char>('a' + i));
    return result;
}
}  // namespace

TEST(qvListboxTest, ScrollsToWhatIsSelected) {
    TestGui gui;
    auto* list = gui.Add<qvListbox>("List", {0, 0}, {100, 100});
    list->SetItems(Letters(10));
    list->SetSelectedIndex(20);
    // Index 20 is past the end and becomes the last one, 9. Ten rows are 250 high, so the list
    // scrolls by 250 - 100 = 150.
    EXPECT_EQ(list->SelectedItem(), "j");
    EXPECT_EQ(list->ScrollPosition(), 150);
    Key(list, KeyCode::DownArrow);
    Key(list, KeyCode::PageUp);
    // Down has no effect on the last row. A page is 100 / 25 = 4 rows, so 9 becomes 5, whose upper
    // edge is at 5 * 25 = 125.
    EXPECT_EQ(list->SelectedIndex(), 5);
    EXPECT_EQ(list->ScrollPosition(), 125);
    Key(list, KeyCode::Home);
    EXPECT_EQ(list->ScrollPosition(), 0);
    list->SetSelectedValue("nothing");
    EXPECT_EQ(list->SelectedIndex(), -1);
    list->SetItems(Letters(2));
    list->SetScrollPosition(30);
    // Two rows are 50 high and fit into the list, so there is nothing to scroll.
    EXPECT_EQ(list->ScrollPosition(), 0);
}

TEST(qvListboxTest, FingersChooseOrScroll) {
    TestGui gui;
    s_chosen.clear();
    auto* list = gui.Add<qvListbox>("List", {0, 0}, {100, 100});
    list->SetItems(Letters(10));
    list->ItemClicked.Add<&NoteChoice>();
    RunFrames(2);
    auto touch = [&](float from, float to) {
        InputFeed::TouchDown(0, OnScreen(50, from));
        RunFrames();
        // A tap sends no move at all, while a drag sends one in a frame of its own.
        if (from != to) InputFeed::TouchMove(0, OnScreen(50, to));
        RunFrames();
        InputFeed::TouchUp(0);
        RunFrames();
    };
    touch(30, 30);
    touch(90, 40);
    EXPECT_NEAR(list->ScrollPosition(), 50, 1);
    touch(30, 35);
    // 30 / 25 gives row 1. The long drag chooses nothing but scrolls by 50, so the last touch,
    // which moves too little to scroll, meets (50 + 30) / 25, row 3.
    EXPECT_THAT(s_chosen, ElementsAre(1, 3));
}

TEST(qvListboxTest, ItemsAreCutAtTheEdge) {
    TestGui gui;
    auto* list = gui.Add<qvListbox>("List", {0, 0}, {100, 100});
    list->SetListPadding({0, 0, 10, 10});
    list->SetItemHighlight("plain");
    list->SetItems(Letters(10));
    list->SetSelectedIndex(0);
    list->SetScrollPosition(5);
    const qvRenderData& data = *list->RenderMultiple()[0];
    ASSERT_EQ(data.Vertices.size(), 4u);
    float pixel = list->PixelsToUnits();
    // Row 0 would reach from 5 to 30 after scrolling, but the padding cuts it at 10. Lost are 5 of
    // 25 pixels.
    EXPECT_NEAR(data.Vertices[0].y / pixel, -10, 0.01f);
    EXPECT_NEAR(data.Vertices[2].y / pixel, -30, 0.01f);
    // The uncut picture runs from 0.8 to 1, and a fifth of that 0.2 is 0.04.
    EXPECT_NEAR(data.UV[0].y, 0.96f, 0.001f);  // a fifth less of the picture
    EXPECT_NEAR(data.UV[2].y, 0.8f, 0.001f);
}

TEST(qvDropdownTest, ChoosesFromAList) {
    TestGui gui;
    s_chosen.clear();
    auto* dropdown = gui.Add<qvDropdown>("Dropdown", {100, 100}, {100, 30});
    dropdown->SetItems(Letters(5));
    dropdown->SelectedIndexChanged.Add<&NoteChoice>();
    RunFrames(2);
    Click(150, 110);
    ASSERT_TRUE(dropdown->Popup());
    // Five rows of 25 make 125, and the list hangs directly below the dropdown, at 100 + 30.
    EXPECT_EQ(dropdown->Popup()->Size(), Vector2(100, 125));
    EXPECT_EQ(Vector2(dropdown->Popup()->RelativePosition()), Vector2(100, 130));
    RunFrames(2);
    // This is 60 below the top of the list, and 60 / 25 gives row 2, "c".
    Click(150, 190);
    EXPECT_FALSE(dropdown->Popup());
    EXPECT_TRUE(dropdown->HasFocus());
    EXPECT_EQ(dropdown->SelectedValue(), "c");
    EXPECT_THAT(s_chosen, ElementsAre(0, 2));

    Click(150, 110);
    EXPECT_TRUE(dropdown->Popup());
    Click(150, 110);
    EXPECT_FALSE(dropdown->Popup());
    dropdown->OpenPopup();
    RunFrames(2);
    // A click outside closes the list without a choice.
    Click(600, 600);
    EXPECT_FALSE(dropdown->Popup());
    // Down moves the list on to "d" both times. Escape drops that and leaves "c", while Return
    // takes it.
    for (const auto& [key, chosen] : {std::pair(KeyCode::Escape, "c"), std::pair(KeyCode::Return, "d")}) {
        dropdown->OpenPopup();
        Key(dropdown->Popup(), KeyCode::DownArrow);
        Key(dropdown->Popup(), key);
        EXPECT_FALSE(dropdown->Popup());
        EXPECT_EQ(dropdown->SelectedValue(), chosen);
    }
}

TEST(qvDropdownTest, AButtonOpensAndClosesTheList) {
    TestGui gui;
    auto* dropdown = gui.Add<qvDropdown>("Dropdown", {100, 100}, {100, 30});
    auto* button = gui.Add<qvButton>("Button", {300, 100}, {30, 30});
    dropdown->SetItems(Letters(5));
    dropdown->SetTriggerButton(button);
    RunFrames(2);
    for (bool isOpen : {true, false, true}) {
        Click(310, 110);
        EXPECT_EQ(dropdown->Popup() != nullptr, isOpen);
    }
    // The press is on the button but the release is elsewhere, so it is no click. The list ends up
    // closed, and the next full click opens it as usual.
    InputFeed::MouseButton(0, true);
    RunFrames();
    InputFeed::MoveMouse(OnScreen(600, 600));
    RunFrames();
    InputFeed::MouseButton(0, false);
    RunFrames();
    EXPECT_FALSE(dropdown->Popup());
    Click(310, 110);
    EXPECT_TRUE(dropdown->Popup());
}

TEST(qvDropdownTest, ALongListScrollsAndFindsItsPlace) {
    TestGui gui;
    auto* bar = gui.Add<qvScrollbar>("Bar", {0, 0}, {20, 50});
    bar->SetOrientation(qvControlOrientation::Vertical);
    auto* dropdown = gui.Add<qvDropdown>("Dropdown", {100, 600}, {100, 30});
    dropdown->SetListScrollbar(bar);
    // Below the dropdown the list would end at 600 + 30 + 200 = 830, past the 720 of the screen,
    // so it opens above, at 600 - 200 = 400.
    dropdown->SetListPosition(qvDropdown::PopupListPosition::Automatic);
    dropdown->SetItems(Letters(10));
    RunFrames(2);
    dropdown->OpenPopup();
    RunFrames(2);
    qvListbox* list = dropdown->Popup();
    // The scrollbar takes 20 of the width of 100, and the height stops at 200 although ten rows
    // need 250.
    EXPECT_EQ(list->Size(), Vector2(80, 200));
    EXPECT_EQ(Vector2(list->RelativePosition()), Vector2(100, 400));
    ASSERT_TRUE(list->Scrollbar());
    // The list gets a scrollbar of its own, stretched to its height, and not the one that was
    // handed over.
    EXPECT_NE(list->Scrollbar(), bar);
    EXPECT_EQ(list->Scrollbar()->Height(), 200);
    list->Scrollbar()->SetValue(50);
    EXPECT_EQ(list->ScrollPosition(), 50);
}
