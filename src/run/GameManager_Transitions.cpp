/*
 * Leads the game between the main menu, the mode selection, the hub and a new run. A path that
 * loads clears the floor and then the run, sets the flags and the character for what comes next,
 * and starts the load last. Clearing destroys the players and resets modes and statics, so
 * whatever shall survive is read beforehand and put back afterwards. What needs the new level is
 * left to routines that wait until loading and generation are over.
 */
#include "core/GameWindows.h"
#include "core/OrvikCameraUtility.h"
#include "core/OrvikTime.h"
#include "core/shown/Book.h"
#include "core/shown/BossBars.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "modes/ChallengeManager.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/PlayerService.h"
#include "net/RelayService.h"
#include "net/ServerBaseNbe.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/GameStatsManager.h"
#include "run/HostsChoices.h"
#include "run/LoadingPanelManager.h"
#include "run/PlayerPrefs.h"
#include "run/RunData.h"
#include "run/RunEvents.h"
#include "run/SecondPlayer.h"
#include "run/SettingDataKey.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/actions/SetExoticPlayerFlag.h"
#include "view/Pixelator.h"
#include "world/FoyerCharacterSelectFlag.h"

// --- Windows ---

void GameManager::OpenWindows(std::initializer_list<UIWindowId> ids) {
    for (UIWindowId id : ids) GameWindows::Open(id, {});
}

void GameManager::CloseWindows(std::initializer_list<UIWindowId> ids) {
    for (UIWindowId id : ids) GameWindows::Close(id);
}

// --- To the main menu ---

void GameManager::LoadMainMenu(bool doMainMenu, bool fixBug) {
    Ref<GameManager> self = this;  // it ends here, and the hub brings a new one
    if (m_paused) ForceUnpause();
    IsReturningToMain = IsReturningToHub = true;
    m_loadingLevel = true;
    ClearPerLevelData(true, false);
    FlushAudio();
    ClearActiveGameData(true, true);
    // Set only now, because ClearPerLevelData resets the override. EnterMainScene takes it back
    // when the title is left.
    OrvikCameraUtility::OverrideAspect = 16.0f / 9;
    SetIsLoadingLevel(false);
    PrepareHub(doMainMenu, fixBug);
    if (GameNetPortal::IsMultiplayerMode()) GameNetPortal::Instance()->NetProcessMgr->ClearLevelData();
    Log::Message("加载大厅场景~~~~ doMainMenu:{0}", doMainMenu);
    Scenes::Load(kHub);
    CurrentLevelName = kHub;
}

void GameManager::PrepareHub(bool doMainMenu, bool fixBug) {
    SKIP_FOYER = false;
    RunEvents::LeftForTitle();
    // The vice client leaves these choices alone.
    if (!GameNetPortal::IsViceClient()) HostsChoices::Leave();
    Foyer::DoIntroSequence = false;
    Foyer::SetDoMainMenu(doMainMenu);
    Foyer::FixBug = fixBug;
    CloseWindows({UIWindowId::Battle});
    ShowItemButton();
}

void GameManager::NowLoadMainMenu(bool doMainMenu, bool fixBug) {
    // A load already under way wins, and the flag is set at once so that a second call in the same
    // frame is ignored. LoadMainMenu itself has no such test.
    if (m_loadingLevel) return;
    m_loadingLevel = true;
    LoadMainMenu(doMainMenu, fixBug);
}

void GameManager::DelayedLoadMainMenu(float duration) {
    // Counted in unscaled time, so slowed or stopped game time doesn't hold it up.
    StartRoutine(LoadAfter(UnscaledSeconds(duration), [this] { LoadMainMenu(); }));
}

// --- To the choice of the mode, and from there into the hub ---

// A level that loads can't be broken off: he is led away as soon as it is there.
static FreeRoutine LeaveWhenLoaded(bool doMainMenu, bool fixBug) {
    // The instance is fetched anew at each step and never kept, because the manager may be
    // replaced while this waits.
    while (!GameManager::HasInstance() || GameManager::Instance()->IsLoadingLevel() || Dungeon::IsGenerating)
        co_await NextFrame();
    const bool isThere = GameManager::Instance()->IsFoyer() && Foyer::DoMainMenu();
    // If the main menu is wanted and already there, nothing is loaded. In all other cases the load
    // goes ahead.
    if (!isThere || !doMainMenu) GameManager::Instance()->NowLoadMainMenu(doMainMenu, fixBug);
}

// Who was on his way back to a run for two isn't any more. Else his next one would begin with what he had there.
static void ForgetWayBack() {
    DataCenterComponent* center = DataCenterComponent::Instance();
    // The exchange reads the flag and clears it in one step. If it wasn't set, the two flags below
    // keep their values.
    if (!center || !std::exchange(center->IsContinueDouble, false)) return;
    GameManager::RemotePlayerNeedVerification = Dungeon::ShouldAttemptToLoadFromMidgameSave = false;
}

void GameManager::LeaveToModeSelect(bool needDelay, bool doMainMenu, bool fixBug) {
    Log::Message("[LeaveToModeSelect]needDelay:{0}   doMainMenu:{1}  fixBug:{2}", needDelay, doMainMenu, fixBug);
    ForgetWayBack();
    if (HasInstance()) Instance()->LeaveMenus();
    CloseWindows({UIWindowId::Main, UIWindowId::Lobby, UIWindowId::StoryRoomInfo, UIWindowId::TempPausePanel,
                  UIWindowId::ShowTipsPanel});
    GameWindows::SetShown(true);  // which whoever waits for a floor has hidden
    LoadingPanelManager* panel = LoadingPanelManager::Instance();
    // During a load the panel stays up; LeaveWhenLoaded takes over later in that case.
    if (panel && !Instance()->IsLoadingLevel()) panel->HideLoadingPanel();
    Book::Close();
    RequestDisconnectIfDoublePlayer();  // first, for nobody has left this peer alone
    const DataCenterComponent* dataCenter = DataCenterComponent::Instance();
    if (dataCenter && dataCenter->NetGameMode() != NetGameModeEnum::SingleStory) RelayService::Instnace()->SelfLeave();
    // needDelay overrides the other two arguments: it leads to the main menu even if doMainMenu is
    // false, and it drops the last argument. The routine belongs to no object, so it outlives the
    // manager.
    if (Instance()->IsLoadingLevel())
        Routines::Start(nullptr, LeaveWhenLoaded(needDelay || doMainMenu, !needDelay && fixBug));
    else if (needDelay)
        Instance()->DelayedLoadMainMenu(0.15f);
    else
        Instance()->NowLoadMainMenu(doMainMenu, fixBug);
}

void GameManager::RequestDisconnectIfDoublePlayer() {
    if (GameNetPortal::IsMultiplayerMode()) GameNetPortal::Instance()->RequestDisconnect();
}

void GameManager::EnterMainScene(bool force) {
    // force skips only this test. The one on the next line holds for everybody.
    if (!force && !IsDioramaRevealed(true)) return;
    if (PlayerPrefs::GetInt("ProtoReaded") != 1) return;
    m_currentGameType = GameType::SINGLE_PLAYER;
    SecondPlayer::WaitNoLonger();
    OrvikCameraUtility::OverrideAspect.reset();
    if (Pixelator* renderer = Pixelator::Instance()) renderer->FadeToBlack(0.15f, true, 0.05f);
    FlushAudio();
    Foyer::DoIntroSequence = false;
    // No scene is loaded here: the hub is already standing behind the title, and only flags and
    // windows change.
    Foyer::SetDoMainMenu(false);
    Audio::Post("Play_UI_menu_confirm_01", gameObject());
    Log::Message("[进入裂隙]EnterMainScene");
    CloseWindows({UIWindowId::LoginMenu, UIWindowId::ModeSelect, UIWindowId::StoryRoomList, UIWindowId::WeekChallenge});
    OpenWindows({UIWindowId::Main, UIWindowId::Lobby});
}

void GameManager::ClearNetRoomLeave() {
    PlayerPrefs::SetString(PlayerService::KeyOf(SettingDataKey::LastLobbyId), "");
    PlayerPrefs::SetString(PlayerService::KeyOf(SettingDataKey::LastLobbyPassword), "");
    PlayerPrefs::Save();
}

bool GameManager::IsDioramaRevealed(bool doReveal) { return Foyer::IsDioramaRevealed(doReveal); }

// --- Back to the hub with the character ---

// The run is over, and the manager goes on.
void GameManager::EndRun(bool clearsPlayers) {
    // clearsPlayers doesn't decide whether the player objects stay, since ClearActiveGameData
    // destroys them either way. It decides what is told to the net side and whether the reset in
    // the second half takes place.
    ClearPerLevelData(clearsPlayers, true);
    FlushAudio();
    // The first false keeps the manager alive, unlike in LoadMainMenu, so the callers can go on
    // using it.
    ClearActiveGameData(false, true);
    ChallengeManager::SetChallengeModeType(ChallengeModeType::None);
    m_preventUnpausing = false;
    GamePause::Allow(this);
    InjectedFlowPath.clear();
    RunData = New<::RunData>();
    // QuickRestart ends here, because it has already drawn its seed and chosen its mode, and the
    // lines below would overwrite both.
    if (!clearsPlayers) return;

    // The hub's next run draws a seed of its own.
    m_currentRunSeed = 0;
    m_currentGameMode = GameMode::NORMAL;
    IsGameOver = false;
    if (GameNetPortal::IsMultiplayerMode()) {
        GameNetPortal::Instance()->NetProcessMgr->SendDespawnPlayer();  // the partner may still be on the floor
        GameNetPortal::Instance()->NetProcessMgr->ClearData();
    }
    RandomIntForCurrentRun = Random::Range(0, 1000);
}

bool GameManager::ReuseLastCharacter() {
    // Tells the caller that no character has been used yet, and changes nothing.
    if (!LastUsedPlayerPrefab) return false;
    // Both callers come here after EndRun, so the old session is over before a new one begins.
    SetPlayerPrefabForNewGame(LastUsedPlayerPrefab);
    if (GameStatsManager::HasInstance())
        GameStatsManager::Instance()->BeginNewSession(LastUsedPlayerPrefab->GetComponent<PlayerController>());
    return true;
}

static void KeepRules(const QuickRestartOptions& rules) {
    if (rules.GunGame) SetExoticPlayerFlag::SetGunGame(false);
    // EndRun has set the mode to None, so only another value needs to be put back.
    if (rules.ChallengeMode != ChallengeModeType::None) ChallengeManager::SetChallengeModeType(rules.ChallengeMode);
}

static FreeRoutine KeepRulesInHub(QuickRestartOptions rules) {
    const auto isThere = [] {
        // All of this must hold before the rules are applied: the hub exists, no level is loading,
        // and somebody is there.
        return Foyer::Instance() && GameManager::HasInstance() && !GameManager::Instance()->IsLoadingLevel() &&
               IsAnybodyHere();
    };
    while (!isThere()) co_await NextFrame();
    KeepRules(rules);
}

void GameManager::ReturnToFoyer() {
    if (m_paused) ForceUnpause();
    CloseWindows({UIWindowId::Battle});
    // With this flag set, PrimaryPlayer still answers in the hub on the way back; see
    // IsHubWithoutPlayer.
    IsReturningToFoyerWithPlayer = true;
    // What was asked for in the hub is for a run, and a lesson is none.
    QuickRestartOptions rules;
    // Read before EndRun, which destroys the player and resets the challenge mode.
    if (InTutorial) {
        rules.GunGame = PrimaryPlayer() && PrimaryPlayer()->CharacterUsesRandomGuns;
        rules.ChallengeMode = ChallengeManager::ChallengeModeType();
        KeepCostumes();
    }
    EndRun(true);
    // Has to follow EndRun and precede the load.
    if (!ReuseLastCharacter())
        Log::Warning("Attempting to clear player data on foyer return, but LastUsedPlayer is null!");
    LoadNextLevel();
    if (rules.GunGame || rules.ChallengeMode != ChallengeModeType::None)
        Routines::Start(nullptr, KeepRulesInHub(rules));
}

void GameManager::DelayedReturnToFoyer(float delay) {
    m_preparingToDestroyThisGameManagerOnCollision = true;
    StartRoutine(LoadWithoutHudAfter(Seconds(delay), [this] { ReturnToFoyer(); }));
}

void GameManager::FrameDelayedEnteredFoyer(PlayerController* player) {
    // If the hub is already there, the player is announced now and once more by the routine, at
    // least one frame later.
    if (Foyer::Instance()) Foyer::Instance()->ProcessPlayerEnteredFoyer(player);
    StartRoutine(EnterFoyer(player));
}

Routine GameManager::EnterFoyer(Ref<PlayerController> player) {
    co_await NextFrame();
    while (!Foyer::Instance()) co_await NextFrame();
    // The player may have been destroyed while the routine waited for the hub.
    if (player) Foyer::Instance()->ProcessPlayerEnteredFoyer(player);
}

// --- Back to the hub for another character ---

void GameManager::LoadCharacterSelect(bool, bool doMainMenu, bool fixBug) {
    Log::Message("[GameMananger]加载角色选择场景");
    if (m_paused) ForceUnpause();
    if (GameNetPortal::IsMultiplayerMode()) {
        // Online the references are only dropped at this point; these lines destroy nobody.
        m_players.reset();
        m_player = m_secondaryPlayer = nullptr;
    }
    m_loadingLevel = IsReturningToHub = true;
    EndRun(true);
    if (IsLocalCoop()) SecondPlayer::WaitInHub();
    PrepareHub(doMainMenu, fixBug);
    // A name injected for a past must not lead this load there.
    InjectedLevelName.clear();
    m_preparingToDestroyThisGameManagerOnCollision = true;
    LoadNextLevel();
}

void GameManager::DelayedLoadCharacterSelect(float delay, bool unloadGameData, bool doMainMenu) {
    if (m_loadingLevel) return;
    Log::Message("[GameManager]DelayedLoadCharacterSelect_CR({0},{1},{2})", delay, unloadGameData, doMainMenu);
    // The net data is cleared right away and not after the delay.
    if (GameNetPortal::IsMultiplayerMode()) GameNetPortal::Instance()->NetProcessMgr->ClearLevelData();
    CloseWindows({UIWindowId::Battle});
    StartRoutine(LoadWithoutHudAfter(UnscaledSeconds(delay), [this, unloadGameData, doMainMenu] {
        LoadCharacterSelect(unloadGameData, doMainMenu);
    }));
}

void GameManager::AutoCreateLastPlayer() {
    // Before the hub's door.
    Routines::Start(nullptr,
                    AutoSelectCharacter(DataCenterComponent::Instance()->CachePlayerPrefab, {37.25f, 53.5f, 54}));
}

FreeRoutine GameManager::AutoSelectCharacter(std::string cachePrefab, Vector3 bornPos) {
    while (!Foyer::Instance() || !Foyer::Instance()->IsWaitingSelect) co_await NextFrame();
    // The figures can be searched only once the hub waits for a choice. If none of them has the
    // cached path, IsSelectingCharacter stays untouched.
    std::vector<FoyerCharacterSelectFlag*> figures = FindAll<FoyerCharacterSelectFlag>();
    auto isLast = [&](const FoyerCharacterSelectFlag* figure) { return figure->CharacterPrefabPath == cachePrefab; };
    if (std::ranges::none_of(figures, isLast)) co_return;  // the player chooses
    // Cleared before the character appears, because PrimaryPlayer answers null in the hub as long
    // as it is set.
    Instance()->IsSelectingCharacter = false;
    co_await Foyer::Instance()->OnSelectedCharacter(1, cachePrefab, bornPos);
    // Searched again, since figures may have come or gone while the selection was running.
    for (FoyerCharacterSelectFlag* figure : FindAll<FoyerCharacterSelectFlag>()) figure->ClearOverheadElement();
}

// --- A new run at once ---

namespace {
// Who dies in a past begins it again: after a whole run there is no other way back to it.
class LostPast {
public:
    // Before the run is forgotten.
    explicit LostPast(GameManager& game) {
        const ::Dungeon* floor = game.Dungeon();
        // Outside a past, after a victory or online nothing is remembered, and the level name
        // stays empty.
        if (!floor || floor->LevelOverrideType != GameManagerLevelOverrideState::CHARACTER_PAST ||
            Book::lastOpenIsVictory || GameNetPortal::IsMultiplayerMode())
            return;
        m_levelName = GameManager::CurrentLevelName;
        m_isCoopPast = GameManager::IsCoopPast;
        // Only a floor that forces its own character sets a hero. Otherwise the one from
        // ReuseLastCharacter stays.
        if (floor->ForceRegenerationOfCharacters) m_hero = floor->defaultPlayerPrefab;
        m_isNobodyForNow = game.PrimaryPlayer() && game.PrimaryPlayer()->IsTemporaryZodovForUnlock();
    }

    // The next level is this past, if one was lost.
    void BeginAgain(GameManager& game) const {
        // Must be called after ChooseRestartLevel and ReuseLastCharacter, because it overrides the
        // shortcut flag and the character they have set.
        if (m_levelName.empty()) return;
        game.InjectedLevelName = m_levelName;
        game.IsLoadingFirstShortcutFloor = false;
        // ClearRunStatics has reset this during EndRun, so the remembered value is put back.
        GameManager::IsCoopPast = m_isCoopPast;
        if (m_hero) GameManager::SetPlayerPrefabForNewGame(m_hero);
        if (m_isNobodyForNow) game.StartRoutine(MarkAsNobody());
    }

private:
    // Who went through the portal wins his past as Nobody, at whichever try.
    static FreeRoutine MarkAsNobody() {
        // The old player is gone by now, so the mark has to wait until the past is loaded and has
        // a player of its own.
        co_await NextFrame();
        while (GameManager::Instance()->IsLoadingLevel() || ::Dungeon::IsGenerating) co_await NextFrame();
        if (PlayerController* player = GameManager::Instance()->PrimaryPlayer())
            player->SetTemporaryZodovSafeNoShader(true);
    }

    // Empty means that no past was lost, and BeginAgain then does nothing.
    std::string m_levelName;
    bool m_isCoopPast = false;
    bool m_isNobodyForNow = false;
    Ref<GameObject> m_hero;  // who he is only there
};
}  // namespace

void GameManager::QuickRestart(QuickRestartOptions options) {
    JustDidQuickStart = true;
    if (m_paused) ForceUnpause();
    // Drawn before EndRun(false), which keeps the seed.
    RandomSetRandomSeed();
    m_loadingLevel = true;
    DeleteMidGameData();
    // Only boss rush is switched on or off here. Another mode, such as SHORTCUT, carries over into
    // the new run and decides the first level in ChooseRestartLevel.
    if (options.BossRush)
        m_currentGameMode = GameMode::BOSSRUSH;
    else if (m_currentGameMode == GameMode::BOSSRUSH)
        m_currentGameMode = GameMode::NORMAL;
    // This and LostPast need the players and the floor, and EndRun takes both away.
    KeepCostumes();

    const LostPast past(*this);
    EndRun(false);
    ChooseRestartLevel();
    ReuseLastCharacter();
    if (IsLocalCoop()) SetCoopPlayerPrefabForNewGame(LastUsedCoopPlayerPrefab);
    past.BeginAgain(*this);
    // The number was already stored by RandomSetRandomSeed, so SetCurrentRunSeed would see no
    // change. Without the flag, the blueprint and the rewards that EndRun has cleared would not be
    // prepared again.
    m_forceSeedUpdate = true;  // what the old run has drawn from it is forgotten
    SetCurrentRunSeed(m_currentRunSeed);
    Log::Message("Quick Restarting...");
    PlayerController::s_isRodIzaLordRevive = false;
    IsGameOver = false;
    if (options.BossRush) {
        InstantLoadBossRushFloor(1);
        // Replaces the index from ChooseRestartLevel: floor 1 is loaded directly, so 2 comes next.
        nextLevelIndex = 2;
    } else {
        LoadNextLevel();
    }
    StartRoutine(BeginRestartedRun(options));
}

// Each hero has clothes and guns of his own, which another one may not have earned.
static void KeepCostume(const PlayerController* player, const GameObject* next, int& costumeId,
                        bool& usesAlternateGuns) {
    const auto* hero = next ? next->GetComponent<PlayerController>() : nullptr;
    // Without a next prefab the same hero is assumed. A player with costume 2 keeps it then, while
    // another hero or a missing player gives 0 and the usual guns.
    const bool comesAgain = player && (!hero || hero->characterIdentity == player->characterIdentity);
    costumeId = comesAgain ? player->CostumeId : 0;
    usesAlternateGuns = comesAgain && player->UsingAlternateStartingGuns;
}

void GameManager::KeepCostumes() {
    KeepCostume(PrimaryPlayer(), LastUsedPlayerPrefab, ForceQuickRestartCostumeIdP1, ForceQuickRestartAlternateGunP1);
    // Outside local coop the values of the second player keep what they had.
    if (IsLocalCoop())
        KeepCostume(SecondaryPlayer(), LastUsedCoopPlayerPrefab, ForceQuickRestartCostumeIdP2,
                    ForceQuickRestartAlternateGunP2);
}

void GameManager::ChooseRestartLevel() {
    nextLevelIndex = TargetQuickRestartLevel;
    // -1 stands for no wish; any other value is taken as the index without further tests.
    if (TargetQuickRestartLevel != -1) return;
    nextLevelIndex = 1;
    if (m_currentGameMode != GameMode::SHORTCUT) return;
    // After shortcut floor 2 this gives 3. In other modes the 1 from above stays.
    nextLevelIndex = LastShortcutFloorLoaded + 1;
    IsLoadingFirstShortcutFloor = true;
}

Routine GameManager::BeginRestartedRun(QuickRestartOptions options) {
    while (m_loadingLevel || ::Dungeon::IsGenerating) co_await NextFrame();
    // Applied only now, because EndRun has reset the challenge mode and the new floor has to be
    // ready.
    KeepRules(options);
    if (GameStatsManager::HasInstance()) GameStatsManager::Instance()->SetStat(TrackedStats::TIME_PLAYED, 0);
    // A past can be left and entered again, like any floor.
    if (CurrentLevelOverrideState() == LevelOverrideState::CHARACTER_PAST)
        DoMidgameSave(GlobalDungeonDataValidTilesets::FINALVREL);
    // The flag has been true since QuickRestart began, so it covers the whole loading and
    // generation.
    JustDidQuickStart = false;
}

void GameManager::DelayedQuickRestart(float duration, QuickRestartOptions options) {
    // The options are captured by value, since they must last until the delay is over.
    StartRoutine(LoadAfter(UnscaledSeconds(duration), [this, options] { QuickRestart(options); }));
}

// --- The end ---

void GameManager::DoGameOver(const std::string&) {
    // Stays set until QuickRestart or an EndRun that clears the players resets it.
    IsGameOver = true;
    // Only a peer that has a server object tells it about the character.
    if (ServerBaseNbe* server = ServerBaseNbe::Instance()) server->TellFreeCharacter();
    BossBars::OnFightOver();
    PauseRaw(true);
    GameWindows::SetGroupsShown(false);
    Book::ShowEndOfRun(false);
    CloseWindows({UIWindowId::Battle});
}
