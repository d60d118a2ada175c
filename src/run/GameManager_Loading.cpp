/*
 * Leads the game from one level to the next in a chain of routines. LoadNextLevelAsync_CR settles
 * the seed, covers the screen and holds the new scene back until LayOutFloor has left its result
 * in PregeneratedDungeonData and DungeonToAutoLoad. Once the scene may wake, its own manager can
 * replace this one, so EndLoadNextLevelAsync_CR runs without an owner and passes the work to the
 * successor if need be. Online, the host sends level and seed, and the guest takes the seed from
 * the net.
 */
#include "core/ILevelLoadedListener.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Overlays.h"
#include "core/shown/Book.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonFlowLevelEntry.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/LoopDungeonGenerator.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "input/InputManagerEx.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameNetPortal.h"
#include "net/ITeamCalls.h"
#include "net/NetProcessMgr.h"
#include "net/RelayService.h"
#include "player/PlayerController.h"
#include "run/CommonUtil.h"
#include "run/DungeonDatabase.h"
#include "run/FloorArrival.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/LoadingPanelManager.h"
#include "run/ResourceManager.h"
#include "run/WhoPlays.h"

// How a level comes: its floor is laid out while its scene is read, then the scene wakes and builds the floor.
// GameManager_Arrival.cpp goes on when that is done.

Routine GameManager::LoadNextLevelAsync_CR(Ref<GameLevelDefinition> gld, int bossrushTargetFloor, bool ignoreDiff) {
    co_await NextFrame();
    // Has to come before the seed is chosen: SendLevel sends the CurrentLevelName that is set
    // here.
    LeaveLevel(*gld);
    int levelSeed = ChooseLevelSeed(*gld, bossrushTargetFloor);
    co_await NextFrame();
    CoverScreen();
    while (OrvikUtility::isLoadingLevel()) co_await NextFrame();
    ResetFireControls();
    co_await NextFrame();

    bool isHub = gld->dungeonSceneName == kHub;
    if (isHub)
        GameNetPortal::RefreshConfig();
    else if (GameNetPortal::IsMultiplayerMode() && !IsCoopPast && OwnPlayer())
        OwnPlayer()->WarpToPoint({-1000, -1000});  // out of sight
    Ref<SceneLoad> scene = ResourceManager::LoadSceneAsyncFromBundle(
        ResourceManager::LoadAssetBundle(isHub ? "foyer_001" : "dungeon_scene_001"));
    // Set before the first wait, so that the scene can't wake while the floor it is to build is
    // still being laid out.
    scene->SetActivationAllowed(false);
    co_await NextFrame();

    SetIsFoyer(isHub);
    m_lastLoadedLevelDefinition = gld;
    BackgroundGenerationActive = false;
    // Forgets the entry of an earlier visit. LayOutFloor sets a new one, but a level without a
    // prefab never gets there.
    gld->lastSelectedFlowEntry = nullptr;
    CurrentlyGeneratingDungeonPrefab =
        gld->dungeonPrefabPath.empty() ? nullptr : DungeonDatabase::GetOrLoadByName(gld->dungeonPrefabPath);
    // Without a prefab there is no floor to lay out, and the players are destroyed instead. The
    // loop runs over a copy of their list, which may change as they go.
    if (CurrentlyGeneratingDungeonPrefab)
        co_await WithChanceOf("layout", LayOutFloor(gld, levelSeed, ignoreDiff));
    else
        for (PlayerController* player : std::vector(AllPlayers())) player->gameObject()->Destroy();
    co_await NextFrame();

    OrvikTime::RegisterTimeScaleMultiplier(0, gameObject());  // until the players have arrived
    // The mark is moved, not copied, so it holds for one load. It must be set before the scene may
    // wake, because KeepOneManager reads it when the next manager appears.
    m_shouldDestroyThisGameManagerOnCollision = std::exchange(m_preparingToDestroyThisGameManagerOnCollision, false);
    scene->SetActivationAllowed(true);
    // The next scene may bring a manager that takes this one's place, so the rest belongs to nobody.
    Routines::Start(nullptr, this, EndLoadNextLevelAsync_CR(scene));
}

void GameManager::LeaveLevel(const GameLevelDefinition& next) {
    CurrentLevelName = next.dungeonSceneName;
    // Fired after the name has changed, so listeners already see the level that is coming.
    if (EventComponent::Instance()) EventComponent::Instance()->FireNow(this, New<LoadNextLevelEvent>());
    ForceSetControlsTouchEnd();
    isCreateRoomOver = false;
}

// --- The seed, and what the other peer is told ---

int GameManager::ChooseLevelSeed(const GameLevelDefinition& level, int bossrushTargetFloor) {
    bool isOnline = GameNetPortal::IsMultiplayerMode();
    bool isHost = isOnline && GameNetPortal::IsHostClient();
    NetProcessMgr* net = isOnline ? GameNetPortal::Instance()->NetProcessMgr.Get() : nullptr;
    // A host takes the net's seed for a repeated floor and draws a new one otherwise, even in a
    // seeded run. Alone, a seeded run keeps its seed. A guest may draw one here too, but it is
    // replaced by the net's seed below.
    if (isHost && net->IsFloorRepeated())
        SetCurrentRunSeed(net->GetLevelSeed());
    else if (!IsSeeded() || isHost)
        RandomSetRandomSeed();
    if (!isOnline) return m_currentRunSeed;

    RelayService::Instnace()->SetHeartbeatTimeout(120);
    net->ClearNetRooms();
    if (isHost)
        SendLevel(level, bossrushTargetFloor);
    else
        SetCurrentRunSeed(net->GetLevelSeed());
    return m_currentRunSeed;
}

void GameManager::SendLevel(const GameLevelDefinition& level, int bossrushTargetFloor) {
    // Only copied: LayOutFloor still needs the injected path, and empties it there.
    std::string flowPath = InjectedFlowPath;
    // Outside boss rush -1 is sent. In boss rush a target floor of 3 is sent as 3 with the path of
    // the first flow entry, but as 0 with the injected path if the level has no entries.
    int bossrushLevel = -1;
    if (CommonUtil::IsBossRushMode(m_currentGameMode)) {
        bool hasFlow = !level.flowEntries.empty();
        if (hasFlow) flowPath = level.flowEntries.front()->flowPath;
        bossrushLevel = hasFlow ? bossrushTargetFloor : 0;
    }
    GameNetPortal::Instance()->NetProcessMgr->SendChangeLevel(CurrentLevelName, m_currentRunSeed, flowPath,
                                                              bossrushLevel);
}

// --- What the players see and hold ---

void GameManager::CoverScreen() {
    LeaveMenus();
    if (ITeamCalls* battle = ITeamCalls::Instance()) {
        battle->CloseCallTeam();
        battle->CloseBeCallTeam();
    }
    if (LoadingPanelManager* panel = LoadingPanelManager::Instance()) panel->ShowLoadingPanel();
    if (Time::TimeScale() != 0) OrvikTime::ClearAllMultipliers();
    // Written directly, because SetPreventPausing(false) could open the pause menu while the
    // application is out of focus.
    m_preventUnpausing = false;
    // Ends a pause that LeaveMenus has left standing, such as a scene's, whose overlay does
    // nothing by itself when it is closed.
    if (m_paused) ChangePauseState(false);
}

void GameManager::ResetFireControls() {
    Log::Message("重置开火摇杆及按钮");
    InputManagerEx* controls = InputManagerEx::Instance();
    if (!controls) return;
    controls->ForceOpenFireStick();
    controls->ForceOpenFireBtn();
    controls->ApplyFireSetting(true);
}

// --- The floor ---

Routine GameManager::LayOutFloor(Ref<GameLevelDefinition> level, int levelSeed, bool ignoreDiff) {
    // The exchange empties InjectedFlowPath, so an injected flow counts for one floor and not for
    // the next as well.
    const std::string flowPath = FloorArrival::Begin(std::exchange(InjectedFlowPath, {}));
    const ArrivalMoment moment;
    DungeonFlow* flow = flowPath.empty() ? nullptr : FlowDatabase::GetOrLoadByName(flowPath);
    // Chosen even if a flow was injected, since it is remembered as lastSelectedFlowEntry. Its own
    // flow is used only when no other was found; with neither, the generator is assigned none.
    Ref<DungeonFlowLevelEntry> entry = level->LovinglySelectDungeonFlow();
    if (!flow && entry) flow = FlowDatabase::GetOrLoadByName(entry->flowPath);

    Ref<::Dungeon> prefab = CurrentlyGeneratingDungeonPrefab;
    Ref<LoopDungeonGenerator> generator = New<LoopDungeonGenerator>(prefab, levelSeed, ignoreDiff);
    if (flow) generator->AssignFlow(flow);
    level->lastSelectedFlowEntry = entry;
    co_await generator->GenerateDungeonLayoutDeferred();
    Audio::Post("Stop_Foyer_Fade_01", gameObject());
    PregeneratedDungeonData = generator->DeferredGeneratedData;
    DungeonToAutoLoad = prefab;
    CurrentlyGeneratingDungeonPrefab = nullptr;
}

// --- The scene has it ---

static Routine Arrive() {
    GameManager& game = *GameManager::Instance();
    const ArrivalMoment moment;
    for (ILevelLoadedListener* listener : FindAll<ILevelLoadedListener>()) listener->OrvikOnLevelWasLoaded();
    co_await NextFrame();
    while (Dungeon::IsGenerating) co_await NextFrame();
    // Told only when the floor is done, as their things need places on it. Either player may be
    // null.
    for (PlayerController* player : {game.PrimaryPlayer(), game.SecondaryPlayer()}) {
        const ChanceOfPlace chance("arrival");  // what they bring with them finds its place
        if (player) player->OrvikOnLevelWasLoaded();
    }
    game.IsLoadingFirstShortcutFloor = false;
    Book::Prepare();
    co_await NextFrame();  // by now the shops are stocked
}

Routine GameManager::EndLoadNextLevelAsync_CR(Ref<SceneLoad> async) {
    // Shows after the wait whether this manager still exists: if the new scene's manager has
    // replaced it, its members must not be touched any more.
    Ref<GameManager> self = this;
    SetIsLoadingLevel(true);
    co_await async;
    if (!self) {
        // The successor goes through the whole routine itself, so that its own loading flag is set
        // and later finished.
        if (GameManager* successor = Instance()) co_await successor->EndLoadNextLevelAsync_CR(async);
        co_return;
    }
    m_shouldDestroyThisGameManagerOnCollision = false;  // nobody came
    co_await Arrive();
    // Lifts the multiplier of 0 that was set before the scene woke. Until here the players arrive
    // while time stands still.
    OrvikTime::ClearAllMultipliers();
    co_await NextFrame();
    FinishLoading();
}
