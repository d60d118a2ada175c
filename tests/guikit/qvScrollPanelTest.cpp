/*
 * Checks a scroll panel together with its scrollbar: the range of scrolling, input by wheel, drag,
 * touch and thumb, the automatic layout, and long lists shown with a few reused rows. Most tests
 * share one list whose content is 300 pixels high in a view of 100, so its scroll position runs
 * from 0 to 200. Position and bar must agree, whichever of the two was moved. Mouse helpers run a
 * frame each, because input takes effect only when a frame sees it.
 */
#include "guikit/qvScrollPanel.h"

#include <gmock/gmock.h>

#include "TestGui.h"
#include "engine/input/Input.h"
#include "engine/platform/Screen.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollbar.h"

using testing::ElementsAre;

namespace {
// A panel of 100 by 100 pixels that scrolls down through 10 rows, with its bar beside it.
struct ScrollingList {
    TestGui gui;
    qvScrollbar* bar = gui.Add<qvScrollbar>("Bar", {100, 0}, {20, 100});
    qvPanel* track = gui.Add<qvPanel>("Track", {0, 0}, {20, 100}, bar);
    qvPanel* thumb = gui.Add<qvPanel>("Thumb", {0, 0}, {20, 20}, track);
    qvScrollPanel* panel = gui.Add<qvScrollPanel>("List", {0, 0}, {100, 100});

    explicit ScrollingList(int rows = 10) {
        bar->orientation = panel->wheelDirection = qvControlOrientation::Vertical;
        bar->track = track;
        bar->thumb = thumb;
        panel->flowDirection = qvScrollPanelLayoutDirection::Vertical;
        panel->autoLayout = true;
        panel->vertScroll = bar;
        for (int i = 0; i < rows; ++i) gui.Add<qvPanel>("Row", {0, 0}, {100, 30}, panel);
        RunFrames(2);
    }
    // Measured from the top of the view, so it shrinks as the list scrolls: row 9 is at 270 at
    // first, and at 70 when scrolled by 200.
    float Top(int row) const { return panel->Controls()[row]->RelativePosition().y; }
};

void MoveMouse(float x, float y) {
    InputFeed::MoveMouse({x, 720 - y});
    RunFrames();
}
void Press(bool isDown) {
    InputFeed::MouseButton(0, isDown);
    RunFrames();
}

// Shows a number of a list.
class NumberTile : public Component, public IQVVirtualScrollingTile {
public:
    int number = -1;
    void OnScrollPanelItemVirtualize(const AnyValue& item) override { number = *item.To<int>(); }
    qvPanel* GetQvPanel() override { return GetComponent<qvPanel>(); }
};
CLASS(NumberTile, Component);
}  // namespace

TEST(qvScrollPanelTest, ScrollsWithinItsContent) {
    ScrollingList list;
    EXPECT_EQ(list.Top(9), 270);
    list.panel->ScrollToBottom();
    EXPECT_EQ(list.panel->ScrollPosition(), Vector2(0, 200));
    EXPECT_EQ(list.Top(9), 70);
    EXPECT_EQ(list.bar->Value(), 200);
    // Row 1 lies above the view, so it is brought to the upper edge and no further.
    list.panel->ScrollIntoView(list.panel->Controls()[1]);
    EXPECT_EQ(list.Top(1), 0);
    // Row 4 spans 90 to 120 now, so scrolling by 20 is enough to bring it to the lower edge.
    list.panel->ScrollIntoView(list.panel->Controls()[4]);
    EXPECT_EQ(list.Top(4), 70);

    // The padding adds to the content: 10 + 300 + 20 makes 330, the end is at 230, and the last
    // row stops 20 above the edge.
    list.panel->SetScrollPadding({0, 0, 10, 20});
    list.panel->ScrollToTop();
    EXPECT_EQ(list.Top(0), 10);
    list.panel->ScrollToBottom();
    EXPECT_EQ(list.Top(9), 50);
    // A hidden row takes no room, so the content shrinks to 300 and the end moves back to 200.
    list.panel->Controls()[9]->Hide();
    EXPECT_EQ(list.panel->GetMaxScrollPositionDimensions(), Vector2(0, 200));
    EXPECT_EQ(list.Top(8), 50);

    ScrollingList shortOne(2);
    shortOne.panel->ScrollToBottom();
    EXPECT_EQ(shortOne.Top(0), 0);
    EXPECT_FALSE(shortOne.thumb->IsVisible());
}

TEST(qvScrollPanelTest, FollowsMouseFingersAndScrollbar) {
    ScrollingList list;
    // The wheel waits until the frame in MoveMouse, which brings the mouse over the panel at the
    // same time.
    InputFeed::MouseWheel(-1);
    MoveMouse(50, 50);
    EXPECT_EQ(list.panel->ScrollPosition().y, 1);  // as the bar says
    list.bar->SetIncrementAmount(20);
    InputFeed::MouseWheel(-1);
    RunFrames();
    EXPECT_EQ(list.panel->ScrollPosition().y, 21);

    Press(true);
    // Four pixels are too few for a drag. They are not made up for later either: the next move
    // adds its own 10 only.
    MoveMouse(50, 46);
    EXPECT_EQ(list.panel->ScrollPosition().y, 21);
    MoveMouse(50, 36);
    EXPECT_EQ(list.panel->ScrollPosition().y, 31);
    list.panel->SetUseScrollMomentum(true);
    MoveMouse(50, 16);
    Press(false);
    float released = list.panel->ScrollPosition().y;
    RunFrames(5);
    EXPECT_GT(list.panel->ScrollPosition().y, released + 10);

    list.panel->ScrollToTop();
    // The view shows 100 of 300 pixels, so the thumb takes a third of the track.
    EXPECT_NEAR(list.thumb->Height(), 33, 1);
    MoveMouse(110, 10);
    Press(true);
    // The thumb has about 67 pixels of track for 200 of scrolling, so one pixel moves the list by
    // 3.
    MoveMouse(110, 11);
    EXPECT_NEAR(list.panel->ScrollPosition().y, 3, 1);  // the thumb stays in the hand
    MoveMouse(110, 90);
    EXPECT_EQ(list.panel->ScrollPosition().y, 200);
    Press(false);
    // The thumb is at the lower end, so this press hits the bare track above it.
    MoveMouse(110, 5);
    Press(true);
    Press(false);
    EXPECT_EQ(list.panel->ScrollPosition().y, 100);  // a page
}

static int s_clicks;
static void CountClick(qvControl*, qvMouseEventArgs*) { ++s_clicks; }

TEST(qvScrollPanelTest, AThumbThatTapsADriftingRowClicksItAndOneThatDragsScrolls) {
    constexpr int kPhone = 405;
    Screen::SetDotsPerInch(kPhone);
    ScrollingList list;
    list.panel->Controls()[1]->Click.Add<&CountClick>();
    // The touch starts at 45, within row 1. At 405 dots per inch 14 pixels are less than a
    // millimetre and still a tap. The second case therefore scrolls only by what follows them, 30
    // - 14 = 16, while the third goes beyond a tap with its first move and counts from the start:
    // 32.
    struct {
        std::vector<float> way;  // up the screen
        float scrolled;
        int clicks;
    } const cases[] = {{{6, 14}, 0, 1}, {{14, 30}, 16, 0}, {{30, 40, 32}, 32, 0}};
    for (const auto& at : cases) {
        s_clicks = 0;
        list.panel->ScrollToTop();
        RunFrames();
        InputFeed::TouchDown(0, {50, 720 - 45});
        RunFrames();
        for (const float y : at.way) {
            InputFeed::TouchMove(0, {50, 720 - 45 + y});
            RunFrames();
        }
        EXPECT_EQ(list.panel->ScrollPosition().y, at.scrolled);
        InputFeed::TouchUp(0);
        RunFrames();
        EXPECT_EQ(s_clicks, at.clicks) << at.scrolled;
    }
    // The density belongs to the whole screen and would otherwise reach the tests that run after
    // this one.
    Screen::SetDotsPerInch(0);
}

TEST(qvScrollPanelTest, LinesItsControlsUp) {
    TestGui gui;
    auto* panel = gui.Add<qvScrollPanel>("Panel", {0, 0}, {100, 100});
    for (int i = 0; i < 3; ++i) gui.Add<qvPanel>("Box", {3, 7}, {40, 20}, panel);
    auto places = [&] {
        std::vector<Vector2> result;
        for (qvControl* control : panel->Controls()) result.emplace_back(control->RelativePosition());
        return result;
    };
    RunFrames(2);
    // Without automatic layout the boxes stay stacked and only move from (3, 7) to the corner.
    EXPECT_THAT(places(), ElementsAre(Vector2(0, 0), Vector2(0, 0), Vector2(0, 0)));
    panel->SetWrapLayout(true);
    panel->SetAutoLayout(true);
    EXPECT_THAT(places(), ElementsAre(Vector2(0, 0), Vector2(40, 0), Vector2(0, 20)));
    // Left and top padding also serve as gaps: the second box is at 5 + 40 + 5 = 50, the second
    // row at 5 + 20 + 5 = 30.
    panel->SetFlowPadding({5, 0, 5, 0});
    EXPECT_THAT(places(), ElementsAre(Vector2(5, 5), Vector2(50, 5), Vector2(5, 30)));
    panel->Controls()[0]->Hide();
    EXPECT_EQ(places()[2], Vector2(50, 5));
}

TEST(qvScrollPanelTest, ShowsLongListsWithFewRows) {
    ScrollingList list(0);
    ExpectError("Virtual scrolling not enabled for this qvScrollPanel: List");
    list.panel->Virtualize(std::vector<int>{1});
    EXPECT_TRUE(list.panel->Controls().empty());

    auto* tile = list.gui.Add<qvPanel>("Tile", {0, 0}, {50, 20});
    tile->gameObject()->AddComponent<NumberTile>();
    std::vector<int> numbers(100);
    for (int i = 0; i < 100; ++i) numbers[i] = i;
    list.panel->Virtualize(numbers, tile);
    // Kept as a reference to see the same tiles change through the later calls with ints.
    auto& rows = list.panel->GetVirtualScrollData<int>()->Tiles;
    // Five tiles of 20 fill the view, and two more cover rows that are cut at its edges.
    EXPECT_EQ(rows.size(), 7u);
    // The numbers in view, by their places.
    auto shown = [&] {
        std::map<float, int> result;
        for (IQVVirtualScrollingTile* row : rows) {
            // Adding zero turns a rounded -0 into 0.
            float top = std::round(row->GetQvPanel()->RelativePosition().y) + 0.0f;
            // Spare tiles wait outside the view, and their numbers do not matter.
            if (top > -20 && top < 100) result[top] = static_cast<NumberTile*>(row)->number;
        }
        return result;
    };
    using Rows = std::map<float, int>;
    EXPECT_EQ(shown(), (Rows{{0, 0}, {20, 1}, {40, 2}, {60, 3}, {80, 4}}));
    // Item 2 belongs at 40 and so appears at 40 - 50 = -10, half cut off.
    list.panel->SetScrollPosition({0, 50});
    EXPECT_EQ(shown(), (Rows{{-10, 2}, {10, 3}, {30, 4}, {50, 5}, {70, 6}, {90, 7}}));
    list.panel->ScrollToBottom();
    EXPECT_EQ(list.panel->ScrollPosition().y, 1900);
    EXPECT_EQ(shown(), (Rows{{0, 95}, {20, 96}, {40, 97}, {60, 98}, {80, 99}}));
    // Back up by less than a view: item 91 belongs at 1820, which is 10 above the edge.
    list.panel->SetScrollPosition({0, 1830});
    EXPECT_EQ(shown(), (Rows{{-10, 91}, {10, 92}, {30, 93}, {50, 94}, {70, 95}, {90, 96}}));
    // The shorter list drops tiles it cannot fill and returns to the top, as its 60 pixels fit the
    // view.
    list.panel->Virtualize(std::vector<int>{7, 8, 9});
    EXPECT_EQ(shown(), (Rows{{0, 7}, {20, 8}, {40, 9}}));
    EXPECT_EQ(rows.size(), 3u);
    list.panel->Virtualize(std::vector<float>{5});
    RunFrames();
    EXPECT_EQ(list.panel->Controls().size(), 3u);  // one row, and the two ends
}
