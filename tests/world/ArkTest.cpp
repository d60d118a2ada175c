/*
 * Plays the end of a run at the ark: the hero arrives, opens the chest, and fires the shot that
 * leads to his past or ends the run. The fixture holds the steps that the tests share, and Arrive
 * has to come before Open, which needs a player and the ark in the loaded scene. Loading and
 * cutscenes take an unknown number of frames, so the steps wait for conditions with a limit
 * instead of counting. One test goes through the outcomes of the shot, the other aims with a touch
 * stick.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Camera.h"
#include "engine/input/Input.h"
#include "engine/input/TouchStickControl.h"
#include "engine/scene/Scene.h"
#include "input/InputManagerEx.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "ui/DezavazovivController.h"
#include "world/pasts/ArkController.h"
#include "world/pasts/ClockhairController.h"
#include "world/pasts/TimeTubeCreditsController.h"

// The chest at the end of time, as it stands below the forge.
class ArkTest : public testing::Test {
protected:
    static GameManager& Game() { return *GameManager::Instance(); }
    // May be asked at any time during loading: the manager and then the floor are checked for
    // being there before anything is read from them. The last conditions tell a finished level
    // from one that is still being built or has no hero yet.
    static bool IsPlaying() {
        const Dungeon* floor = GameManager::HasInstance() ? Game().Dungeon() : nullptr;
        return floor && floor->FrameDungeonGenerationFinished >= 0 && !Game().IsLoadingLevel() &&
               Game().PrimaryPlayer();
    }

    template <class Condition>
    void RunUntil(Condition condition, int frames = 3000) {
        // The condition is tested before each frame, so nothing runs if it holds already. It is
        // asked once more after the loop and should therefore have no side effects.
        for (int i = 0; i < frames && !condition(); ++i) RunFrames();
        // A failed assertion leaves only this function. The caller goes on with its next step, so
        // one missed wait can bring further failures after it.
        ASSERT_TRUE(condition());
    }

    void Arrive() {
        Scenes::Load("ark");
        RunUntil(IsPlaying);
        RunFrames(150);  // the hero falls in, and gets the bullet
    }

    void Open() {
        ark = FindFirst<ArkController>(true);
        ASSERT_TRUE(ark);
        Game().Dungeon()->IsEndTimes = true;
        // Puts the hero just below the ark and a little to the left of its middle.
        Game().PrimaryPlayer()->WarpToPoint(ark->specRigidbody()->UnitBottomCenter() - Vector2(0.5f, 1));
        RunFrames(30);
        ark->Interact(Game().PrimaryPlayer());
        ark->Interact(Game().PrimaryPlayer());  // only once
        // Once used, the ark reports a huge distance even to near points, which keeps it out of
        // reach for another try.
        EXPECT_GT(ark->GetDistanceToPoint({}), 1000);
        RunUntil([] { return FindFirst<ClockhairController>() != nullptr; });
        EXPECT_EQ(FindAll<ClockhairController>().size(), 1u);
    }

    ArkController* ark = nullptr;
};

namespace {
struct Shot {
    PlayableCharacters hero;
    bool isBulletMade;
    // Must not be null, as the test reads its first character to choose between the two endings.
    const char* past;  // empty where the run ends
};
class ArkShotTest : public ArkTest, public testing::WithParamInterface<Shot> {};
}  // namespace

TEST_P(ArkShotTest, ShotLeadsIntoPastIfSmithHasMadeBullet) {
    Arrive();
    Open();
    const auto [hero, isBulletMade, past] = GetParam();
    // The hero and the flag are changed only now, with the chest open and before the shot, so they
    // must be read when the shot is fired and not on arrival.
    Game().PrimaryPlayer()->characterIdentity = hero;
    GameStatsManager::Instance()->SetFlag(TombrelFlags::BLACKSMITH_BULLET_COMPLETE, isBulletMade);
    InputFeed::Key(KeyCode::E, true);  // holds fire, and hurries the credits
    RunUntil([] { return TimeTubeCreditsController::IsTimeTubing; });
    if (*past) {
        // The name of the level alone isn't enough, since it may be set while the past is still
        // loading.
        RunUntil([past] { return GameManager::CurrentLevelName == past && IsPlaying(); });
        RunFrames(10);
        EXPECT_FALSE(Game().PreventPausing());
        EXPECT_FALSE(TimeTubeCreditsController::IsTimeTubing);
    } else {
        RunUntil([] {
            const DezavazovivController* book = DezavazovivController::Instance();
            return book && book->IsOpen();
        });
        EXPECT_EQ(GameManager::CurrentLevelName, "tt_forge");
    }
    // Keys stay down between tests. As a failed wait returns only from RunUntil, this line is
    // reached even then.
    InputFeed::Key(KeyCode::E, false);
}
// The acolyte may be left alone in a run of two, and his past needs both.
INSTANTIATE_TEST_SUITE_P(Heroes, ArkShotTest,
                         testing::Values(Shot{PlayableCharacters::Soldier, true, "fs_soldier"},
                                         Shot{PlayableCharacters::Soldier, false, ""},
                                         Shot{PlayableCharacters::CoopCultist, true, ""}));

// The stick that fires steers the clock, too.
TEST_F(ArkTest, AThumbThatOnlyRestsOnTheStickHoldsTheClockStill) {
    Arrive();
    InputFeed::TouchDown(0, {10, 10});  // which shows the controls
    RunFrames();
    InputFeed::TouchUp(0);
    Open();
    const TouchStickControl& stick = *InputManagerEx::Instance()->FireStickControl;
    // An eighth of the stick's width beside the centre of its ring: off the middle as a resting
    // thumb would be, but far from the edge.
    const Vector2 rest = stick.RingPosition() + Vector2(stick.WorldRect().width / 8, 0);
    // The stick lives in the world of the touch camera, while touches are given in the screen's
    // pixels.
    InputFeed::TouchDown(0, Vector2(InputManagerEx::Instance()->TouchCamera->WorldToScreen(rest)));
    // The limit is well below the usual 3000 frames, so a clock that drifts and delays the shot
    // makes the test fail.
    RunUntil([] { return TimeTubeCreditsController::IsTimeTubing; }, 900);
    InputFeed::TouchUp(0);
}
