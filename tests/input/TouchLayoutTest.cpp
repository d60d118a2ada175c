/*
 * Plays a test level with fed fingers and checks the controls on the screen: which are shown,
 * where they stand, what they take and what they leave to overlays, talks and the interface. The
 * controls come into being with the first touch, so the fixture taps once before a test begins.
 * Tests mostly ask the settings for a control's place, put a finger there and count frames. Keys
 * and mouse put the controls away, and a tap brings them back. Fingers count y from the bottom of
 * the screen, the interface from its top, hence the subtractions from the display's height.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "core/OrvikCameraUtility.h"
#include "core/Overlays.h"
#include "core/shown/FloorMap.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/input/TouchManager.h"
#include "engine/input/TouchStickControl.h"
#include "engine/platform/Screen.h"
#include "guikit/qvButton.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "input/AimDevice.h"
#include "input/Fingers.h"
#include "input/InputManagerEx.h"
#include "input/SettingService.h"
#include "input/TouchButtonExtend.h"
#include "items/active/SilencerInstance.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "text/TalkDoerLite.h"
#include "ui/ConversationBarController.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIRoot.h"
#include "ui/UINotificationController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseKeys.h"
#include "view/camera/CameraController.h"
#include "world/pasts/TimeTubeCreditsController.h"

namespace {
// A hero, and the first finger on the screen.
class TouchLayoutTest : public testing::Test {
protected:
    TouchLayoutTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        // No controls exist until a finger has touched the screen; the touch below makes them.
        EXPECT_FALSE(InputManagerEx::Instance());
        InputFeed::TouchDown(0, {10, 10});
        RunFrames(3);
        InputFeed::TouchUp(0);
        RunFrames(10);
        controls = InputManagerEx::Instance();
        settings = SettingService::Instnace()->SettingData();
    }
    ~TouchLayoutTest() override {
        // The settings come from the shared service and may outlast the test. Only the ways to
        // play are put back here; tests that alter places, sizes or transparency restore those
        // themselves.
        settings->IsManualFire = settings->IsManualRoll = settings->IsLeftRoll = settings->IsSwipeRoll = false;
        settings->IsPushAutoAim = true;
    }

    InputManagerEx* controls;
    SettingData* settings;
};
}  // namespace

TEST_F(TouchLayoutTest, SettingsChooseTheControls) {
    struct {
        bool isManualFire, isPushAutoAim, isManualRoll, isLeftRoll;
    } const cases[] = {
        {false, false, false, false}, {true, false, false, true}, {false, true, true, true}, {true, true, true, false}};
    auto isShown = [](const TouchControl* control) { return control->gameObject()->IsActive(); };
    for (const auto& at : cases) {
        settings->IsManualFire = at.isManualFire;
        settings->IsPushAutoAim = at.isPushAutoAim;
        settings->IsManualRoll = at.isManualRoll;
        settings->IsLeftRoll = at.isLeftRoll;
        controls->ApplySettingKeyData();
        // Either way of aiming brings the stick. The plain button serves when both are off, as in
        // the first case.
        const bool usesStick = at.isManualFire || at.isPushAutoAim;
        EXPECT_EQ(isShown(controls->FireStickControl), usesStick);
        EXPECT_EQ(isShown(controls->FireBtnControl), !usesStick);
        EXPECT_EQ(isShown(controls->RightRollStickControl), at.isManualRoll);
        EXPECT_EQ(isShown(controls->RightRollBtnControl), !at.isManualRoll);
        // The left roll follows the right one in kind but is shown only if it is wanted: the
        // second case has a button on both sides, the third a stick on both.
        EXPECT_EQ(isShown(controls->LeftRollStickControl), at.isLeftRoll && at.isManualRoll);
        EXPECT_EQ(isShown(controls->LeftRollBtnControl), at.isLeftRoll && !at.isManualRoll);
    }
}

TEST_F(TouchLayoutTest, FingersMoveTheHero) {
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    const float before = player->transform()->Position().x;
    const Vector2 stick = SettingService::PlaceOf(*settings->LeftJoystickKeyData());
    InputFeed::TouchDown(0, stick);
    RunFrames();
    InputFeed::TouchMove(0, stick + Vector2(static_cast<float>(Display::Height()) / 5, 0));
    RunFrames(30);
    EXPECT_GT(player->transform()->Position().x, before + 1);
    InputFeed::TouchUp(0);
}

TEST_F(TouchLayoutTest, TheHeroStaysBesideTheThumbsWhateverElseTheViewLooksAt) {
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    CameraController* camera = GameManager::Instance()->MainCameraController();
    for (const float side : {-1.0f, 1.0f}) {
        GameObject* boss = GameObject::Create("Boss");
        // Stands 24 units to one side, to draw the view away from the hero; the frames that follow
        // let the camera settle.
        boss->transform()->SetPosition(player->transform()->Position() + Vector3(side * 24, 0));
        camera->AddFocusPoint(boss);
        RunFrames(120);
        // Turns the viewport's 0 to 1 into -1 to 1 from edge to edge, the scale of the reach: 0.25
        // becomes -0.5.
        const float place = 2 * camera->Camera()->WorldToViewport(player->CenterPosition()).x - 1;
        const ThumbRoom::Reach reach = ThumbRoom::Find();
        EXPECT_GT(place, -reach.left) << side;
        EXPECT_LT(place, reach.right) << side;
        camera->RemoveFocusPoint(boss);
    }
}

TEST_F(TouchLayoutTest, GhostsWalkWithAThumbAndBlastWithTheButtons) {
    GameManager::Instance()->PrimaryPlayer()->PublicBecomeGhost();
    RunFrames(5);
    InputFeed::TouchDown(0, SettingService::PlaceOf(*settings->LeftJoystickKeyData()));
    RunFrames(5);
    // A ghost's blast must come from the button, not from the thumb that walks. That thumb stays
    // down while the second finger presses.
    EXPECT_FALSE(FindFirst<SilencerInstance>());
    InputFeed::TouchDown(1, SettingService::PlaceOf(*settings->BlankKeyData()));
    RunFrames(5);
    EXPECT_TRUE(FindFirst<SilencerInstance>());
    for (const int finger : {0, 1}) InputFeed::TouchUp(finger);
}

// What was pressed last says with what he plays.
TEST_F(TouchLayoutTest, KeysCloseTheMapWhateverWasTouchedBefore) {
    for (const KeyCode key : {KeyCode::Tab, KeyCode::Escape}) {
        // In the first round the fixture's tap was the last input, so the key must work at once
        // and not only after a change of device.
        FloorMap::Instance()->ToggleMinimap(true, true);
        RunFrames(30);
        EXPECT_TRUE(FloorMap::IsOpen());
        InputFeed::Key(key, true);
        RunFrames(2);
        InputFeed::Key(key, false);
        RunFrames(2);
        EXPECT_FALSE(FloorMap::IsOpen());
    }
}

TEST_F(TouchLayoutTest, LeftHandersWalkWithTheRightThumb) {
    SettingKeyData& move = *settings->LeftJoystickKeyData();
    SettingKeyData& fire = *settings->FireKeyData();
    // The defaults are changed in place, so they are kept here and put back at the end.
    const Vector2 usual[] = {move.DefaultAnchorPosition, fire.DefaultAnchorPosition};
    move.DefaultAnchorPosition = {1670, 220};  // from the left edge, and the other one from the right
    // A negative number counts from the right edge: on a picture 1920 wide, this is 360 from the
    // left.
    fire.DefaultAnchorPosition = {-1560, 300};
    controls->ApplySettingKeyData();
    RunFrames(2);
    // The walking stick is touched 60 to the left of its middle and 90 above, so a finger need not
    // hit it exactly. The flag walks serves as the index: false is the fire stick, true the
    // walking one.
    const Vector2 places[] = {SettingService::PlaceOf(fire), SettingService::PlaceOf(move) + Vector2(-60, 90)};
    for (const bool walks : {false, true}) {
        InputFeed::TouchDown(0, places[walks]);
        RunFrames(2);
        EXPECT_EQ(controls->LeftStickControl->HasTouch(), walks);
        EXPECT_EQ(controls->FireStickControl->HasTouch(), !walks);
        InputFeed::TouchUp(0);
        RunFrames(2);
    }
    move.DefaultAnchorPosition = usual[0];
    fire.DefaultAnchorPosition = usual[1];
    controls->ApplySettingKeyData();
}

// The hub has places of its own for those who have moved nothing.
TEST_F(TouchLayoutTest, ButtonsStandInTheHubWhereThePlayerHasPutThem) {
    SettingKeyData &move = *settings->LeftJoystickKeyData(), &roll = *settings->RightRollKeyData();
    const int usualSize = roll.KeyScaleLevel;
    const Vector2 screen(1920, 1080);
    struct {
        Vector2 stick, roll;
        int size;
        // Whether the player's choice counts in the hub, too; a single moved control or a changed
        // size is enough.
        bool isOwn;
    } const cases[] = {{{}, {}, 0, false}, {{1600, 260}, {}, 0, true}, {{}, {1500, 500}, 0, true}, {{}, {}, 3, true}};
    for (const auto& at : cases) {
        move.SetPosition(at.stick, screen);
        roll.SetPosition(at.roll, screen);
        roll.KeyScaleLevel = at.size;
        controls->ApplySettingKeyData();
        RunFrames(2);
        const auto places = [&] {
            // Compared as a pair, so with places of his own neither button may move between a
            // fight and the hub.
            return std::pair(controls->RightRollBtnControl->offset, controls->FuncBtnControl->offset);
        };
        const auto inFights = places();
        GameManager::Instance()->SetIsFoyer(true);
        RunFrames(2);
        EXPECT_EQ(places() == inFights, at.isOwn) << at.stick.x << ' ' << at.roll.x << ' ' << at.size;
        GameManager::Instance()->SetIsFoyer(false);
        RunFrames(2);
        EXPECT_EQ(places(), inFights);
    }
    // Empty places count as not moved, as in the first case, so the controls return to their usual
    // ones.
    move.SetPosition({}, {});
    roll.SetPosition({}, {});
    roll.KeyScaleLevel = usualSize;
    controls->ApplySettingKeyData();
}

// On a laptop whose screen was touched once.
TEST_F(TouchLayoutTest, ControlsGoWithTheFingersAndTheirWaysToRollToo) {
    settings->IsManualRoll = true;
    controls->ApplySettingKeyData();
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    // Rolls with keys and mouse though the touch settings ask for a stick, and tells whether the
    // hero began to roll.
    auto roll = [&] {
        InputFeed::Key(KeyCode::D, true);
        RunFrames(2);
        InputFeed::MouseButton(1, true);
        RunFrames(3);
        InputFeed::MouseButton(1, false);
        InputFeed::Key(KeyCode::D, false);
        return player->IsRizovOriving();
    };
    EXPECT_TRUE(controls->TouchCamera->IsEnabled());
    EXPECT_TRUE(InputManagerEx::UsedBy(*player));
    EXPECT_TRUE(roll());
    EXPECT_FALSE(controls->TouchCamera->IsEnabled());
    EXPECT_FALSE(InputManagerEx::UsedBy(*player));

    // A tap anywhere brings them back, but nothing grows below the finger.
    InputFeed::TouchDown(0, {700, 400});
    RunFrames(2);
    // While the finger is down the keys still count as the last input; the change comes with its
    // release.
    EXPECT_FALSE(AimDevice::UsesFingers());
    InputFeed::TouchUp(0);
    RunFrames(2);
    EXPECT_TRUE(AimDevice::UsesFingers());
    EXPECT_TRUE(controls->TouchCamera->IsEnabled());
}

TEST_F(TouchLayoutTest, ControlsFadeAsTheyAreSet) {
    // Pressed, a control is more solid than at rest: 0.3 goes to 0.7, and 0.8 stops at the full 1.
    // One that is set to 0 stays unseen even then.
    for (auto [idle, busy] : {std::pair(0.0f, 0.0f), std::pair(0.3f, 0.7f), std::pair(0.8f, 1.0f)}) {
        settings->BlankKeyData()->Transparent = idle;
        controls->ApplySettingKeyData();
        EXPECT_FLOAT_EQ(controls->BlankBtnControl->button.idleColor.a, idle);
        EXPECT_FLOAT_EQ(controls->BlankBtnControl->button.busyColor.a, busy);
    }
    settings->BlankKeyData()->Transparent = 0.35f;
    // Scenes hide them, but for those that they need.
    controls->AniHideTouchControl({}, {TouchControlAnalogTarget::RightStick4});
    EXPECT_FALSE(controls->PauseBtnIsShow());
    controls->AniShowTouchControl();
    EXPECT_TRUE(controls->PauseBtnIsShow());
}

// Online, the last page of a run follows, and nobody else shows them again.
TEST_F(TouchLayoutTest, ControlsHiddenByTheTimeTubeAreThereOnTheNextFloor) {
    auto isSeen = [&] {
        // The search includes inactive children, so that a renderer is found even while its object
        // is switched off.
        return controls->LeftStickControl->gameObject()->GetComponentInChildren<SpriteRenderer>(true)->IsEnabled();
    };
    auto tube = New<TimeTubeCreditsController>();
    // No frame runs before the check, so the routine has to hide the controls in its first step.
    GameManager::Instance()->StartRoutine(tube, tube->HandleTimeTubeCredits({}, true, nullptr, -1));
    EXPECT_FALSE(isSeen());
    TimeTubeCreditsController::ClearPerLevelData();
    EXPECT_TRUE(isSeen());
}

// As held keys do after a boss's card, but not after a talk, whose last tap would hit the one who spoke.
TEST_F(TouchLayoutTest, AThumbThatRestsOnTheFireStickFiresOnUnlessItWasHeardElsewhere) {
    const Vector2 place = SettingService::PlaceOf(*settings->FireKeyData());
    // The finger comes down before the overlay or during it, and the overlay claims presses or
    // doesn't. What is expected at the end depends on the second alone.
    struct {
        bool isDownBefore, claimsPresses;
    } const cases[] = {{true, false}, {false, false}, {true, true}, {false, true}};
    for (const auto& at : cases) {
        SCOPED_TRACE(Format("{0}, {1}", at.isDownBefore, at.claimsPresses));
        Overlay above;
        if (at.isDownBefore) InputFeed::TouchDown(1, place);
        RunFrames(3);
        above.Open(controls, OverlayPlace::Speech, {.presses = at.claimsPresses});
        RunFrames(3);
        if (!at.isDownBefore) InputFeed::TouchDown(1, place);
        RunFrames(3);
        // While the overlay is open, the stick lets go even of a finger that it held before.
        EXPECT_FALSE(controls->FireStickControl->HasTouch());
        above.Close();
        RunFrames(3);
        // The finger has neither moved nor lifted since, so a stick that has it now has taken it
        // up by itself.
        EXPECT_EQ(controls->FireStickControl->HasTouch(), !at.claimsPresses);
        InputFeed::TouchUp(1);
        RunFrames(3);
    }
}

// Any finger goes on with a talk, wherever it comes down.
TEST_F(TouchLayoutTest, ATapThatEndsATalkUsesNoBlank) {
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    GameObject* smith = GameObject::Instantiate(OrvikResources::Load("Props/Blacksmith"));
    smith->transform()->SetPosition(hero->transform()->Position() + Vector3(0, 1.5f, 0));
    RunFrames(5);
    auto* talker = smith->GetComponent<TalkDoerLite>();
    hero->ForeceSetBlank(3);
    talker->Interact(hero);
    RunFrames(5);
    EXPECT_TRUE(talker->IsTalking());
    // The talk may have any number of lines, so 20 taps are just a bound against an endless loop.
    // Each tap falls on the blank button, so one that passed through would leave fewer than 3.
    for (int line = 0; line < 20 && talker->IsTalking(); ++line) {
        RunFrames(20);
        InputFeed::TouchDown(1, SettingService::PlaceOf(*settings->BlankKeyData()));
        RunFrames(6);
        InputFeed::TouchUp(1);
    }
    RunFrames(30);
    EXPECT_FALSE(talker->IsTalking());
    EXPECT_EQ(hero->Blanks(), 3);
}

// An answer is chosen as the finger comes down, and its bar lies over the controls.
TEST_F(TouchLayoutTest, TheFingerThatAnswersPressesNothingBelowTheBar) {
    GameUIRoot& hud = *GameUIRoot::Instance();
    const TouchButtonControl& reload = *controls->ReloadBtnControl;
    const Vector2 place(controls->TouchCamera->WorldToScreen(reload.WorldRect().Center()));
    hud.DisplayPlayerConversationOptions(GameManager::Instance()->PrimaryPlayer(), {"Yes", "No"});
    RunFrames(60);
    const Rect answer = hud.ConversationBar->textOption1->GetScreenRect();
    // Unless the answer lies over the button, the rest would prove nothing, hence the ASSERT.
    ASSERT_TRUE(answer.Contains({place.x, static_cast<float>(Display::Height()) - place.y}));
    InputFeed::TouchDown(1, place);
    // The bar closes while the finger is still down, which leaves the button bare under it. It
    // must not take this finger for a new press; another touch after the release does press it.
    for (int frame = 0; frame < 10; ++frame) {
        RunFrames();
        EXPECT_FALSE(reload.IsPressed()) << frame;
    }
    EXPECT_FALSE(hud.DisplayingConversationBar());
    InputFeed::TouchUp(1);
    RunFrames(2);
    InputFeed::TouchDown(1, place);
    RunFrames(2);
    EXPECT_TRUE(reload.IsPressed());
    InputFeed::TouchUp(1);
}

// On a phone, the thumb of a tap drifts further than the shortest swipe elsewhere.
TEST_F(TouchLayoutTest, ATapThatDriftsIsNoSwipe) {
    // At this density 18 pixels are about 1.1 millimetres and 40 are 2.5; the border between tap
    // and swipe lies between them.
    constexpr int kPhone = 405;
    Screen::SetDotsPerInch(kPhone);
    const TouchButtonExtend& guns = *controls->SwapWeapon;
    const Vector2 place(controls->TouchCamera->WorldToScreen(guns.WorldRect().Center()));
    for (const auto [way, direction] : {std::pair(18, 0), std::pair(-18, 0), std::pair(40, 1), std::pair(-40, -1)}) {
        InputFeed::TouchDown(1, place);
        RunFrames();
        InputFeed::TouchMove(1, place + Vector2(static_cast<float>(way), 0));
        RunFrames();
        InputFeed::TouchUp(1);
        RunFrames();
        EXPECT_EQ(guns.SwipeDirection(), direction) << way;
        RunFrames();
        // A swipe is told in the frame of the release and gone in the next, so whoever wants it
        // must look in each frame.
        EXPECT_EQ(guns.SwipeDirection(), 0);
    }
    Screen::SetDotsPerInch(0);
}

// Also while the other thumb walks.
TEST_F(TouchLayoutTest, ATapOnTheBannerOpensTheBookWhichOpensAgainOnlyOnceClosed) {
    GameManager& game = *GameManager::Instance();
    UINotificationController& banner = *GameUIRoot::Instance()->notificationController;
    banner.DoCustomNotification("one", "", nullptr, -1);
    RunFrames(60);
    InputFeed::TouchDown(0, SettingService::PlaceOf(*settings->LeftJoystickKeyData()));
    RunFrames(2);
    const Vector2 place = banner.Panel()->GetScreenRect().Center();
    InputFeed::TouchDown(1, {place.x, static_cast<float>(Display::Height()) - place.y});
    RunFrames(2);
    for (const int finger : {1, 0}) InputFeed::TouchUp(finger);
    RunFrames(2);
    EXPECT_TRUE(game.IsPaused());
    game.Unpause();
    RunFrames(90);

    MenuPages::OpenBook();
    RunFrames(90);
    EXPECT_TRUE(game.IsPaused());
    PauseKeys::CloseAmmoActionFunc(false);
    RunFrames(2);
    EXPECT_FALSE(game.IsPaused());
    // Only 2 frames after the closing, the call is dropped. The 90 frames that follow show that it
    // isn't merely put off.
    MenuPages::OpenBook();
    RunFrames(90);
    EXPECT_FALSE(game.IsPaused());
}

// As the press of a button does.
TEST_F(TouchLayoutTest, AFlickAtTheEndOfARollBeginsTheNextOne) {
    settings->IsManualRoll = true;
    controls->ApplySettingKeyData();
    RunFrames(2);
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    const Vector2 place = SettingService::PlaceOf(*settings->RightRollKeyData());
    const auto flick = [&](float way) {
        InputFeed::TouchDown(1, place);
        RunFrames(2);
        InputFeed::TouchMove(1, place + Vector2(way, 0));
        RunFrames(2);
        InputFeed::TouchUp(1);
        RunFrames(2);
    };
    flick(-60);
    EXPECT_TRUE(hero->IsRizovOriving());
    // Waits for the roll's length at 60 frames a second less 15, so that the second flick, 6
    // frames long, still falls into its end.
    RunFrames(static_cast<int>(hero->rollStats.GetModifiedTime(hero) * 60) - 15);
    flick(60);
    EXPECT_LT(hero->lockedBrindlecrestDirection.x, 0) << "he still rolls";
    // Leads past the end of the first roll. A flick that wasn't kept until then would leave the
    // direction on the left.
    RunFrames(25);
    EXPECT_GT(hero->lockedBrindlecrestDirection.x, 0);
}

namespace {
struct OnScreenOf : testing::WithParamInterface<IntVector2> {
    OnScreenOf() { Display::Resize(GetParam().x, GetParam().y); }
    ~OnScreenOf() { Display::Resize(m_before.x, m_before.y); }

private:
    // Initialized before the constructor's body resizes the display, so it holds the size to
    // return to.
    IntVector2 m_before{Display::Width(), Display::Height()};
};
// The order of the bases matters: the display gets its size before the fixture builds the level
// and its controls, and gets the old one back after the fixture is gone.
struct PutAwayFingersTest : OnScreenOf, TouchLayoutTest {};
}  // namespace

INSTANTIATE_TEST_SUITE_P(On, PutAwayFingersTest,
                         testing::Values(IntVector2(2340, 1080), IntVector2(2160, 1440), IntVector2(2048, 1536)));

// The small map leaves its place to the gun in a fight.
TEST_P(PutAwayFingersTest, LeaveTheGunInItsPlaceAndInThePictureOfAFight) {
    const GameUIAmmoController& guns = *GameUIRoot::Instance()->ammoControllers[0];
    // How many pixels below the upper edge of the game's picture the part begins; negative means
    // above it. YMax counts from the bottom: 0.9 on a display 1080 high puts the edge at 108.
    const auto below = [](qvControl& part) {
        const float top = (1 - OrvikCameraUtility::GetRect().YMax()) * static_cast<float>(Display::Height());
        return part.GetScreenRect().y - top;
    };
    const float before = below(*guns.GunBoxSprite);
    // Walking by key puts the fingers away, which the ASSERT confirms before places are compared.
    InputFeed::Key(KeyCode::W, true);
    RunFrames(30);
    InputFeed::Key(KeyCode::W, false);
    ASSERT_FALSE(AimDevice::UsesFingers());
    EXPECT_NEAR(below(*guns.GunBoxSprite), before, 2);

    const PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    // The enemy and the sealed room make it a fight, in which the gun and its count may not begin
    // above the picture.
    AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Wick"), hero->specRigidbody()->UnitCenter() + Vector2(4, 0),
                   hero->CurrentRoom());
    hero->CurrentRoom()->SealRoom();
    RunFrames(60);
    for (qvControl* part : std::initializer_list<qvControl*>{guns.GunBoxSprite, guns.GunAmmoCountLabel})
        EXPECT_GE(below(*part), 0) << part->Name();

    // Its button is where it was.
    const Vector2 stick = SettingService::PlaceOf(*settings->LeftJoystickKeyData());
    // A touch and a push on the stick make the fingers count again, and the gun box must return to
    // within 2 pixels of where it began.
    InputFeed::TouchDown(0, stick);
    RunFrames();
    InputFeed::TouchMove(0, stick + Vector2(static_cast<float>(Display::Height()) / 5, 0));
    RunFrames(60);
    ASSERT_TRUE(AimDevice::UsesFingers());
    EXPECT_NEAR(below(*guns.GunBoxSprite), before, 2);
    InputFeed::TouchUp(0);
}
