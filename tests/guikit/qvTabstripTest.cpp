/*
 * Checks that a tab strip and its page container stay in step, whether the selection comes from a
 * click, a key or a direct call, by gathering the changes in a list that is compared once at the
 * end.
 */
#include "guikit/qvTabstrip.h"

#include <gmock/gmock.h>

#include "TestGui.h"
#include "engine/input/KeyCode.h"
#include "guikit/qvButton.h"
#include "guikit/qvTabContainer.h"

using testing::ElementsAre;

namespace {
std::vector<int> s_selected;
void NoteSelection(qvControl* control, int index) { s_selected.push_back(index); }

void Key(qvControl* control, KeyCode key, bool isShiftHeld = false) {
    control->OnKeyDown(New<qvKeyEventArgs>(control, key, false, isShiftHeld, false));
}
}  // namespace

TEST(qvTabstripTest, TurnsThePagesOfItsContainer) {
    TestGui gui;
    s_selected.clear();
    auto* strip = gui.Add<qvTabstrip>("Strip", {0, 0}, {300, 30});
    auto* pages = gui.Add<qvTabContainer>("Pages", {0, 30}, {300, 200});
    pages->SetPadding({10, 10, 10, 10});
    auto* first = static_cast<qvButton*>(strip->AddTab("Guns"));
    first->SetSize({50, 30});
    strip->SetTabPages(pages);
    strip->AddTab("Items");
    auto* third = static_cast<qvButton*>(strip->AddTab(""));
    EXPECT_EQ(third->Text(), "Tab 3");
    EXPECT_EQ(third->Size(), first->Size());
    ASSERT_EQ(pages->Controls().size(), 3u);
    EXPECT_EQ(pages->Controls()[2]->Name(), "Tab Page 3");
    // The padding takes 10 from each side: 300 - 20 and 200 - 20.
    EXPECT_EQ(pages->Controls()[2]->Size(), Vector2(280, 180));
    RunFrames(2);

    strip->SelectedIndexChanged.Add<&NoteSelection>();
    auto shown = [&] {
        std::string result;
        for (qvControl* page : pages->Controls()) result += page->IsVisible() ? '+' : '-';
        return result;
    };
    third->DoClick();
    EXPECT_EQ(shown(), "--+");
    EXPECT_EQ(third->State(), qvButton::ButtonState::Focus);
    // 7 is cut to the last index, 2, and the right arrow finds nothing after it, so neither is
    // heard. Of the three steps back, two lead to 1 and 0 and the last stays at 0.
    strip->SetSelectedIndex(7);
    Key(strip, KeyCode::RightArrow);
    Key(strip, KeyCode::LeftArrow);
    Key(strip, KeyCode::Tab, true);
    Key(strip, KeyCode::LeftArrow);
    EXPECT_EQ(shown(), "+--");
    strip->SetSelectedIndex(-2);
    EXPECT_EQ(shown(), "---");
    EXPECT_THAT(s_selected, ElementsAre(2, 1, 0, -1));

    EXPECT_EQ(third->RelativePosition().x, 100);
    first->Hide();
    // A hidden tab gives up its 50 pixels at once, without a frame.
    EXPECT_EQ(third->RelativePosition().x, 50);
}
