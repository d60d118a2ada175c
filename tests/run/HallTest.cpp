/*
 * Plays through the hub as a player would: a hero is chosen by key, walks up to figures and things
 * by name, talks to them, and the tests then look at flags, statistics, pictures or who controls
 * whom. The fixture changes the account before the floor is built, because who and what stands
 * there depends on it. Talks, swaps of heroes and menus take time, so the frames run between the
 * steps belong to the tests.
 */
#include <gtest/gtest.h>

#include "../dungeon/CastleFloor.h"
#include "../text/Conversation.h"
#include "core/GameWindows.h"
#include "engine/scene/Scene.h"
#include "guikit/qvButton.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "items/IPlayerInteractable.h"
#include "net/RelayService.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteDefinition.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/SecondPlayer.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/TextBoxManager.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/PauseMenuController.h"

// Who and what is in the hub, once a hero was chosen.
namespace {
using enum TombrelFlags;

class HallTest : public testing::Test {
protected:
    // Before the hall is there, the account may be changed.
    explicit HallTest(const std::function<void()>& prepare = [] { stats().SetFlag(RUNNER_ACTIVE_IN_FOYER, true); }) {
        // The order matters: the scene first, then the account, then the floor, and a key when the
        // heroes are ready to be chosen. The account is changed while the hall can still be built
        // to match.
        Scenes::Load("merchant");
        RunFrames(2);
        prepare();
        stats().SetFlag(INTERNALDEBUG_HAS_SEEN_DEMO_TEXT, true);  // he knows the keys
        WaitForFloor();
        RunFrames(120);
        // Held for two frames before it is let go, so that the press is noticed. The long wait
        // after it lets the chosen hero take over.
        InputFeed::Key(KeyCode::Return, true);  // the first hero will do
        RunFrames(2);
        InputFeed::Key(KeyCode::Return, false);
        RunFrames(240);
    }
    static GameStatsManager& stats() { return *GameStatsManager::Instance(); }
    static PlayerController* Hero() { return GameManager::Instance()->PrimaryPlayer(); }
    // Puts the hero one unit below the named object and lets the frames settle. The object must
    // exist, as its position is used at once.
    static GameObject* GoTo(const char* name) {
        GameObject* found = FindObject(name);
        Hero()->WarpToPoint(Vector2(found->transform()->Position()) - Vector2(0, 1));
        RunFrames(20);
        return found;
    }
    // The last argument is the number of the first answer to give, counted from 0.
    static void TalkTo(const char* name, int firstAnswer = 0) {
        Converse(GoTo(name)->GetComponent<TalkDoerLite>(), Hero(), firstAnswer);
    }
    static std::string PictureOf(const char* name) {
        return FindObject(name)->GetComponent<spkBaseSprite>()->CurrentSprite()->name;
    }
};
class YoungHallTest : public HallTest {
protected:
    // Given instead of the usual preparation and not in addition to it, so the runner's flag is
    // not set here either.
    YoungHallTest()
        : HallTest([] {
              stats().SetFlag(ITEMSPECIFIC_ALTERNATE_GUNS_UNLOCKED, false);
              stats().SetFlag(ZORUVEZADE_UNLOCKED, false);
          }) {}
};
}  // namespace

TEST_F(HallTest, HeroesTradePlaces) {
    EXPECT_EQ(Hero()->characterIdentity, PlayableCharacters::Pilot);
    TalkTo("Soldier");
    RunFrames(120);
    EXPECT_EQ(Hero()->characterIdentity, PlayableCharacters::Soldier);
    // The hero who was given up stands in the hall again; without him there would be no way back.
    EXPECT_TRUE(FindObject("Pilot"));
    TalkTo("Pilot");
    RunFrames(120);
    EXPECT_EQ(Hero()->characterIdentity, PlayableCharacters::Pilot);
}

TEST_F(HallTest, WhoStaysWhenTwoPartGoesOnAsHeWas) {
    GameManager* game = GameManager::Instance();
    PlayerController* first = Hero();
    game->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    SecondPlayer::Become("PlayerCoopCultist", first->transform()->Position() + Vector3(1.5f, 0));
    RunFrames(10);
    ASSERT_TRUE(game->SecondaryPlayer());
    game->Pause();
    RunFrames(60);
    GameUIRoot* hud = GameUIRoot::Instance();
    // This button just asks for confirmation; the Yes below carries it out. Frames run in between
    // so that each panel is open before it is used.
    hud->PauseMenuPanel->GetComponent<PauseMenuController>()->ExitToMainMenuButton->DoClick();
    RunFrames(30);
    hud->AreYouSurePanel->Find<qvButton>("YesButton")->DoClick();
    RunFrames(60);
    EXPECT_FALSE(game->SecondaryPlayer());
    EXPECT_FALSE(GameManager::IsLocalCoop());
    // The very same object, so the first hero was neither replaced nor created anew.
    EXPECT_EQ(Hero(), first);
    EXPECT_FALSE(game->IsPaused());
    EXPECT_TRUE(first->AcceptingAnyInput());
}

TEST_F(HallTest, WhoChoosesAHeroWhileTheOtherOneLeadsOnKeepsHisGun) {
    GameManager* game = GameManager::Instance();
    game->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    const GameObject* soldier = FindObject("Soldier");
    PlayerController* second = SecondPlayer::Become("PlayerCoopCultist", soldier->transform()->Position());
    RunFrames(10);
    Foyer::Instance()->ProcessPlayerEnteredFoyer(second);
    soldier->GetComponent<TalkDoerLite>()->Interact(second);
    const GameUIRoot* hud = GameUIRoot::Instance();
    // Waits until an answer can be given, but for 600 frames at most, so that a talk that never
    // gets there does not hang the test.
    for (int i = 0; i < 600 && !hud->CanAnswer(); ++i) RunFrames();
    GameUIRoot::Instance()->SelectConversationResponse();
    RunFrames(10);
    // The leader departs 10 frames after the answer, in the middle of the change of heroes.
    Foyer::Instance()->OnDepartedFoyer();
    RunFrames(120);
    // Has to stop the test on failure, because the next check uses this player.
    ASSERT_EQ(game->SecondaryPlayer(), second) << "there is nobody else to become";
    EXPECT_TRUE(second->CurrentGun());
}

// The lift has taken both away already, and then the host is gone.
TEST_F(HallTest, NobodyIsOfferedToGoOnAloneBeforeThereIsAFloor) {
    // Static, so that the answer below can set them without capturing anything. They are cleared
    // by hand because they would keep their values if the test ran twice.
    static bool s_isAsked, s_canGoOn;
    s_isAsked = s_canGoOn = false;
    // The usual answer is kept and put back at the end, since the window is shared by the whole
    // program.
    const auto windows = GameWindows::AskAboutConnection;
    GameWindows::AskAboutConnection.SetAnswer([](const PlayerQuestion& question) {
        s_isAsked = true;
        // An empty cancel means that the question offers no way to go on alone.
        s_canGoOn = static_cast<bool>(question.cancel);
    });
    Foyer::Instance()->OnDepartedFoyer();
    RelayService::Instnace()->AskWhetherToGoOn();
    EXPECT_TRUE(s_isAsked);
    EXPECT_FALSE(s_canGoOn);
    GameWindows::AskAboutConnection = windows;
}

TEST_F(HallTest, TheMerchantTalksToWhoRingsHisBell) {
    GameManager::Instance()->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    auto* bell = FindObject("Bell")->GetComponent<TalkDoerLite>();
    PlayerController* second = SecondPlayer::Become("PlayerCoopCultist", bell->transform()->Position() - Vector3(0, 1));
    RunFrames(10);
    bell->Interact(second);
    RunFrames(10);
    // The bell passes on who rang it, so the merchant talks to the second player and the first one
    // keeps control of his hero.
    EXPECT_EQ(FindObject("Merchant")->GetComponent<TalkDoerLite>()->TalkingPlayer(), second);
    EXPECT_TRUE(Hero()->AcceptingAnyInput());
}

TEST_F(HallTest, TheSnailShinesAfterAnExpensiveDrink) {
    const float credits = stats().GetPlayerStatValue(TrackedStats::META_CURRENCY);
    TalkTo("Snail", 1);
    EXPECT_FALSE(stats().GetFlag(TONIC_IS_LOADED)) << credits;
    // Fills up to exactly 120, whatever was there before. The drink takes 100 of it, which leaves
    // the 20 checked below.
    stats().RegisterStatChange(TrackedStats::META_CURRENCY, 120 - credits);
    TalkTo("Snail", 1);
    EXPECT_TRUE(stats().GetFlag(TONIC_IS_LOADED));
    EXPECT_EQ(stats().GetPlayerStatValue(TrackedStats::META_CURRENCY), 20);
}

TEST_F(HallTest, ABeatenRunnerRests) {
    // He is in the hall because the usual preparation sets his flag.
    auto* runner = GoTo("Runner")->GetComponent<TalkDoerLite>();
    runner->Interact(Hero());
    RunFrames(5);
    EXPECT_EQ(runner->scriptrailFsm()->ActiveState()->name, "Rest");
}

TEST_F(HallTest, RunsArePaintedAndWashed) {
    // Compared with the state found and not with a fixed one, as the account may come either way.
    const bool wasPainted = stats().rainbowRunToggled;
    TalkTo("Motley");
    EXPECT_NE(stats().rainbowRunToggled, wasPainted);
    TalkTo("Motley");
    EXPECT_EQ(stats().rainbowRunToggled, wasPainted);
}

TEST_F(HallTest, TheStatueSaysWhatIsMissing) {
    GameObject* statue = GoTo("Statue");
    statue->GetComponent<IPlayerInteractable>()->Interact(Hero());
    RunFrames(5);
    Transform* tablet = statue->transform()->Find("Tablet");
    EXPECT_TRUE(TextBoxManager::HasTextBox(tablet));
    size_t parts = 0;
    for (auto* picture : tablet->gameObject()->GetComponentsInChildren<spkBaseSprite>())
        parts += picture->CurrentSprite() && picture->CurrentSprite()->name.starts_with("forged_bullet");
    EXPECT_EQ(parts, 4u);
}

TEST_F(HallTest, OtherGunsAreForThoseWhoHaveEarnedThem) {
    EXPECT_EQ(PictureOf("Mended Floor"), "floor_003");
    auto* shrine = GoTo("Gun Shrine")->GetComponent<IPlayerInteractable>();
    // Asks the shrine and takes the first answer. The frames give the text time to appear, the key
    // time to be noticed and the change time to happen.
    auto ask = [&] {
        shrine->Interact(Hero());
        RunFrames(40);
        GameUIRoot::Instance()->SetConversationResponse(0);
        InputFeed::Key(KeyCode::Return, true);
        RunFrames(3);
        InputFeed::Key(KeyCode::Return, false);
        RunFrames(30);
    };
    ask();
    EXPECT_FALSE(Hero()->UsingAlternateStartingGuns);
    // Earned for this hero alone. From here on each visit switches the guns: on with the first,
    // back with the second.
    stats().SetCharacterSpecificFlag(Hero()->characterIdentity,
                                     CharacterSpecificTombrelFlags::KILLED_PAST_ALTERNATE_COSTUME, true);
    ask();
    EXPECT_TRUE(Hero()->UsingAlternateStartingGuns);
    ask();
    EXPECT_FALSE(Hero()->UsingAlternateStartingGuns);
}

TEST_F(YoungHallTest, TheFloorIsBroken) {
    // The same spot shows floor_003 once the other guns are unlocked. Until then the shrine and
    // the coat rack are not in the hall at all.
    EXPECT_EQ(PictureOf("Mended Floor"), "floor_001");
    EXPECT_FALSE(FindObject("Gun Shrine"));
    EXPECT_FALSE(FindObject("Coat Rack"));
}
