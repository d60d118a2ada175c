/*
 * Checks the slides of the intro, the box for an item's description on the loading screen and the
 * scale of sprites in menus. Instead of a level, a TestGui holds the controls, and the components
 * sit on bare game objects, wired by hand through their fields. Frames are counted out, so the
 * expectations depend on the times given to the slides.
 */
#include "ui/IntroSequenceManager.h"

#include <gtest/gtest.h>

#include "../guikit/TestGui.h"
#include "core/TimeInvariantBehaviour.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSlicedSprite.h"
#include "render/spkSprite.h"
#include "ui/LoadingScreenController.h"
#include "ui/MenuSPKSpriteScaler.h"

// Takes two frames and ends with the key up, so that each call is a new press.
static void PressKey() {
    InputFeed::Key(KeyCode::Space, true);
    RunFrames(1);
    InputFeed::Key(KeyCode::Space, false);
    RunFrames(1);
}

TEST(IntroSequenceManagerTest, KeysSkipAllSlidesButTheFirst) {
    TestGui gui;
    GameObject::Create()->AddComponent<EarlyUpdater>();
    auto* show = GameObject::Create()->AddComponent<IntroSequenceManager>();
    auto add = [&](const char* name) {
        auto* panel = gui.Add<qvPanel>(name, {0, 0}, {20, 20});
        panel->Hide();
        return panel;
    };
    qvPanel *first = add("First"), *second = add("Second"), *waiting = add("Waiting"), *lasting = add("Lasting");
    // Also an additional element of the first slide, so it must stay when that slide goes.
    show->postVideoPanel = lasting;
    show->elements = {{.panel = first, .additionalElements = {lasting}, .hangTime = 1, .fadeInTime = 0.2f},
                      {.panel = second, .additionalElements = {}, .hangTime = 100},
                      {.panel = waiting, .additionalElements = {}, .waitsForInput = true, .fadeOutTime = 9}};
    RunFrames(40);
    ASSERT_TRUE(first->IsVisible());
    PressKey();
    EXPECT_TRUE(first->IsVisible());
    RunFrames(80);
    EXPECT_FALSE(first->IsVisible());
    EXPECT_TRUE(lasting->IsVisible());
    ASSERT_TRUE(second->IsVisible());
    // The first slide, with a hangTime of 1, was over within 122 frames, so one of 100 can't run
    // out in these two: the key must have ended it.
    PressKey();
    EXPECT_FALSE(second->IsVisible());

    RunFrames(200);
    EXPECT_EQ(waiting->Opacity(), 1);
    // After 2 + 12 = 14 frames about 0.4 of the opacity is gone, which makes some 35 frames for
    // all of it. The 39 frames up to the last check are therefore enough, whatever the fadeOutTime
    // of 9 says.
    PressKey();
    RunFrames(12);
    EXPECT_TRUE(waiting->IsVisible());
    EXPECT_NEAR(waiting->Opacity(), 0.6f, 0.1f);
    RunFrames(25);
    EXPECT_FALSE(waiting->IsVisible());
}

TEST(IntroSequenceManagerTest, LoadingScreenMakesRoomForTheDescription) {
    TestGui gui;
    auto* screen = GameObject::Create()->AddComponent<LoadingScreenController>();
    screen->ItemDescriptionBox = gui.Add<qvSlicedSprite>("Box", {0, 0}, {20, 20});
    screen->ItemNameLabel = gui.Add<qvLabel>("Name", {0, 0}, {50, 4});
    screen->ItemDescriptionLabel = gui.Add<qvLabel>("Description", {0, 0}, {50, 4});
    screen->ItemSprite = GameObject::Create()->AddComponent<spkSprite>();
    screen->ItemNameLabel->SetText("abcdefghab");         // 30 pixels
    screen->ItemDescriptionLabel->SetText("abcdefghab");  // two lines in 20 pixels
    RunFrames(2);
    // No frame runs before the check, so the box must follow the label at once: as wide as the
    // name, 30, and 8 + 66 = 74 high.
    screen->ItemDescriptionLabel->SetSize({20, 8});
    EXPECT_EQ(screen->ItemDescriptionBox->Size(), Vector2(30, 2 * 4 + 66));
}

TEST(IntroSequenceManagerTest, SpritesInMenusKeepTheirPixelsWhole) {
    TestGui gui;
    auto* scaler = GameObject::Create()->AddComponent<MenuSPKSpriteScaler>();
    RunFrames(2);
    // The scale follows the height of the screen: at 540 it is half of what it is at 1080.
    const float expected = 64 * gui.manager->PixelsToUnits() * static_cast<float>(Display::Height()) / 1080;
    EXPECT_NEAR(scaler->transform()->LocalScale().x, expected, 1e-5f);
    // Until the screen changes, it may be moved and scaled.
    scaler->transform()->SetLocalScale(Vector3::One());
    RunFrames(2);
    EXPECT_EQ(scaler->transform()->LocalScale(), Vector3::One());
}
