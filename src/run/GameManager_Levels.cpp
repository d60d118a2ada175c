/*
 * Chooses the next level and prepares the change to it, by the run's order, by name, by a place in
 * the boss row or by a given flow. The delayed calls first claim m_loadingLevel, wait, and then
 * run the matching immediate load. That one hides the windows, clears what belonged to the old
 * level and ends in LoadNextLevelAsync_CR for generated floors or in a plain scene load.
 * nextLevelIndex is shared by all these ways and names the floor that comes after the current one.
 */
#include "core/Rules.h"
#include "core/shown/Book.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonFlowLevelEntry.h"
#include "dungeon/flow/DungeonFlow.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/WorldEvent.h"
#include "run/BossRush.h"
#include "run/CommonUtil.h"
#include "run/DataCenterComponent.h"
#include "run/DungeonDatabase.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/LostSession.h"
#include "run/RunEvents.h"
#include "run/RunFloor.h"
#include "run/StaticReferenceManager.h"
#include "view/Pixelator.h"

// Which level comes next; GameManager_Loading.cpp brings it.

void GameManager::SetIsLoadingLevel(bool value) {
    // Whoever raises the flag must see that it is lowered, on failure too: while it is up,
    // LoadAfter and LoadWithoutHudAfter drop further requests.
    m_loadingLevel = value;
    if (value) return;
    IsReturningToHub = false;
    if (Pixelator* renderer = Pixelator::Instance()) renderer->SetOcclusionDirty();  // it covered everything
}

Routine GameManager::LoadAfter(WaitFor delay, std::function<void()> load) {
    if (m_loadingLevel) co_return;
    // Raised before the wait, so a second request during the delay is dropped. The immediate loads
    // don't test the flag, or they would refuse the very call made below.
    m_loadingLevel = true;
    RunEvents::Leaving();
    co_await delay;
    load();
}

// The picture is that of the game alone while the next scene takes over.
Routine GameManager::LoadWithoutHudAfter(WaitFor delay, std::function<void()> load) {
    if (m_loadingLevel) co_return;
    m_loadingLevel = true;
    RunEvents::Leaving();
    co_await delay;
    ToggleUICamera(false);
    // Gives the game a frame without the HUD before the load begins.
    co_await NextFrame();
    load();
}

void GameManager::HideWindows() {
    Book::Close();
    ShowAllUI(false);
}

// Scenes that are played by themselves have no run around them.
bool GameManager::MakeMissingFloors() {
    // Without a list the active scene becomes its only floor, so going on loads the same scene
    // again. True means that the list was made just now.
    if (!dungeonFloors.empty()) return false;
    dungeonFloors = {New<GameLevelDefinition>()};
    dungeonFloors.front()->dungeonSceneName = Scenes::Active()->Name();
    return true;
}

// The hub is no generated floor, but it is loaded like one.
static bool IsPlainScene(const GameLevelDefinition& level) {
    return level.dungeonPrefabPath.empty() && level.dungeonSceneName != GameManager::kHub;
}

// --- The next one in the run's order ---

void GameManager::LoadNextLevel(bool continueGame) {
    Log::Message("CORVANE => [GameManager]LoadNextLevel  InjectedLevelName={0}  continueGame={1}", InjectedLevelName,
                 continueGame);
    HideWindows();
    // An injected name goes before the run's order. It is taken out as it is used, so the
    // following call is back in that order.
    if (!InjectedLevelName.empty()) {
        LoadCustomLevel(std::exchange(InjectedLevelName, {}), continueGame);
        return;
    }
    isOpenBeeBeeBox = false;
    SaveBeforeNewFloor(continueGame);
    if (continueGame && GameNetPortal::IsMultiplayerMode()) SaveMidGameData();

    Log::Message("GameManager => 开始加载下一关~");
    // This comes before the check for the end: in a list with a single floor the 1 set here falls
    // back to 0 below.
    if (SKIP_FOYER && nextLevelIndex == 0) nextLevelIndex = 1;
    if (MakeMissingFloors())
        Log::Message("CORVANE => [new dungeonFloors]dungeonSceneName:{0}", dungeonFloors.front()->dungeonSceneName);
    Log::Message("CORVANE => [LoadNextLevel]nextLevelIndex:{0}  count:{1}", nextLevelIndex, dungeonFloors.size());
    if (nextLevelIndex >= std::ssize(dungeonFloors)) {
        nextLevelIndex = 0;
        Log::Message("CORVANE => [LoadNextLevel]nextLevelIndex:{0}", nextLevelIndex);
    }

    // Raised here as well, for callers that come without a delay.
    m_loadingLevel = true;
    Ref<GameLevelDefinition> level = dungeonFloors[nextLevelIndex];
    bool isFoyer = level->dungeonSceneName == "Foyer", isMenu = level->dungeonSceneName == "MainMenu";
    ClearPerLevelData(isFoyer || isMenu, true);
    Log::Message("CORVANE => [LoadNextLevel]dungeonPrefabPath:{0}", level->dungeonPrefabPath);
    if (!IsPlainScene(*level)) {
        StartRoutine(LoadNextLevelAsync_CR(level, nextLevelIndex, continueGame));
        // The routine gets the index of its own floor, and only then does the index move on: floor
        // 3 is loaded as 3 and leaves 4.
        ++nextLevelIndex;
    } else if (isMenu) {
        nextLevelIndex = 0;
        LoadMainMenu();
    } else {
        // The argument is the index to leave behind, not the one to load: from a Foyer at 0 it is
        // 1, from other plain scenes 0.
        StartRoutine(LoadLevelByIndex(isFoyer ? nextLevelIndex + 1 : 0));
    }
}

// Of two who meet online the host leads on, whoever has found the way.
static const WorldEvent<> s_leadOn("LeadOn", EventPath::ToHost, [] {
    constexpr float kFadeTime = 0.5f;
    GameManager* game = GameManager::Instance();
    // Both players may find the way at nearly the same time. A request that arrives in the hub or
    // during a load is ignored, so no floor is skipped.
    if (game->IsFoyer() || game->IsLoadingLevel()) return;
    // The fade lasts as long as the delay of the load, so the picture is black when the floor
    // changes.
    if (Pixelator* picture = Pixelator::Instance()) picture->FadeToBlack(kFadeTime);
    if (CommonUtil::IsBossRushMode(game->CurrentGameMode()))
        game->DelayedLoadBossrushFloor(kFadeTime);
    else
        game->DelayedLoadNextLevel(kFadeTime);
});

void GameManager::DelayedLoadNextLevel(float delay, bool continueGame) {
    // The vice client only sends the request. Its delay and continueGame don't travel along; the
    // host uses its own half second.
    if (GameNetPortal::IsViceClient()) return s_leadOn.Tell();
    Log::Message("[GameManager]DelayedLoadNextLevel({0}, {1})", delay, continueGame);
    Book::Close();
    StartRoutine(LoadWithoutHudAfter(Seconds(delay), [this, continueGame] {
        // Asked only after the delay, since the session may end during it. When GoOnAlone returns
        // true, nothing more is loaded here.
        if (!LostSession::GoOnAlone()) LoadNextLevel(continueGame);
    }));
}

Routine GameManager::LoadLevelByIndex(int nextIndex) {
    // Reads nextLevelIndex, which therefore has to stay unchanged until the scene is named; it is
    // set anew only once the scene is there.
    const std::string& scene = dungeonFloors[nextLevelIndex]->dungeonSceneName;
    Log::Message("GameManager => 同步加载关卡{0}", scene);
    co_await Scenes::Load(scene);
    SetIsLoadingLevel(false);
    nextLevelIndex = nextIndex;
}

// --- One by its name ---

void GameManager::LoadCustomLevel(const std::string& levelName, bool continueGame) {
    // Loads a level by name and then sets the run's order to go on from it. continueGame matters
    // only for the save made before; the loading routine always gets false.
    CurrentLevelName = levelName;
    Log::Message("[GameMananger]加载自定义关卡~:levelName={0},continueGame={1}", levelName, continueGame);
    SaveBeforeNewFloor(continueGame);
    HideWindows();
    MakeMissingFloors();
    m_loadingLevel = true;
    FlushAudio();
    ClearPerLevelData(false, true);
    if (CurrentLevelName == kHub && GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient())
        ForgetSession();

    Ref<GameLevelDefinition> level = GetLevelDefinitionFromName(CurrentLevelName);
    if (!level) {
        Log::Error("There is no level '{0}'", CurrentLevelName);
        // An unknown name must lower the flag again, or every later delayed load would be dropped.
        SetIsLoadingLevel(false);
        return;
    }
    if (IsPlainScene(*level)) {
        LoadPlainScene(level->dungeonSceneName);
        return;
    }
    // The level was chosen by name, so -1 stands in place of an index.
    StartRoutine(LoadNextLevelAsync_CR(level, -1, false));
    auto place = std::ranges::find(dungeonFloors, level);
    // The order continues behind the level: one at place 2 leaves 3. The tutorial leads back to 0,
    // and a level outside the list leaves the index alone.
    if (level->dungeonSceneName == "tt_tutorial")
        nextLevelIndex = 0;
    else if (place != dungeonFloors.end())
        nextLevelIndex = static_cast<int>(place - dungeonFloors.begin()) + 1;
}

void GameManager::LoadPlainScene(const std::string& sceneName) {
    if (sceneName == "MainMenu") {
        nextLevelIndex = 0;
        LoadMainMenu();
        return;
    }
    if (sceneName == "Foyer") nextLevelIndex = 1;
    // The scene loads in the background, so the flag is lowered by HandlePlainSceneLoaded and not
    // here.
    Scenes::Load(sceneName)->OnCompleted.Add<&GameManager::HandlePlainSceneLoaded>(this);
}

void GameManager::HandlePlainSceneLoaded(Operation*) { SetIsLoadingLevel(false); }

// The vice client comes back to the hub with nothing of the run.
void GameManager::ForgetSession() {
    GameNetPortal::Instance()->NetProcessMgr->ClearData();
    // The list and both single pointers go together, so that none still leads to a player of the
    // old session.
    m_players.reset();
    m_player = m_secondaryPlayer = nullptr;
    StaticReferenceManager::ForceClearAllStaticMemory();
}

// The name is copied into the function that waits, because the caller's string may be gone when
// the delay ends.
void GameManager::DelayedLoadCustomLevel(float delay, const std::string& customLevel, bool continueGame) {
    Log::Message("[GameManager]DelayedLoadCustomLevel({0},{1},{2})", delay, customLevel, continueGame);
    StartRoutine(
        LoadAfter(Seconds(delay), [this, customLevel, continueGame] { LoadCustomLevel(customLevel, continueGame); }));
}

void GameManager::DelayLoadWeekChallengeNextLevel(float delayLoad) {
    // Does nothing except on the host. The floor's name comes from Rules::NextFloor, and the load
    // then takes the way of LoadCustomLevel.
    if (!GameNetPortal::IsHostClient()) return;
    std::string levelName;
    Rules::NextFloor(InjectedFlowPath, levelName);
    DelayedLoadCustomLevel(delayLoad, levelName);
}

// --- Bosses in a row ---

void GameManager::InstantLoadBossRushFloor(int bossrushTargetFloor, bool continueGame) {
    Log::Message("[BossRush]floor={0}", bossrushTargetFloor);
    SaveBeforeNewFloor(continueGame);
    m_loadingLevel = true;
    bool isOnline = GameNetPortal::IsMultiplayerMode();
    bool isSuper = m_currentGameMode == GameMode::SUPERBOSSRUSH;
    // No floor at this place means that the row is over: two online go back to choosing
    // characters, a single player to the main menu.
    if (const RunFloor* floor = BossRush::FloorAt(isSuper, bossrushTargetFloor)) {
        // Online play takes a flow of its own where the floor has one, otherwise the usual one.
        const bool hasOther = isOnline && !floor->onlineBossRushFlow.empty();
        LoadCustomFlowForDebug(hasOther ? floor->onlineBossRushFlow : floor->bossRushFlow, floor->dungeonPrefabPath,
                               floor->dungeonSceneName, bossrushTargetFloor);
    } else if (isOnline) {
        // Lowered first, as a load that goes through LoadAfter is dropped while the flag is up.
        m_loadingLevel = false;
        DelayedLoadCharacterSelect(0.15f, true, false);
    } else {
        LoadMainMenu();
    }
}

void GameManager::DelayedLoadBossrushFloor(float delay, int level, bool continueGame) {
    // A negative level means the next in the row, and for that the vice client asks the host. A
    // given level is loaded without asking. Level 2 leaves nextLevelIndex at 3, which the next
    // call without a level then uses.
    if (level < 0 && GameNetPortal::IsViceClient()) return s_leadOn.Tell();
    if (level < 0) level = nextLevelIndex;
    nextLevelIndex = level + 1;
    StartRoutine(
        LoadAfter(Seconds(delay), [this, level, continueGame] { InstantLoadBossRushFloor(level, continueGame); }));
}

// Leaves nextLevelIndex as it is, so the row later continues from where it stood before.
void GameManager::DebugLoadBossrushFloor(int target, bool continueGame) {
    StartRoutine(
        LoadAfter(Seconds(0.5f), [this, target, continueGame] { InstantLoadBossRushFloor(target, continueGame); }));
}

// --- One of a given flow ---

void GameManager::LoadCustomFlowForDebug(const std::string& flowpath, const std::string& dungeonPrefab,
                                         const std::string& sceneName, int bossrushTargetFloor) {
    Log::Message("[GameManager]加载Boss模式关卡~:flowpath={0},dungeonPrefab={1},sceneName={2}", flowpath, dungeonPrefab,
                 sceneName);
    HideWindows();
    // Bosses in a row come this way too, not only debugging. The flow is checked before sound and
    // level data are cleared, and a missing one lowers the flag that the caller may have raised.
    if (!FlowDatabase::GetOrLoadByName(flowpath)) {
        Log::Error("There is no flow '{0}'", flowpath);
        SetIsLoadingLevel(false);
        return;
    }
    m_loadingLevel = true;
    FlushAudio();
    ClearPerLevelData(false, true);

    Ref<DungeonFlowLevelEntry> entry = New<DungeonFlowLevelEntry>();
    entry->flowPath = flowpath;
    entry->forceUseIfAvailable = true;
    // This level is made for one use and isn't put into dungeonFloors. Its single entry holds the
    // wanted flow; an empty prefab or scene name gets a default.
    Ref<GameLevelDefinition> level = New<GameLevelDefinition>();
    level->flowEntries = {entry};
    level->dungeonPrefabPath = dungeonPrefab.empty() ? "Base_Tombrel" : dungeonPrefab;
    level->dungeonSceneName = sceneName.empty() ? "BB_Zezidurav" : sceneName;
    // Prices and enemy health follow the ordinary level of that scene, if there is one. Otherwise
    // the new level keeps its own initial values.
    const GameLevelDefinition* usual = sceneName.empty() ? nullptr : GetLevelDefinitionFromName(sceneName);
    if (usual) {
        level->priceMultiplier = usual->priceMultiplier;
        level->enemyHealthMultiplier = usual->enemyHealthMultiplier;
    }
    Log::Message("{0}|{1}", level->dungeonPrefabPath, level->dungeonSceneName);
    StartRoutine(LoadNextLevelAsync_CR(level, bossrushTargetFloor, false));
}
