/*
 * Leads from a freshly opened hall to the moment the player can act in it. Foyer::OnOpened starts
 * Open, which waits until the level stands, then awaits the intro and after it the title or the
 * hall. Last it either readies the hall for players who are already there or starts ChooseHero
 * beside itself. The stages speak to each other through flags of Foyer and GameManager, so their
 * order matters. Two listeners at the end serve the way out: one hides the HUD, the other reports
 * the start of the run.
 */
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/Procedures.h"
#include "core/GameWindows.h"
#include "core/Listen.h"
#include "core/OrvikCameraUtility.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/core/Value.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Light.h"
#include "engine/scene/Scene.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvScrollPanel.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "online/FriendService.h"
#include "online/SDKEntry.h"
#include "online/UILoginOfflineContinueStrategies.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/DungeonFloorMusicController.h"
#include "run/Foyer.h"
#include "run/FoyerTombrelDoor.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "ui/DezavazovivController.h"
#include "ui/FinalIntroSequenceManager.h"
#include "ui/GameUIRoot.h"
#include "ui/hall/HeroChoice.h"
#include "ui/menus/PauseMenuController.h"
#include "view/Pixelator.h"
#include "view/TitleDioramaController.h"
#include "view/lights/ShadowSystem.h"

// What one sees of the hall before he stands in it: the intro, the title with the menus behind it, and the choice of a
// hero.

static GameManager& Game() { return *GameManager::Instance(); }

// Kept outside the routines because IsIntroPlaying is answered from it, and because ShowIntro
// still needs it after DoIntro has ended.
static Ref<FinalIntroSequenceManager> s_intro;
ANSWER(Foyer::IsIntroPlaying, [] { return s_intro && s_intro->IsDoingIntro; });

// Ends when the sequence is over, or as soon as the reference tests empty. Without a sequence in
// the scene it returns after one frame and the opening goes on.
static Routine DoIntro() {
    co_await NextFrame();
    s_intro = FindFirst<FinalIntroSequenceManager>();
    if (!s_intro) co_return;
    s_intro->TriggerSequence();
    while (s_intro && s_intro->IsDoingIntro) co_await NextFrame();
}

// Behind the title, the player logs in and chooses a mode.
static Routine ShowMainMenu() {
    Game().IsSelectingCharacter = true;
    // The HUD's camera stays off until the diorama is revealed, so that the HUD doesn't show
    // before it.
    if (GameUIRoot* hud = GameUIRoot::Instance()) hud->SetCameraShow(false);
    while (!Foyer::IsDioramaRevealed(false)) co_await NextFrame();
    // Fetched again, since any number of frames may have passed in the loop above.
    GameUIRoot* hud = GameUIRoot::Instance();
    if (hud) hud->SetCameraShow(true);
    if (DataCenterComponent* dataCenter = GameEntry::DataCenter()) dataCenter->IsOpenLoginFoyer = true;
    // Who is logged in already goes straight to the choice of a mode. FixBug suppresses that for
    // this one opening; the battle window closes either way.
    if (PlayerService::Instnace()->IsLogined) {
        GameWindows::Close(UIWindowId::Battle);
        if (Foyer::FixBug)
            Log::Message("FIX bug.............Ignore mode select");
        else
            GameEntry::Procedure()->ChangeToState<ProcedureModeSelect>();
    }
    // Off for as long as DoMainMenu stays true. The loop below is what holds back the rest of Open
    // while the player is in the menus.
    if (hud) hud->Manager()->renderCamera->SetEnabled(false);
    while (Foyer::DoMainMenu()) co_await NextFrame();
    if (hud) hud->Manager()->renderCamera->SetEnabled(true);
}

static void ShowHall(Foyer& hall) {
    ShadowSystem::ForceAllLightsUpdate();
    if (auto* diorama = FindFirst<TitleDioramaController>()) diorama->ForceHideFadeQuad();
    hall.ToggleTutorialBlocker(LeadingPlayer());
}

static Routine ShowIntro() {
    GameUIRoot* hud = GameUIRoot::Instance();
    // The intro plays at one opening only: the flag is cleared further down, whichever branch was
    // taken.
    if (Foyer::DoIntroSequence) {
        OrvikCameraUtility::OverrideAspect = 16.0f / 9;
        Game().IsSelectingCharacter = true;
        if (hud) hud->SetMetaShow(false);  // the pause menu has begun meanwhile, and shown it
        co_await DoIntro();
    } else {
        // Nothing plays here, but the sequence must still be found so that its parent can be
        // switched off below.
        s_intro = FindFirst<FinalIntroSequenceManager>();
    }
    if (s_intro && s_intro->transform()->Parent()) s_intro->transform()->Parent()->gameObject()->SetActive(false);
    if (hud) hud->SetMetaShow(true);
    Foyer::DoIntroSequence = false;
    // The fixed 16:9 is meant for the intro alone. Were it left set, the override would outlast
    // it.
    OrvikCameraUtility::OverrideAspect.reset();
}

static Routine ShowTitleOrHall(Ref<Foyer> hall) {
    // The exchange comes first in the condition, so the wish to go on is used up even when there
    // is no valid save. In that case the title or the hall follows as usual.
    if (std::exchange(Foyer::GoesOnWithRun, false) && GameManager::HasValidMidGameSave()) {
        UILoginOfflineContinueStrategySingleStory::TryContinue();
    } else if (Foyer::DoMainMenu()) {
        Audio::Post("Play_MUS_title_theme_01", hall->gameObject());
        co_await ShowMainMenu();
    } else {
        GameWindows::Close(UIWindowId::LoginMenu);
        ShowHall(*hall);
        co_await NextFrame();
        if (Pixelator* picture = Pixelator::Instance()) picture->FadeToBlack(0.125f, true, 0.05f);
    }
    // Cleared only now, because ShowMainMenu reads it. The next opening of the hall then starts
    // without it.
    Foyer::FixBug = false;
}

// Runs once for each opening. Everything after the first loop counts on a level that is generated
// and loaded.
static FreeRoutine Open(Ref<Foyer> hall) {
    hall->IsWaitingSelect = false;
    if (GameUIRoot* hud = GameUIRoot::Instance()) hud->SetMetaShow(false);
    co_await NextFrame();
    while (Dungeon::IsGenerating || Game().IsLoadingLevel()) co_await NextFrame();

    AmbientLight::s_intensity = 1;
    hall->CheckHeroStatue();
    // Both marks have served once the level is loaded; left set, they would still tell of a return
    // that is over.
    GameManager::IsReturningToHub = GameManager::IsReturningToMain = false;
    hall->ListenToPlayers();
    const GameUIRoot* hud = GameUIRoot::Instance();
    if (auto* menu = hud && hud->PauseMenuPanel ? hud->PauseMenuPanel->GetComponent<PauseMenuController>() : nullptr)
        hall->OnCoopModeChanged.Add<&PauseMenuController::ToggleExitCoopButtonOnCoopChange>(menu);
    DezavazovivController::EnsureExistence();
    co_await ShowIntro();
    co_await ShowTitleOrHall(hall);
    while (Game().IsLoadingLevel()) co_await NextFrame();

    // The loop above waits out any load that began during the title, so the music is reset for the
    // floor that is there now.
    if (DungeonFloorMusicController* music = Game().DungeonMusicController()) music->ResetForNewFloor(Game().Dungeon());
    const DataCenterComponent* dataCenter = GameEntry::DataCenter();
    // Without a data center the player counts as alone. Friends then see state 1, otherwise state
    // 2.
    const bool isAlone = !dataCenter || dataCenter->NetGameMode() == NetGameModeEnum::SingleStory;
    FriendService::Instnace()->UpdateMyDisplayState(isAlone ? 1 : 2);
    // Asked once and kept: the answer decides the branch here and is needed again a frame later.
    const bool hasPlayer = IsAnybodyHere();
    if (hasPlayer) {
        hall->SetUpCharacterCallbacks();
        hall->DisableActiveCharacterSelectCharacter();
        Game().IsSelectingCharacter = false;
    } else {
        // Started, not awaited: the steps below must be done while the player is still choosing.
        hall->StartRoutine(ChooseHero(hall));
    }
    // Walks over a copy, so the loop stays valid should the processing of a player change the
    // list.
    for (PlayerController* player : std::vector(Game().AllPlayers())) hall->ProcessPlayerEnteredFoyer(player);
    hall->AddInteractables();
    co_await NextFrame();
    if (hasPlayer) ShadowSystem::ForceAllLightsUpdate();
    hall->FlagPitSRBsAsUnpathableCells();
}

LISTEN(Foyer::OnOpened, [](Foyer* hall) { hall->StartRoutine(Open(hall)); });

// --- The way out ---

LISTEN(FoyerTombrelDoor::OnDeparting, [] {
    GameUIRoot* hud = GameUIRoot::Instance();
    if (!hud) return;
    hud->HideCoreUI();
    if (auto* menu = hud->PauseMenuPanel ? hud->PauseMenuPanel->GetComponent<PauseMenuController>() : nullptr)
        menu->ForceHideMetaCurrencyPanel();
});

LISTEN(FoyerTombrelDoor::OnDeparted, [] {
    // There may be no primary player. The entry useRole is then written with an empty value
    // instead of being left out.
    const PlayerController* hero = Game().PrimaryPlayer();
    Value info = Value::NewMap();
    info.Set("useRole", hero ? Value(ToText(hero->characterIdentity)) : Value());
    SDKEntry::TrackEvent("#IntoBattleInfo", ToJson(info));
    SDKEntry::TrackEvent(GameNetPortal::IsMultiplayerMode() ? "#PlayerGameInto_Online" : "#PlayerGameInto", "");
});
