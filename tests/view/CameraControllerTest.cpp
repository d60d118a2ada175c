/*
 * Checks where the camera stands and how much it shows while the player walks and aims, scenes
 * take hold of it, shakes run and zooms change. The tests step frame by frame and mostly compare
 * the distance between camera and player with the one measured at the start, so they don't depend
 * on where the level puts him. Zoom scale, aspect and the like are static and outlive a test, so
 * whoever changes them puts them back.
 */
#include "view/camera/CameraController.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/OrvikCameraUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/SecondPlayer.h"
#include "view/Pixelator.h"
#include "view/ScreenShakeSettings.h"

class CameraControllerTest : public testing::Test {
protected:
    CameraControllerTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(2);
        camera = GameManager::Instance()->MainCameraController();
        player = GameManager::Instance()->PrimaryPlayer();
    }

    // From the player, as exactly as his body knows where he is, to the camera; in pixels of the game.
    Vector2 Distance() const {
        // One unit is 16 pixels, so a camera 4 units to the right adds 64 to x.
        return (Vector2(camera->transform()->Position()) - player->specRigidbody()->Position().UnitPosition()) * 16;
    }

    CameraController* camera;
    PlayerController* player;
};

// By less than a pixel of the screen.
#define EXPECT_STEADY(vector, expected)          \
    EXPECT_NEAR((vector).x, (expected).x, 0.4f); \
    EXPECT_NEAR((vector).y, (expected).y, 0.4f)

TEST_F(CameraControllerTest, FollowsWithoutShaking) {
    Vector2 start = player->transform()->Position(), distance = Distance();
    for (KeyCode key : {KeyCode::A, KeyCode::W, KeyCode::D}) {
        // The keys aren't released between rounds, so W joins A and then D joins both. The
        // distance has to hold through each change of direction. The last check makes sure that he
        // did move, as standing still would pass too.
        InputFeed::Key(key, true);
        for (int frame = 0; frame < 40; ++frame) {
            RunFrames();
            EXPECT_STEADY(Distance(), distance) << "in frame " << frame;
        }
    }
    EXPECT_GT(Vector2::Distance(player->transform()->Position(), start), 3);
}

TEST_F(CameraControllerTest, GlidesToWhereASceneWantsItAndBack) {
    Vector2 distance = Distance();
    camera->OverridePosition = camera->transform()->Position() + Vector3(4, 0, 0);
    camera->SetManualControl(camera, true);
    RunFrames(6);  // at 20 units a second
    // Six frames at 60 a second are 0.1 s, or 2 units, which makes 32 pixels; 31 with a tolerance
    // of 1 allows for that and a little less. The whole way of 4 units takes 12 frames, so 16 are
    // enough to arrive.
    EXPECT_NEAR(Distance().x, distance.x + 31, 1);
    RunFrames(10);
    EXPECT_EQ(Distance(), distance + Vector2(64, 0));
    EXPECT_FALSE(camera->IsLerping());

    camera->SetManualControl(camera, false);
    RunFrames(15);
    EXPECT_STEADY(Distance(), distance);
}

TEST_F(CameraControllerTest, ReturnsToWhoeverStillHoldsIt) {
    const Vector2 distance = Distance();
    const Vector3 first = camera->transform()->Position() + Vector3(4, 0), second = first + Vector3(0, 3);
    GameObject *talk = GameObject::Create("Talk"), *boss = GameObject::Create("Boss");
    camera->SetManualControl(talk, true, false);
    // The position is set after each taking of control, so it belongs to the latest holder. When
    // the boss is destroyed, the camera goes back to the position of the talk, and the boss's zoom
    // ends with him; only without any holder does it return to the player.
    camera->OverridePosition = first;
    camera->SetManualControl(boss, true, false);
    camera->OverridePosition = second;
    camera->HoldZoom(boss, 0.8f);
    RunFrames();
    EXPECT_NEAR(camera->transform()->Position().y, second.y, 0.01f);
    boss->Destroy();
    RunFrames(30);
    EXPECT_NEAR(camera->transform()->Position().y, first.y, 0.01f);
    EXPECT_EQ(camera->CurrentZoomScale, 1);
    talk->Destroy();
    RunFrames(30);
    EXPECT_STEADY(Distance(), distance);
}

// However slowly, and shaken or not.
TEST_F(CameraControllerTest, GlidesEvenly) {
    Vector3 start = camera->transform()->Position();
    // The target is 4 units off and isn't reached: 60 frames at 0.3 units a second come to 0.3.
    // That is about 0.08 pixels a frame, which rounding to whole pixels on the way would swallow.
    // The shake is vertical, so x shows the glide alone.
    camera->OverridePosition = start + Vector3(4, 0);
    camera->OverrideRecoverySpeed = 0.3f;
    camera->SetManualControl(camera, true);
    camera->DoContinuousScreenShake({.magnitude = 1, .speed = 7, .direction = {0, 1}}, player);
    RunFrames(50);
    camera->StopContinuousScreenShake(player);
    RunFrames(10);
    EXPECT_NEAR(camera->transform()->Position().x, start.x + 0.3f, 0.01f);
    EXPECT_NEAR(camera->transform()->Position().y, start.y, 0.001f);
}

TEST_F(CameraControllerTest, ShakesAndComesToRest) {
    Vector2 distance = Distance();
    float farthest = 0;
    camera->DoScreenShake(2, 8, 0.3f, 0.2f, {});
    camera->DoContinuousScreenShake({.magnitude = 1}, player);
    // Begun and cleared before a frame has run, this shake must leave nothing behind that keeps
    // the camera from coming to rest.
    camera->ClearFrameScreenShake(camera->DoFrameScreenShake(0, 3, Vector2::Right(), {}, 1));  // one that only begins
    for (int frame = 0; frame < 40; ++frame) {
        if (frame == 20) camera->StopContinuousScreenShake(player);
        RunFrames();
        farthest = std::max(farthest, (Distance() - distance).Magnitude());
    }
    EXPECT_GT(farthest, 3);
    EXPECT_STEADY(Distance(), distance);
}

// By the same share in every frame, whatever the players' own zoom is.
TEST_F(CameraControllerTest, ZoomsEvenly) {
    Pixelator::cameraScale = 1.2f;
    RunFrames(2);
    float last = camera->Camera()->orthographicSize;
    camera->HoldZoom(camera, 0.8f);
    for (int frame = 0; frame < 26; ++frame) {
        RunFrames();
        float size = camera->Camera()->orthographicSize;
        EXPECT_GE(size, last);
        // The size may grow by at most 1.6 percent a frame and never shrink. Over 26 frames that
        // allows about 51 percent, so a jump at the start or the end would fail.
        EXPECT_LT(size, last * 1.016f) << "in frame " << frame;
        last = size;
    }
    EXPECT_FALSE(camera->IsCurrentlyZoomIntermediate());
    EXPECT_NEAR(last, 270 / 0.6f / 32, 0.01f);
    Pixelator::cameraScale = 1;
}

// By the pointer's way from the middle; and a menu doesn't move the picture behind it.
TEST_F(CameraControllerTest, LooksAheadToWhereThePlayerAims) {
    Vector2 distance = Distance();
    const Vector2 middle(static_cast<float>(Display::Width()) / 2, static_cast<float>(Display::Height()) / 2);
    InputFeed::MoveMouse({middle.x * 2, middle.y});
    RunFrames(60);
    const float lean = Distance().x - distance.x;
    EXPECT_NEAR(lean, camera->controllerCamera.AimContribution * 1.25f * 16, 2);
    EXPECT_NEAR(Distance().y, distance.y, 1);

    // The pointer goes from the right edge to the left one during the pause. The lean must stay as
    // it was, within 2 pixels, and follow the pointer again only afterwards.
    GameManager::Instance()->Pause();
    InputFeed::MoveMouse({0, middle.y});
    RunFrames(30);
    EXPECT_NEAR(Distance().x - distance.x, lean, 2);
    GameManager::Instance()->Unpause();
    InputFeed::MoveMouse(middle);
    RunFrames(90);
    EXPECT_STEADY(Distance(), distance);
}

// Nor on a wide one, and whoever stands there is still well within the picture.
TEST_F(CameraControllerTest, ShowsLittleOfWhatLiesBehindAWall) {
    const Rect area = player->CurrentRoom()->cameraBoundingRect;
    player->WarpToPoint(Vector2(area.x + 1, area.y + area.height / 2), false, false);
    for (const float aspect : {16.0f / 9, 2.2f}) {
        OrvikCameraUtility::OverrideAspect = aspect;
        camera->ForceUpdateControllerCameraState(CameraController::ControllerCameraState::RoomLock);
        RunFrames(60);
        // The picture may reach at most 3.5 units past the wall, while the player, who stands 1
        // unit inside it, keeps more than 2 units of picture to his left.
        EXPECT_GT(camera->MinVisiblePoint().x, area.x - 3.5f);
        EXPECT_LT(camera->MinVisiblePoint().x, player->CenterPosition().x - 2);
    }
    OrvikCameraUtility::OverrideAspect.reset();
}

TEST_F(CameraControllerTest, NeverStaysBetweenTwoWhoAreTooFarApart) {
    GameManager::Instance()->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    GameObject* boss = GameObject::Create("Boss");
    // The boss stands with the first player as a further point of focus, and the second player is
    // 25 units, or 400 pixels, above them. The camera must still end up where both are visible.
    boss->transform()->SetPosition(player->transform()->Position());
    camera->AddFocusPoint(boss);
    const PlayerController* second =
        SecondPlayer::Become("PlayerCoopCultist", player->transform()->Position() + Vector3(0, 25));
    RunFrames(150);
    EXPECT_TRUE(camera->PointIsVisible(player->CenterPosition()));
    EXPECT_TRUE(camera->PointIsVisible(second->CenterPosition()));
}
