/*
 * Checks how the touch helpers switch the touch input and its camera, using hand-made objects
 * instead of a loaded scene. The calls build on each other, so their order matters.
 */
#include "app/CommonUtil.h"

#include <gtest/gtest.h>

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/gfx/Camera.h"
#include "engine/input/TouchButtonControl.h"
#include "engine/input/TouchManager.h"
#include "run/GameManager.h"

TEST(CommonUtilTest, SwitchesTheTouchControls) {
    GameObject::Create("Game manager")->AddComponent<GameManager>();
    GameEntry::SetUI(GameObject::Create("UI")->AddComponent<UIComponent>());
    auto* touchManager = GameObject::Create("Touch")->AddComponent<TouchManager>();
    touchManager->touchCamera = GameObject::Create("Touch camera")->AddComponent<Camera>();

    CommonUtil::ToggleInputTouch(false);
    EXPECT_TRUE(GameManager::Instance()->IsTouchHidden());
    EXPECT_FALSE(touchManager->enableTouch);
    EXPECT_FALSE(touchManager->touchCamera->IsEnabled());

    // Showing brings back the camera alone: the controls can be seen but stay without effect until
    // touch is toggled on.
    CommonUtil::ShowInputTouch();
    EXPECT_FALSE(touchManager->enableTouch);
    EXPECT_TRUE(touchManager->touchCamera->IsEnabled());

    CommonUtil::ToggleInputTouch(true);
    EXPECT_FALSE(GameManager::Instance()->IsTouchDisabled());
    EXPECT_TRUE(touchManager->enableTouch);
}
