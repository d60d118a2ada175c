/*
 * Walks, glides and shakes the camera of a test level and measures after counted frames how far it
 * stands from the player. Distances are in pixels, 16 to a unit, so that whole numbers show
 * whether the picture stays on the pixel grid.
 */
#include "input/CameraController.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/Dungeon.h"
#include "dungeon/RoomHandler.h"
#include "engine/input/Input.h"
#include "player/PlayerController.h"
#include "render/ScreenShakeSettings.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

class CameraControllerTest : public testing::Test {
protected:
    CameraControllerTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(2);
        camera = GameManager::Instance()->MainCameraController();
        player = GameManager::Instance()->PrimaryPlayer();
    }

    // From the player to the camera, in pixels.
    Vector2 Distance() const { return (camera->transform()->Position() - player->transform()->Position()) * 16; }

    CameraController* camera;
    PlayerController* player;
};

TEST_F(CameraControllerTest, FollowsWithoutShakingByAPixel) {
    Vector2 start = player->transform()->Position();
    Vector2 distance = Distance();
    // The keys stay down, so each one adds to those before it, and the exact comparison covers
    // turns as well as straight ways.
    for (KeyCode key : {KeyCode::D, KeyCode::W, KeyCode::A}) {
        InputFeed::Key(key, true);
        for (int frame = 0; frame < 40; ++frame) {
            RunFrames();
            ASSERT_EQ(Distance(), distance) << "in frame " << frame;
        }
    }
    EXPECT_GT(Vector2::Distance(player->transform()->Position(), start), 3);
}

TEST_F(CameraControllerTest, GlidesToWhereASceneWantsItAndBack) {
    Vector2 distance = Distance();
    camera->OverridePosition = camera->transform()->Position() + Vector3(4, 0, 0);
    camera->SetManualControl(true);
    RunFrames(6);  // at 20 units a second
    // 6 frames are a tenth of a second, thus 2 units or 32 pixels.
    EXPECT_NEAR(Distance().x, distance.x + 31, 1);
    // 16 frames would carry it 5.3 units, so it must halt at the 4 asked for.
    RunFrames(10);
    EXPECT_EQ(Distance(), distance + Vector2(64, 0));
    EXPECT_FALSE(camera->IsLerping());

    camera->SetManualControl(false);
    RunFrames(15);
    EXPECT_EQ(Distance(), distance);
}

TEST_F(CameraControllerTest, ShakesInWholePixelsAndComesToRest) {
    Vector2 distance = Distance();
    float farthest = 0;
    camera->DoScreenShake(2, 8, 0.3f, 0.2f, {});
    camera->DoContinuousScreenShake({.magnitude = 1}, player);
    for (int frame = 0; frame < 40; ++frame) {
        // The player is the source under which the shake was begun, and the same one ends it.
        if (frame == 20) camera->StopContinuousScreenShake(player);
        RunFrames();
        Vector2 shake = Distance() - distance;
        ASSERT_EQ(shake, Vector2(std::round(shake.x), std::round(shake.y)));
        // A single frame may lie at rest by chance, so the largest shift of all counts.
        farthest = std::max(farthest, shake.Magnitude());
    }
    EXPECT_GT(farthest, 3);
    EXPECT_EQ(Distance(), distance);
}
