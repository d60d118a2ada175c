/*
 * Drives GameManager through loads of small made-up floors and checks what outlasts a change of
 * level and what doesn't. The fixture builds the scenes and the floor lists; a test then asks for
 * a load, calls RunUntilLoaded and looks at the dungeon's name, the next index, the seed or the
 * hero. Loads take several frames, so a result may be read only after that wait. The last test
 * leaves the floors aside and shows the loading panel by itself.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/shown/Book.h"
#include "dungeon/Dungeon.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/RenderTarget.h"
#include "engine/input/Input.h"
#include "engine/input/TouchButtonControl.h"
#include "engine/scene/Scene.h"
#include "guikit/qvSprite.h"
#include "input/InputManagerEx.h"
#include "modes/ChallengeManager.h"
#include "player/PlayerController.h"
#include "run/Foyer.h"
#include "run/FoyerPreloader.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/LoadingPanelManager.h"
#include "run/OrvikResources.h"
#include "run/RunData.h"
#include "ui/DezavazovivController.h"

namespace {
// A run of two floors after the hub, and a side floor.
class LevelLoadingTest : public testing::Test {
protected:
    LevelLoadingTest() {
        // The two templates share one level and differ in name, so the dungeon's name tells which
        // was loaded: Base_One becomes "One(Clone)".
        Pack::Make("dungeon_scene_001", {{"Floor.scene.yaml", "- {name: Loader, components: [DungeonAutoLoader]}"}});
        Pack::Make("foyer_001", {{"Hub.scene.yaml", "- {name: Hub}"}});
        Pack::Make("dungeons/base_one", {{"Base_One.template.yaml", "from: TestLevel/Level\nname: One"}});
        Pack::Make("dungeons/base_two", {{"Base_Two.template.yaml", "from: TestLevel/Level\nname: Two"}});
        GameStatsManager::Load(1);
        manager = GameManager::Instance();
        // The order gives the indices that the tests count with: hub 0, "one" 1, "two" 2. An index
        // of 3 is past the end.
        manager->dungeonFloors = {Floor("tt_foyer", ""), Floor("one", "Base_One"), Floor("two", "Base_Two")};
        // These floors have no index. "side" uses the same template as "two", so the name
        // "Two(Clone)" can mean either, and only NextLevelIndex tells them apart.
        manager->customFloors = {Floor("side", "Base_Two"), Floor("Plain", "")};
    }

    static Ref<GameLevelDefinition> Floor(std::string scene, std::string prefab) {
        Ref<GameLevelDefinition> floor = New<GameLevelDefinition>();
        floor->dungeonSceneName = std::move(scene);
        floor->dungeonPrefabPath = std::move(prefab);
        return floor;
    }

    // A load must have begun before the call. The wait is limited to 60 rounds, so a load that
    // hangs fails instead of blocking the tests. An ASSERT here leaves only this helper, and the
    // test itself goes on. The frames at the end let the new floor start.
    void RunUntilLoaded() {
        ASSERT_TRUE(manager->IsLoadingLevel());
        for (int i = 0; i < 60 && manager->IsLoadingLevel(); ++i) RunFrames();
        ASSERT_FALSE(manager->IsLoadingLevel());
        RunFrames();
    }

    GameManager* manager;
};
}  // namespace

TEST_F(LevelLoadingTest, GoesFromFloorToFloorWithOneSeed) {
    int told = 0;
    // The handler is a template argument and so can't capture anything; it reaches the local count
    // through this static pointer.
    static int* s_told;
    s_told = &told;
    manager->OnNewLevelFullyLoaded.Add<[] { ++*s_told; }>();
    manager->LoadNextLevel();
    RunUntilLoaded();
    ASSERT_TRUE(manager->Dungeon());
    EXPECT_EQ(manager->Dungeon()->Name(), "One(Clone)");
    EXPECT_TRUE(manager->PrimaryPlayer());
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_EQ(manager->CurrentFloor(), 1);
    int seed = manager->CurrentRunSeed();
    EXPECT_NE(seed, 0);

    // Belongs to floor one, where nobody takes it back. It must be gone after the load, or the
    // hero couldn't be moved on the next floor.
    manager->PrimaryPlayer()->SetInputOverride("a thing of this floor");
    manager->DelayedLoadNextLevel(0.5f);
    // The second request is dropped although its delay is shorter. From floor 1 the load leads to
    // floor 2 and the next index is 3; if both counted, a floor would be passed over and told
    // would not be 2.
    manager->DelayedLoadNextLevel(0.1f);  // one is on its way
    RunUntilLoaded();
    EXPECT_FALSE(manager->PrimaryPlayer()->IsInputOverridden());
    EXPECT_EQ(manager->Dungeon()->Name(), "Two(Clone)");
    EXPECT_EQ(manager->CurrentRunSeed(), seed);
    EXPECT_EQ(manager->NextLevelIndex(), 3);
    EXPECT_EQ(told, 2);
}

TEST_F(LevelLoadingTest, LeadsDownAlsoWhomSomethingPullsOutOfTheHole) {
    manager->LoadNextLevel();
    RunUntilLoaded();
    PlayerController* hero = manager->PrimaryPlayer();
    // He falls towards "side" but is pulled out after 30 frames, while the way down has begun. The
    // load must still come to its end, which shows in the name changing from "One(Clone)" to
    // "Two(Clone)".
    hero->LevelToLoadOnPitfall = "side";
    hero->Fall();
    RunFrames(30);
    hero->PitOut();  // as his death does
    RunFrames(180);
    EXPECT_EQ(manager->Dungeon()->Name(), "Two(Clone)") << "the picture would stay dark";
}

// What hid it may have ended with its floor, as a white fade does when the run is left.
TEST_F(LevelLoadingTest, FingersFindThePauseButtonOnEachFloor) {
    InputFeed::TouchDown(0, {10, 10});
    RunFrames(2);
    InputFeed::TouchUp(0);
    ASSERT_TRUE(InputManagerEx::Instance());
    // Hidden on purpose before the load, with nothing here that shows it again, so only the
    // arrival on the floor can bring it back.
    InputManagerEx::Instance()->SetPauseBtnActive(false);
    manager->LoadNextLevel();
    RunUntilLoaded();
    EXPECT_TRUE(InputManagerEx::Instance()->PauseBtn->gameObject()->IsActive());
}

TEST_F(LevelLoadingTest, FindsLevelsByTheirNames) {
    manager->SetNextLevelIndex(1);
    manager->LoadCustomLevel("side");
    RunUntilLoaded();
    EXPECT_EQ(manager->Dungeon()->Name(), "Two(Clone)");
    // A custom level doesn't move the place in the list: the next index is still the 1 set above.
    EXPECT_EQ(manager->NextLevelIndex(), 1);

    // An injected name goes before the index: "two" is loaded although floor 1 would be next. It
    // is used up as soon as the load is asked for, and counting goes on from the floor found, so 2
    // gives 3.
    manager->InjectedLevelName = "two";
    manager->LoadNextLevel();
    EXPECT_EQ(manager->InjectedLevelName, "");
    RunUntilLoaded();
    EXPECT_EQ(manager->NextLevelIndex(), 3);

    manager->LoadNextLevel();  // the list begins again with the hub
    RunUntilLoaded();
    EXPECT_TRUE(FindObject("Hub"));
    EXPECT_TRUE(manager->IsFoyer());

    // An unknown name is reported and begins no load, so there is nothing to wait for.
    ExpectError("There is no level 'nowhere'");
    manager->LoadCustomLevel("nowhere");
    EXPECT_FALSE(manager->IsLoadingLevel());
}

TEST_F(LevelLoadingTest, LetsTheHubsManagerFinish) {
    // This hub brings a manager of its own, with three floors, which takes the place of the one
    // that loads it.
    Pack::Make("foyer_001",
               {{"Hub.scene.yaml", "- {name: Hub, components: [GameManager: {dungeonFloors: [{}, {}, {}]}]}"}});
    Ref<GameManager> old = manager;
    manager->LoadCharacterSelect();
    // A Ref turns false when its object has ended, so this waits until the old manager is gone.
    // The member must then be fetched anew, because RunUntilLoaded works with it.
    for (int i = 0; i < 60 && old; ++i) RunFrames();
    manager = GameManager::Instance();
    EXPECT_EQ(manager->Name(), "Hub");
    EXPECT_TRUE(manager->IsSelectingCharacter);
    RunUntilLoaded();
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_FALSE(GameManager::IsReturningToHub);
}

TEST_F(LevelLoadingTest, ForgetsTheRunInTheHall) {
    manager->LoadNextLevel();
    RunUntilLoaded();
    // Leaves two traces of a run, a mode held statically and counts held by the manager. Both must
    // be gone in the hub.
    ChallengeManager::SetChallengeModeType(ChallengeModeType::ChallengeMode);
    manager->RunData->HollwinInjectionRunCounts = {1};
    RunFrames(2);
    manager->LoadCharacterSelect();
    RunUntilLoaded();
    EXPECT_EQ(manager->RunData->HollwinInjectionRunCounts, std::vector<int>());
    EXPECT_EQ(ChallengeManager::ChallengeModeType(), ChallengeModeType::None);
    EXPECT_FALSE(ChallengeManager::CHALLENGE_MODE_ACTIVE);
}

TEST_F(LevelLoadingTest, EndsTheManagerOnTheWayToTheMainMenu) {
    Pack::Make("hub", {{"tt_foyer.scene.yaml", "- {name: Hub, components: [GameManager]}"}});
    Ref<GameManager> old = manager;
    // Unlike the way to the character select, this one has to end the old manager, and the scene's
    // own takes over without a load still going on.
    GameManager::LeaveToModeSelect(true, false, false);
    RunFrames(20);
    EXPECT_FALSE(old);
    EXPECT_EQ(GameManager::Instance()->Name(), "Hub");
    EXPECT_TRUE(Foyer::DoMainMenu());
    EXPECT_FALSE(GameManager::Instance()->IsLoadingLevel());
}

TEST_F(LevelLoadingTest, RestartsOnTheFirstFloorWithTheSameCharacter) {
    manager->LoadNextLevel();
    RunUntilLoaded();
    manager->LoadNextLevel();
    RunUntilLoaded();
    int seed = manager->CurrentRunSeed();
    // Mode, costume and counts are all given values that a fresh run wouldn't have, so that each
    // check below shows a reset or, for the costume, a handing on.
    manager->SetCurrentGameMode(GameManagerGameMode::BOSSRUSH);
    manager->PrimaryPlayer()->CostumeId = 2;
    manager->RunData->HollwinInjectionRunCounts = {1};
    manager->DelayedQuickRestart(0.1f);
    RunUntilLoaded();
    RunFrames();
    EXPECT_EQ(manager->Dungeon()->Name(), "One(Clone)");
    EXPECT_NE(manager->CurrentRunSeed(), seed);
    EXPECT_EQ(manager->CurrentGameMode(), GameManagerGameMode::NORMAL);
    EXPECT_EQ(GameManager::ForceQuickRestartCostumeIdP1, 2);
    // Only the old value is ruled out, as the new run's first floor may already have put counts of
    // its own there.
    EXPECT_NE(manager->RunData->HollwinInjectionRunCounts, std::vector<int>{1});
    EXPECT_FALSE(manager->JustDidQuickStart);

    // The hero to restart with is now another than the one who wears costume 2, so the costume
    // isn't handed on and the id falls back to 0.
    GameManager::LastUsedPlayerPrefab = OrvikResources::Load("PlayerMarine");
    manager->PrimaryPlayer()->CostumeId = 2;
    manager->DelayedQuickRestart(0.1f);
    RunUntilLoaded();
    EXPECT_EQ(GameManager::ForceQuickRestartCostumeIdP1, 0) << "another hero has clothes of his own";
}

TEST_F(LevelLoadingTest, WhoDiesInAPastBeginsItAgain) {
    // Both rounds mark "side" as a past and restart from it. Lost, it is loaded again as
    // "Two(Clone)"; won, the run begins at the first floor as "One(Clone)". No injected name may
    // remain, or it would divert the next load.
    for (bool isWon : {false, true}) {
        manager->LoadCustomLevel("side");
        RunUntilLoaded();
        manager->Dungeon()->LevelOverrideType = GameManagerLevelOverrideState::CHARACTER_PAST;
        Book::lastOpenIsVictory = isWon;
        manager->DelayedQuickRestart(0.1f);
        RunUntilLoaded();
        EXPECT_EQ(manager->Dungeon()->Name(), isWon ? "One(Clone)" : "Two(Clone)");
        EXPECT_EQ(manager->InjectedLevelName, "");
        ASSERT_TRUE(manager->PrimaryPlayer());
    }
}

TEST_F(LevelLoadingTest, TheNextFloorCanBeSeen) {
    // Pixels can be read only from a display that draws, so one is opened offscreen before the
    // floor is loaded.
    Display::Open({.kind = DisplayKind::Offscreen});
    Pack::Make("dungeon_scene_001",
               {{"Floor.scene.yaml", "- {name: Loader, components: [DungeonAutoLoader]}\n- from: HUD/GameUI"}});
    manager->LoadNextLevel();
    RunUntilLoaded();
    // One pixel with some blue is enough to tell a floor that is shown from a screen that stayed
    // black.
    EXPECT_GT(RenderTarget::Screen()->Pixel(300, 300).b, 0.1f);
}

TEST_F(LevelLoadingTest, ARatRunsOverTheScreenOnTheWayToItsLair) {
    GameObject* panel = GameObject::Instantiate(OrvikResources::Load("HUD/LoadingPanel"));
    auto* screen = panel->GetComponent<LoadingPanelManager>();
    FoyerPreloader::IsFirstLoadScreen = false;
    // The same panel is shown twice, first with the rat and then without. Rat and flame exclude
    // each other, so each showing has to set both anew and not only switch one on.
    for (bool isRatLoad : {true, false}) {
        FoyerPreloader::IsRatLoad = isRatLoad;
        screen->ShowLoadingPanel();
        RunFrames(2);
        EXPECT_EQ(panel->transform()->Find("GUI/Rat")->gameObject()->GetComponent<qvSprite>()->IsVisible(), isRatLoad);
        EXPECT_NE(panel->transform()->Find("GUI/Flame")->gameObject()->GetComponent<qvSprite>()->IsVisible(),
                  isRatLoad);
        screen->HideLoadingPanel();
    }
}
