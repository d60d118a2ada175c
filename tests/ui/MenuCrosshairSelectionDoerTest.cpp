#include "ui/MenuCrosshairSelectionDoer.h"

#include <gtest/gtest.h>

#include "../guikit/TestGui.h"
#include "guikit/qvButton.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "ui/UIKeyControls.h"

// Nowhere stay more flames than at the button that has the focus, however it came there.
TEST(MenuCrosshairSelectionDoerTest, FollowsTheFocus) {
    TestGui gui;
    GameManager::INVARIANT_DELTA_TIME = 1 / 60.0f;
    std::vector<qvButton*> buttons;
    for (int i = 0; i < 2; ++i)
        buttons.push_back(As<qvButton>(gui.manager->AddPrefab(OrvikResources::Load("HUD/MenuButton"))));
    buttons[0]->GetComponent<UIKeyControls>()->down = buttons[1];
    RunFrames(2);
    auto flames = [&] {
        RunFrames(2);
        return Format("{0} {1}", buttons[0]->Controls().size(), buttons[1]->Controls().size());
    };
    buttons[0]->Focus();
    EXPECT_EQ(flames(), "2 0");
    buttons[1]->Focus();  // as the mouse does
    EXPECT_EQ(flames(), "0 2");
    buttons[0]->Focus();
    buttons[0]->GetComponent<UIKeyControls>()->OnNewControlSelected(buttons[1]);
    buttons[1]->Focus();
    RunFrames(60);  // they glide
    EXPECT_EQ(flames(), "0 2");
    buttons[1]->Unfocus();
    EXPECT_EQ(flames(), "0 0");
}
