/*
 * Opens windows over a running level and checks after each step whether touch input and the touch
 * camera are on. The controls follow the windows that are open at the moment, not the order of
 * opening and closing.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Camera.h"
#include "engine/input/Input.h"
#include "engine/input/TouchManager.h"
#include "run/OrvikResources.h"

// Each window gives back by itself what it takes.
TEST(TouchControlsTest, FollowWhatLiesAboveTheGame) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    RunFrames(5);
    InputFeed::TouchDown(0, {10, 10});  // they show for fingers only
    RunFrames(3);
    InputFeed::TouchUp(0);
    const TouchManager* touchManager = TouchManager::Instance();
    ASSERT_TRUE(touchManager);
    const auto state = [&] {
        // The switches are read a frame later, once they have followed the windows.
        RunFrames();
        return std::pair(touchManager->enableTouch, touchManager->touchCamera->IsEnabled());
    };
    using State = std::pair<bool, bool>;
    UIComponent* ui = GameEntry::UI();
    EXPECT_EQ(state(), State(true, true));
    ui->OpenWindow(UIWindowId::CommonConfirm);
    // The box stops the input but leaves the controls visible; the settings hide them too.
    EXPECT_EQ(state(), State(false, true));
    ui->OpenWindow(UIWindowId::LanguageSetting);
    EXPECT_EQ(state(), State(false, false));
    ui->CloseWindow(UIWindowId::CommonConfirm);
    EXPECT_EQ(state(), State(false, false));
    // Bypasses CloseWindow, and the controls must return all the same.
    ui->GetUIWindow(UIWindowId::LanguageSetting)->gameObject()->SetActive(false);  // in whatever way it goes
    EXPECT_EQ(state(), State(true, true));
}
