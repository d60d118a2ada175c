/*
 * Checks how the fixed height of 270 game pixels is fitted to a screen: wider screens show more
 * columns, and narrower ones get bars above and below.
 */
#include "core/OrvikCameraUtility.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

TEST(OrvikCameraUtilityTest, FitsTheGameIntoEveryScreen) {
    struct {
        int width, height, pixels;
        Rect rect;
    } cases[] = {
        {1920, 1080, 480, {0, 0, 1, 1}}, {2400, 1080, 600, {0, 0, 1, 1}}, {1024, 768, 480, {0, 0.125f, 1, 0.75f}}};
    for (const auto& [width, height, pixels, rect] : cases) {
        Display::Resize(width, height);
        EXPECT_EQ(OrvikCameraUtility::H_PIXELS(), pixels);
        EXPECT_EQ(OrvikCameraUtility::V_PIXELS(), 270);
        EXPECT_EQ(OrvikCameraUtility::GetRect().Min(), rect.Min());
        EXPECT_EQ(OrvikCameraUtility::GetRect().Size(), rect.Size());
    }

    Display::Resize(1920, 1080);
    auto* camera = GameObject::Create()->AddComponent<Camera>();
    GameManager::Options()->DisplaySafeArea = 0.9f;
    OrvikCameraUtility::MaintainCameraAspect(camera);
    // The margin is split between both sides: (1 - 0.9) / 2.
    EXPECT_EQ(camera->rect.Min(), Vector2(0.05f, 0.05f));
    EXPECT_EQ(camera->rect.Size(), Vector2(0.9f, 0.9f));
    // The options outlive this test, so the full area is put back for those that follow.
    GameManager::Options()->DisplaySafeArea = 1;
}
