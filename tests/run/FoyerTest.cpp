/*
 * Plays the way from the launch through logos, story and choice of mode into the hall, and the
 * choice of a hero there, by feeding keys, touches and clicks and letting frames run. Launch()
 * goes on from BeginStory(), while EnterHub() leaves all that out and loads the hub directly.
 * Scenes and windows take a varying number of frames, so the tests wait for conditions with
 * RunUntil(). Static switches, the save slot and the statistics outlive a test, which is why
 * several are set before use or put back afterwards.
 */
#include "run/Foyer.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/BeInviteData.h"
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/Procedures.h"
#include "app/UIComponent.h"
#include "core/SettingComponent.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "input/AimDevice.h"
#include "net/PlayerService.h"
#include "online/UILoginOfflineContinueStrategies.h"
#include "online/UIModeSelectWindow.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/KeysLesson.h"
#include "run/OrvikResources.h"
#include "run/SaveManager.h"
#include "run/SettingDataKey.h"
#include "run/TrackedStats.h"
#include "text/StringTableManager.h"
#include "text/spkTextMesh.h"
#include "ui/CharacterSelectController.h"
#include "ui/FinalIntroSequenceCard.h"
#include "ui/FinalIntroSequenceManager.h"
#include "ui/FoyerInfoPanelController.h"
#include "view/TitleDioramaController.h"
#include "world/FoyerCharacterSelectFlag.h"
#include "world/pasts/TerminatorPanelController.h"

namespace {
// Gives the condition up to 1500 frames and fails if it still doesn't hold. ASSERT_TRUE leaves
// only this function, so the calling test runs on after a failure. The condition is asked again
// after the loop and must bear being asked repeatedly.
void RunUntil(const std::function<bool()>& isReady) {
    for (int i = 0; i < 1500 && !isReady(); ++i) RunFrames();
    ASSERT_TRUE(isReady());
}

// The key is down for two frames and up for two, so that two presses in a row are seen as two and
// not as one long one.
void Press(KeyCode key) {
    InputFeed::Key(key, true);
    RunFrames(2);
    InputFeed::Key(key, false);
    RunFrames(2);
}

// The hub without its title, waiting for a choice.
void EnterHub() {
    Scenes::Load("hub");
    // FoyerExist() is asked first, so Instance() is not touched while the hub is still loading.
    RunUntil([] { return Foyer::FoyerExist() && Foyer::Instance()->IsWaitingSelect; });
    RunFrames(70);  // the panel unrolls
}

// Looks at inactive figures as well, since tests ask about some that were taken away. An unknown
// path gives null, and most callers use the result unasked, so the path has to be right.
FoyerCharacterSelectFlag* Figure(std::string_view path) {
    for (FoyerCharacterSelectFlag* figure : FindAll<FoyerCharacterSelectFlag>(true))
        if (figure->CharacterPrefabPath == path) return figure;
    return nullptr;
}
// False also while there is no UI component yet, so it can be polled from the first frame of a
// launch.
bool IsOpen(UIWindowId id) { return GameEntry::UI() && GameEntry::UI()->IsUIWindowOpened(id); }

// The path is relative to the window, which must be open. No frame runs here: a test can check at
// once what the click itself does, but has to wait for the rest.
void ClickIn(UIWindowId id, std::string_view path) {
    GameEntry::UI()->GetUIWindow(id)->transform()->Find(path)->GetComponent<Button>()->Click();
}

// Past the logos, whose window closes, to the story's.
void BeginStory() {
    // These are static and keep what an earlier test left in them, so they are set before the
    // scene is loaded.
    Foyer::DoIntroSequence = true;
    Foyer::SetDoMainMenu(true);
    FinalIntroSequenceManager::needSkip = false;
    Scenes::Load("launch");
    RunUntil([] { return Foyer::FoyerExist(); });
    RunUntil([] { return IsOpen(UIWindowId::SkipAniPanel); });
    Press(KeyCode::Z);
    RunFrames(5);
}

// Past the story, too, to the choice of the mode.
void Launch() {
    BeginStory();
    ClickIn(UIWindowId::SkipAniPanel, "Skip");
    EXPECT_FALSE(GameEntry::DataCenter()->IsOpenLoginFoyer);
    // Still in the frame of the click, the title is not revealed; it comes in the frames that
    // follow.
    EXPECT_FALSE(Foyer::IsDioramaRevealed(false));
    RunUntil([] { return IsOpen(UIWindowId::ModeSelect); });
}
}  // namespace

TEST(FoyerTest, LetsThePlayerChooseAHeroAndWalk) {
    EnterHub();
    RunFrames();
    EXPECT_EQ(Foyer::Instance()->CurrentSelectedCharacterFlag.Get(), Figure("PlayerRogue"));
    Press(KeyCode::LeftArrow);  // round to the last one, and back past the first
    RunFrames(20);
    EXPECT_NE(Foyer::Instance()->CurrentSelectedCharacterFlag.Get(), Figure("PlayerRogue"));
    // The first step leads from the last figure back to PlayerRogue, and the other two lead on to
    // PlayerConvict.
    for (int i = 0; i < 3; ++i) {
        Press(KeyCode::RightArrow);
        RunFrames(20);
    }
    EXPECT_EQ(Foyer::Instance()->CurrentSelectedCharacterFlag.Get(), Figure("PlayerConvict"));
    // Each change of figure changes the panel too, and only the current one may be left.
    EXPECT_EQ(FindAll<FoyerInfoPanelController>().size(), 1u);
    Press(KeyCode::Return);
    RunUntil([] { return GameManager::Instance()->PrimaryPlayer() != nullptr; });
    RunFrames(40);

    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    EXPECT_EQ(hero->characterIdentity, PlayableCharacters::Convict);
    EXPECT_FALSE(Figure("PlayerConvict")->GetActive()) << "she can't be there twice";
    EXPECT_TRUE(Figure("PlayerRogue")->GetActive());
    EXPECT_TRUE(FindAll<FoyerInfoPanelController>().empty());
    EXPECT_FALSE(hero->CurrentGun()) << "nobody shoots here";
    const Vector3 place = hero->transform()->Position();
    // A key pressed this soon doesn't close the page. After 60 more frames W gets through and
    // moves the hero up by more than one unit within 20 frames.
    Press(KeyCode::Space);
    EXPECT_TRUE(KeysLesson::IsShown()) << "nobody has read so fast";
    RunFrames(60);
    InputFeed::Key(KeyCode::W, true);
    RunFrames(20);
    EXPECT_GT(hero->transform()->Position().y, place.y + 1);

    // Leaving gives the hero the gun that was kept from him inside.
    Foyer::Instance()->OnDepartedFoyer();
    EXPECT_TRUE(hero->CurrentGun());
    EXPECT_FALSE(Foyer::FoyerExist());
}

TEST(FoyerTest, TeachesWhoPlaysWithFingersToo) {
    EnterHub();
    GameObject::Instantiate(OrvikResources::Load("Touch/TouchControls"));
    auto tap = [] {
        InputFeed::TouchDown(0, {700, 400});
        RunFrames(2);
        InputFeed::TouchUp(0);
        RunFrames(2);
    };
    Press(KeyCode::Return);
    RunUntil([] { return GameManager::Instance()->PrimaryPlayer() != nullptr; });
    // The first tap makes the game notice that fingers are used. The page then has to stand for a
    // while, here 90 frames, before the second tap closes it.
    tap();
    ASSERT_TRUE(AimDevice::UsesFingers());
    RunFrames(90);
    ASSERT_TRUE(KeysLesson::IsShown());
    tap();
    EXPECT_FALSE(KeysLesson::IsShown());
}

TEST(FoyerTest, WhoHoldsAWayWalksOnPastTheFirstPage) {
    EnterHub();
    Press(KeyCode::Return);
    RunUntil([] { return GameManager::Instance()->PrimaryPlayer() != nullptr; });
    // The key is already down when the page appears, so no new press can close it. Holding is
    // enough, but only after more than 60 and at most 100 frames.
    InputFeed::Key(KeyCode::S, true);
    RunUntil([] { return KeysLesson::IsShown(); });
    RunFrames(60);
    EXPECT_TRUE(KeysLesson::IsShown());
    RunFrames(40);
    EXPECT_FALSE(KeysLesson::IsShown());
    InputFeed::Key(KeyCode::S, false);
}

TEST(FoyerTest, TakesAwayAllPanelsHoweverFastOneChooses) {
    EnterHub();
    Press(KeyCode::RightArrow);
    Press(KeyCode::Return);  // the new panel is still taking the old one's place
    RunUntil([] { return GameManager::Instance()->PrimaryPlayer() != nullptr; });
    // Two panels were on their way when the choice was made, and neither may be left over.
    RunFrames(40);
    EXPECT_TRUE(FindAll<FoyerInfoPanelController>().empty());
}

TEST(FoyerTest, StepsOverAllHeroesFromLeftToRight) {
    EnterHub();
    const auto place = [] { return Foyer::Instance()->CurrentSelectedCharacterFlag->transform()->Position().x; };
    const float first = place();
    int steps = 0, waysBack = 0;
    // The walk ends when the first position comes round again. With heroes at 1, 2, 3 and 4 it
    // takes four steps from 1, and only the one from 4 to 1 goes back. Beginning elsewhere gives
    // the same count, as a ring ordered from left to right has one way back.
    for (float last = first; steps == 0 || place() != first; last = place(), ++steps) {
        // Ends the walk if the first position never returns.
        ASSERT_LT(steps, 20);
        Press(KeyCode::RightArrow);
        RunFrames(70);
        waysBack += place() < last;
    }
    EXPECT_GT(steps, 3);
    EXPECT_EQ(waysBack, 1) << "from the last one to the first";
}

TEST(FoyerTest, LeavesTheAcolyteToASecondPlayer) {
    EnterHub();
    // With this mode the acolyte's figure appears, yet one can't step onto it: left from the first
    // figure still leads to PlayerGuide.
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
    RunFrames(5);
    EXPECT_TRUE(Figure("PlayerCoopCultist")->GetActive());
    Press(KeyCode::LeftArrow);  // to the last one, beside whom he stands
    RunFrames(20);
    EXPECT_EQ(Foyer::Instance()->CurrentSelectedCharacterFlag.Get(), Figure("PlayerGuide"));
}

TEST(FoyerTest, TakesCurrencyForSomeHeroes) {
    EnterHub();
    GameStatsManager* stats = GameStatsManager::Instance();
    GameObject* hero = Resources::Load<GameObject>("PlayerMarine");
    stats->BeginNewSession(hero->GetComponent<PlayerController>());
    FoyerCharacterSelectFlag* figure = Figure("PlayerMarine");
    // A figure with IsZodov costs 5 and one with IsZoruvezade 7. Each is tried with one too little
    // and then with just enough.
    struct {
        bool isZodov, isZoruvezade;
        float currency;
        bool canBeSelected;
    } cases[] = {{true, false, 4, false}, {true, false, 5, true}, {false, true, 6, false}, {false, true, 7, true}};
    for (const auto& [isZodov, isZoruvezade, currency, canBeSelected] : cases) {
        figure->IsZodov = isZodov;
        figure->IsZoruvezade = isZoruvezade;
        // RegisterStatChange() adds to the value, so it gets the difference to the wanted amount:
        // 1 to go from 4 to 5.
        stats->RegisterStatChange(TrackedStats::META_CURRENCY,
                                  currency - stats->GetPlayerStatValue(TrackedStats::META_CURRENCY));
        EXPECT_EQ(figure->CanBeSelected(), canBeSelected) << currency;
    }
    // The 7 left from the last case would be enough, so it is the inactive figure alone that
    // forbids the choice.
    figure->SetActiveNPC(false);
    EXPECT_FALSE(figure->CanBeSelected());
    EXPECT_EQ(stats->GetPlayerStatValue(TrackedStats::META_CURRENCY), 7);
    // Choosing and paying are separate steps: the callback leaves the 7 alone, and TakePrice()
    // takes them.
    figure->OnSelectedCharacterCallback(GameObject::Instantiate(hero)->GetComponent<PlayerController>());
    EXPECT_EQ(stats->GetPlayerStatValue(TrackedStats::META_CURRENCY), 7) << "who comes back as him has paid";
    figure->TakePrice();
    EXPECT_EQ(stats->GetPlayerStatValue(TrackedStats::META_CURRENCY), 0);
}

TEST(FoyerTest, WhoBeginsWithADearHeroPays) {
    EnterHub();
    GameStatsManager* stats = GameStatsManager::Instance();
    stats->BeginNewSession(Resources::Load<GameObject>("PlayerRogue")->GetComponent<PlayerController>());
    stats->RegisterStatChange(TrackedStats::META_CURRENCY, 8);
    // The session that brought the 8 is over before the choice, so the price of 5 has to come out
    // of what is kept beyond it, and 3 are left.
    stats->EndSession(true);
    Foyer::Instance()->CurrentSelectedCharacterFlag->IsZodov = true;
    Press(KeyCode::Return);
    RunUntil([] { return GameManager::Instance()->PrimaryPlayer() != nullptr; });
    RunFrames(5);
    EXPECT_EQ(stats->GetPlayerStatValue(TrackedStats::META_CURRENCY), 3);
}

TEST(FoyerTest, TellsAStoryUntilThePlayerHasEnough) {
    BeginStory();
    const auto* intro = FindFirst<FinalIntroSequenceManager>();
    // The key is looked up first, because the mesh holds the finished text and not the key.
    auto isShown = [&](const char* key) {
        return intro->IntroTextMesh->text().find(StringTableManager::GetIntroString(key)) != std::string::npos;
    };
    auto visibility = [&](int card) {
        return intro->IntroCards[card]->SpriteRenderers[0]->OwnMaterial()->GetFloat("_AlphaMod");
    };
    RunUntil([&] { return isShown("#INTRO_VIDEO_01"); });
    RunUntil([&] { return isShown("#INTRO_VIDEO_02a"); });
    EXPECT_FALSE(isShown("#INTRO_VIDEO_02b"));
    // A frame has to pass before the new text can be measured as a mesh.
    RunFrames();
    EXPECT_GT(intro->IntroTextMesh->GetComponent<MeshRenderer>()->GetBounds().Size().x, 1);
    // The parts of one card's text add up, so 02b joins 02a instead of replacing it. The first
    // card is still fully visible then, and by 03 the second has taken its place.
    RunUntil([&] { return isShown("#INTRO_VIDEO_02b"); });
    EXPECT_TRUE(isShown("#INTRO_VIDEO_02a"));
    EXPECT_EQ(visibility(0), 1);
    EXPECT_EQ(visibility(1), 0);
    RunUntil([&] { return isShown("#INTRO_VIDEO_03"); });
    // These are limits and not exact values, as a fade may end a little beyond 0 or 1.
    EXPECT_LE(visibility(0), 0);
    EXPECT_GE(visibility(1), 1);
    EXPECT_FALSE(Foyer::IsDioramaRevealed(false));
    // The press closes the window at once, but the title needs more frames to be revealed. The
    // story counts as known although its rest was skipped.
    Press(KeyCode::Z);
    EXPECT_FALSE(IsOpen(UIWindowId::SkipAniPanel));
    RunUntil([] { return Foyer::IsDioramaRevealed(false); });
    EXPECT_TRUE(intro->KnowsStory());
}

TEST(FoyerTest, HearsThatTheStoryIsSkippedWhileTheLogosFade) {
    BeginStory();
    EXPECT_FALSE(FinalIntroSequenceManager::needSkip) << "one press is enough for one thing only";
    // The press in BeginStory() only closed the logos' window. This one is noted in needSkip, and
    // the way then leads on to the choice of the mode.
    Press(KeyCode::Z);
    RunFrames();
    EXPECT_TRUE(FinalIntroSequenceManager::needSkip);
    RunUntil([] { return IsOpen(UIWindowId::ModeSelect); });
}

// Alone and without a network, the way to the hall leads through all windows.
TEST(FoyerTest, LeadsFromTheTitleIntoTheHall) {
    Launch();
    EXPECT_TRUE(Foyer::IsDioramaRevealed(false));
    // Without a network the player is logged in and gets an id without being shown the login
    // window.
    EXPECT_FALSE(IsOpen(UIWindowId::LoginMenu));
    EXPECT_TRUE(PlayerService::Instnace()->IsLogined);
    EXPECT_NE(PlayerService::SelfPlayerObjectId(), "");

    ClickIn(UIWindowId::ModeSelect, "Panel/Modes/Single");
    RunUntil([] { return Foyer::FoyerExist() && Foyer::Instance()->IsWaitingSelect; });
    EXPECT_FALSE(IsOpen(UIWindowId::ModeSelect));
    EXPECT_FALSE(Foyer::DoMainMenu());
}

// Whatever leads away from the title leads back to it when it comes to nothing.
TEST(FoyerTest, TheTitleAlwaysHasItsButtons) {
    Launch();
    // An open window is not enough: the procedure must be back at the choice of the mode, the
    // button must be active, and no waiting window may be open.
    const auto isThere = [] {
        return IsOpen(UIWindowId::ModeSelect) && As<ProcedureModeSelect>(GameEntry::Procedure()->CurrentProcedure()) &&
               GameEntry::UI()
                   ->GetUIWindow(UIWindowId::ModeSelect)
                   ->transform()
                   ->Find("Panel/Modes/Single")
                   ->gameObject()
                   ->IsActive() &&
               !IsOpen(UIWindowId::Waiting);
    };
    ASSERT_TRUE(isThere());
    // The change of state takes effect at once, so the title is gone before a frame has run. The
    // join that fails must then bring it back by itself.
    GameEntry::Procedure()->ChangeToState<ProcedureJoinInvite>(
        New<BeInviteData>("gone", "", NetGameModeEnum::DoubleStory));
    EXPECT_FALSE(isThere());
    RunUntil(isThere);

    As<UIModeSelectWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::ModeSelect))->m_CNPanel->m_BtnOptions->Click();
    RunFrames(10);
    EXPECT_FALSE(isThere());
    SaveManager::TargetSaveSlot = SaveManager::SaveSlot::B;
    GameManager::Instance()->LoadMainMenu(true, false);  // as the row of the save slots does
    RunUntil(isThere);

    ClickIn(UIWindowId::ModeSelect, "Panel/Modes/Single");
    RunUntil([] { return Foyer::FoyerExist() && Foyer::Instance()->IsWaitingSelect; });
    // The slot is static and would otherwise stay B for later tests.
    SaveManager::ChangeSlot(SaveManager::SaveSlot::A);
}

// Leaves a saved run behind and puts the title's state back. Foyer flag, primary player and
// session are set before saving, so that it happens as in a run. Afterwards the hero is first
// withdrawn as primary player and then destroyed, so the manager isn't left with a destroyed one.
// The 33 coins serve to recognise the run later.
static void SaveRun() {
    GameObject* hero = GameObject::Instantiate(Resources::Load<GameObject>("PlayerMarine"));
    auto* player = hero->GetComponent<PlayerController>();
    GameManager::Instance()->SetIsFoyer(false);
    GameManager::Instance()->SetPrimaryPlayer(player);
    GameStatsManager::Instance()->BeginNewSession(player);
    RunFrames();
    player->carriedConsumables.SetCurrency(33);
    GameManager::DoMidgameSave(GlobalDungeonDataValidTilesets::CASTLEVREL);
    GameManager::Instance()->SetPrimaryPlayer(nullptr);
    GameManager::Instance()->SetIsFoyer(true);
    hero->Destroy();
}

TEST(FoyerTest, OffersToGoOnWithAnInterruptedRun) {
    Launch();
    GameEntry::Setting()->SetInt(SettingDataKey::LastGameMode, static_cast<int>(NetGameModeEnum::SingleStory));
    // Logging out leads back to where a saved run is offered. Either window ends the wait, so the
    // checks that follow decide whether the right one came.
    auto saveRun = [] {
        SaveRun();
        // Only phones offer it.
        GameEntry::UI()
            ->GetUIWindow(UIWindowId::ModeSelect)
            ->transform()
            ->Find("Panel/Logout")
            ->gameObject()
            ->SetActive(true);
        ClickIn(UIWindowId::ModeSelect, "Panel/Logout");
        RunUntil([] { return IsOpen(UIWindowId::ContinueConfirm) || IsOpen(UIWindowId::ModeSelect); });
    };
    saveRun();
    ClickIn(UIWindowId::ContinueConfirm, "Panel/Buttons/Cancel");
    EXPECT_TRUE(IsOpen(UIWindowId::ModeSelect));
    // Cancelling has thrown the saved run away.
    EXPECT_FALSE(GameManager::HasValidMidGameSave());

    // Whatever was played last, and before another run can take its place.
    GameEntry::Setting()->SetInt(SettingDataKey::LastGameMode, static_cast<int>(NetGameModeEnum::WeekChallenge));
    saveRun();
    EXPECT_TRUE(IsOpen(UIWindowId::ContinueConfirm));
    // Leaving the question unanswered closes it but keeps the save, so choosing the single mode
    // asks once more.
    GameEntry::Procedure()->ChangeToState<ProcedureModeSelect>();  // as an invitation leads elsewhere
    EXPECT_FALSE(IsOpen(UIWindowId::ContinueConfirm));
    ClickIn(UIWindowId::ModeSelect, "Panel/Modes/Single");
    ClickIn(UIWindowId::ContinueConfirm, "Panel/Buttons/Confirm");
    // The beginning has to be awaited first: before generating has started, the second condition
    // could already hold and the test would go on too early.
    RunUntil([] { return Dungeon::IsGenerating; });
    RunUntil([] { return !Dungeon::IsGenerating && !GameManager::Instance()->IsLoadingLevel(); });
    RunFrames(60);
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    // The hero, the coins and the floor are those that SaveRun() stored.
    EXPECT_EQ(player->characterIdentity, PlayableCharacters::Soldier);
    EXPECT_EQ(player->carriedConsumables.Currency(), 33);
    EXPECT_EQ(GameManager::CurrentLevelName, "tt_castle");
    EXPECT_FALSE(IsOpen(UIWindowId::ContinueConfirm));
}

// Also when he is led back unasked, as who plays on alone after two have played.
TEST(FoyerTest, ARunGoesOnWithTheStatisticsOfItsPlayers) {
    constexpr int kAlone = 1, kForTwo = 2;
    Launch();
    GameStatsManager::Load(kAlone);
    GameStatsManager::Instance()->HandleEncounteredObjectRaw("met alone");
    SaveRun();
    GameStatsManager::Load(kForTwo);
    // The two sets of statistics are separate, so what was met alone is unknown in the one for
    // two.
    ASSERT_EQ(GameStatsManager::Instance()->QueryEncounterable("met alone"), 0);

    // This is called while the statistics for two are loaded and has to change to those of the
    // saved run. The mark is looked for after a save and a fresh load, so it must be in what was
    // stored and not merely in memory.
    UILoginOfflineContinueStrategySingleStory::TryContinue();
    GameStatsManager::Save();
    GameStatsManager::Load(kAlone);
    EXPECT_EQ(GameStatsManager::Instance()->QueryEncounterable("met alone"), 1);
    RunUntil([] { return Dungeon::IsGenerating; });
}

TEST(FoyerTest, StartsQuicklyWithTheHeroOfTheOptions) {
    // No scene is loaded here, so the manager has to be brought into being first.
    GameManager::EnsureExistence();
    GameStatsManager::Load(1);
    using Quickstart = GameOptions::QuickstartCharacter;
    using enum PlayableCharacters;
    // PlayerRogue comes wherever the wish can't be met: ROBOT and a last used Bullet need their
    // flags, and a last used Zodov isn't taken even with them. With a fixed preference the last
    // hero doesn't matter, so PILOT gives PlayerRogue although Convict was played.
    struct {
        Quickstart preferred;
        PlayableCharacters last;
        bool isUnlocked;
        const char* path;
    } cases[] = {
        {Quickstart::SOLDIER, Pilot, false, "PlayerMarine"},   {Quickstart::ROBOT, Pilot, false, "PlayerRogue"},
        {Quickstart::ROBOT, Pilot, true, "PlayerRobot"},       {Quickstart::LAST_USED, Convict, false, "PlayerConvict"},
        {Quickstart::LAST_USED, Bullet, false, "PlayerRogue"}, {Quickstart::LAST_USED, Bullet, true, "PlayerBullet"},
        {Quickstart::LAST_USED, Zodov, true, "PlayerRogue"},   {Quickstart::PILOT, Convict, true, "PlayerRogue"},
    };
    for (const auto& [preferred, last, isUnlocked, path] : cases) {
        GameManager::Options()->PreferredQuickstartCharacter = preferred;
        GameManager::Options()->LastPlayedCharacter = last;
        // Both flags are written in each case, as the statistics would keep them from the case
        // before.
        for (TombrelFlags flag :
             {TombrelFlags::BLACKSMITH_RECEIVED_BUSTED_TELEVISION, TombrelFlags::SECRET_BULLETMAN_SEEN_05})
            GameStatsManager::Instance()->SetFlag(flag, isUnlocked);
        EXPECT_EQ(CharacterSelectController::GetCharacterPathFromQuickStart(), path);
    }
}

TEST(FoyerTest, ReadoutsHaveNeitherZeroNorOne) {
    // One number proves little, so fifty are tried. With digits from 2 to 9 they lie between
    // 222222 and 999999. A leading zero would vanish in to_string() and leave five characters,
    // which the check of the size catches.
    for (int i = 0; i < 50; ++i) {
        const std::string digits = std::to_string(TerminatorPanelController::GetNumberOfDigitsNotContainingOne(6));
        EXPECT_EQ(digits.size(), 6u);
        EXPECT_EQ(digits.find_first_of("01"), std::string::npos) << digits;
    }
}
