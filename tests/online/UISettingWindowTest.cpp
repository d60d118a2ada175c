/*
 * Drags the right roll button of the settings window onto a row of places and checks where it lies
 * after the finger lifts. It must go back from the fixed controls, the fire button and the
 * window's own buttons, and stay on the empty middle of the screen.
 */
#include "online/UISettingWindow.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/widgets/LayoutRect.h"
#include "input/Fingers.h"
#include "input/TouchKeyType.h"
#include "online/UISettingDragObject.h"
#include "run/OrvikResources.h"

// A thumb would press both, or never reach it.
TEST(UISettingWindowTest, ControlsGoBackFromWhereAnotherOneLies) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    InputFeed::TouchDown(0, {10, 10});
    RunFrames(5);
    InputFeed::TouchUp(0);
    const std::vector<Rect> fixed = ThumbRoom::FixedControls();
    ASSERT_EQ(fixed.size(), 2u);
    GameEntry::UI()->OpenWindow(UIWindowId::Setting, {static_cast<int>(GameInputOperationModeEnum::Default)});
    RunFrames(5);
    auto* window = As<UISettingWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Setting));
    const auto placeOf = [](const UISettingDragObject& control) { return control.Rect().ScreenArea()->Center(); };
    UISettingDragObject& roll = *window->m_BtnRightRoll;
    // Taken once, before the first drag. Every drag begins here, so the one drop that stays has to
    // be the last in the table.
    const Vector2 before = placeOf(roll), screen(Display::Width(), Display::Height());
    // Half of fire lies 0.55 of the roll button's height above fire's centre: with both 100 high,
    // 45 would still overlap.
    const struct {
        const char* what;
        Vector2 place;
        bool stays;
    } kDrops[] = {
        {"pause", fixed[0].Center(), false},
        {"map", fixed[1].Center(), false},
        {"fire", placeOf(*window->m_BtnFire), false},
        {"half of fire", placeOf(*window->m_BtnFire) + Vector2(0, roll.Rect().ScreenArea()->height * 0.55f), false},
        {"the window's buttons", window->m_LimitAreaList[0]->ScreenArea()->Center(), false},
        {"nothing", screen / 2, true}};
    for (const auto& drop : kDrops) {
        InputFeed::TouchDown(0, before);
        RunFrames(2);
        InputFeed::TouchMove(0, (before + drop.place) / 2);
        RunFrames(2);
        InputFeed::TouchMove(0, drop.place);
        RunFrames(2);
        // Under the finger the button follows even onto a taken place; the place is judged at
        // release.
        EXPECT_LT(Vector2::Distance(placeOf(roll), drop.place), 2) << drop.what;
        InputFeed::TouchUp(0);
        RunFrames(2);
        EXPECT_LT(Vector2::Distance(placeOf(roll), drop.stays ? drop.place : before), 2) << drop.what;
    }
}
