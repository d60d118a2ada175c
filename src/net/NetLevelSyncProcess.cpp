/*
 * Leads both peers through the same levels. SendChangeLevel on the host records the level, raises
 * the floor count and tells the change; FollowServerSwitchLevel on the other peer checks it and
 * only stores it as a target. Update does the rest on each call: it reports the room's state,
 * answers peers who asked for the level, and lets Follow load the target when the scene and the
 * hero allow it. Once a floor is loaded, OnLevelLoaded sorts its rooms so that an index means the
 * same room on both peers.
 */
#include "net/NetLevelSyncProcess.h"

#include <strings.h>

#include "core/PictureShade.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/net/Network.h"
#include "net/ClientBaseNbe.h"
#include "net/NetProcessMgr.h"
#include "net/RelayService.h"
#include "net/WorldEvent.h"
#include "run/CommonUtil.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

RECORD(LevelChange, level, seed, flowPath, flags, gameMode, isFirstFloor, bossrushLevel, challengeLevel, nextLevel,
       count);

static constexpr const char* kHub = "tt_foyer";
static constexpr int kChallengeLevels = 10;

void NetLevelSyncProcess::Start() {
    Log::Message(" Start Net Level Sync Process");
    // Follow reads a count of 0 as no floor followed yet, so a start from here never looks like a
    // repeated floor.
    m_count = 0;
    m_level.clear();
    GameManager::OnNetLevelFullyLoaded.Add<&NetLevelSyncProcess::OnLevelLoaded>(this);
}

void NetLevelSyncProcess::Kill() {
    Log::Message("Kill Net Level Sync Process");
    GameManager::OnNetLevelFullyLoaded.Remove<&NetLevelSyncProcess::OnLevelLoaded>(this);
}

// --- The host ---

static const WorldEvent<LevelChange> s_change("OnLevelChange", EventPath::FromHost, [](const LevelChange& change) {
    if (auto* process = NetLevelSyncProcess::DirectInstance.Get()) process->FollowServerSwitchLevel(change);
});

static std::vector<int> FlagsOfSave() {
    std::vector<int> flags;
    if (GameStatsManager::HasInstance())
        for (TombrelFlags flag : GameStatsManager::Instance()->FlagsSet()) flags.push_back(static_cast<int>(flag));
    return flags;
}

void NetLevelSyncProcess::SendChangeLevel(const std::string& level, int seed, const std::string& flowPath,
                                          int bossrushLevel) {
    if (!Network::IsServer() || !ClientBaseNbe::Own()) return;
    targetSeed = seed;
    m_level = level;
    m_flowPath = flowPath;
    m_isFirstFloor = GameManager::Instance()->IsLoadingFirstShortcutFloor;
    // Raised before CurrentLevel copies it, so that even a change to the same level goes out with
    // a new number.
    ++m_count;
    LevelChange change = CurrentLevel();
    change.level = level;
    // The boss rush number goes out only together with a flow path; without one it is sent as 0.
    change.bossrushLevel = flowPath.empty() ? 0 : bossrushLevel;
    s_change.Tell(change);
    DungeonState.push_back(level != kHub);
}

// Leaves level and bossrushLevel for the caller to fill in, because a fresh change and an answer
// to a joining peer get them from different places.
LevelChange NetLevelSyncProcess::CurrentLevel() const {
    const GameManager* game = GameManager::Instance();
    LevelChange change;
    change.seed = targetSeed;
    change.flowPath = m_flowPath;
    change.flags = FlagsOfSave();
    change.gameMode = static_cast<int>(game->CurrentGameMode());
    change.isFirstFloor = m_isFirstFloor;
    if (DataCenterComponent::IsWeekChallenge())
        change.challengeLevel = DataCenterComponent::Instance()->CurWeekChallengeDifficultyLevel;
    change.nextLevel = game->NextLevelIndex();
    change.count = m_count;
    return change;
}

// Who joins while the first level is loaded has to wait for it.
void NetLevelSyncProcess::AnswerRequests() {
    if (reqLevelList.empty()) return;
    GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    const Ref<GameLevelDefinition> level = game ? game->GetLastLoadedLevelDefinition() : nullptr;
    // Without a level definition the requests stay in the list, and a later Update tries again.
    if (!level) return;
    for (uint64_t client : std::exchange(reqLevelList, {})) {
        LevelChange change = CurrentLevel();
        // During loading the last loaded definition may not be the one being led to, so the name
        // kept by SendChangeLevel is preferred, if there is one.
        change.level = game->IsLoadingLevel() && !m_level.empty() ? m_level : level->dungeonSceneName;
        // The index points to the next floor, so the current one is one less: 3 gives 2.
        if (CommonUtil::IsBossRushMode(game->CurrentGameMode())) change.bossrushLevel = game->NextLevelIndex() - 1;
        s_change.TellOnly(client, change);
    }
}

// --- The other peer ---

void NetLevelSyncProcess::FollowServerSwitchLevel(const LevelChange& change) {
    const GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    // Level name and game mode are both checked before anything is stored, since the mode arrives
    // as a plain number and is cast to the enum further down.
    const bool isKnown = game && game->GetLevelDefinitionFromName(change.level) &&
                         !EnumNamesOf<GameManager::GameMode>().TextOf(change.gameMode).empty();
    const bool isRush = isKnown && CommonUtil::IsBossRushMode(static_cast<GameManager::GameMode>(change.gameMode));
    // A boss rush change needs a number above 0 unless it leads to the hub; with 0 it is refused.
    const bool isInRush = !isRush || change.level == kHub || change.bossrushLevel > 0;
    if (!isKnown || !isInRush) return Log::Warning("The host leads to '{0}', which isn't known here", change.level);
    // Flags are only ever set here, never cleared, so this peer keeps those that the host lacks.
    // Numbers that have no name in the enum are skipped.
    if (GameStatsManager::HasInstance())
        for (int flag : change.flags)
            if (!EnumNamesOf<TombrelFlags>().TextOf(flag).empty())  // they are saved
                GameStatsManager::Instance()->SetFlag(static_cast<TombrelFlags>(flag), true);
    NetProcessMgr->ExpectLevel();
    // Only the target is noted; the loading waits for Follow. If two changes arrive before that,
    // the later one wins. The count goes to m_targetCount and not to m_count, because Follow has
    // to compare the two.
    targetLevel = m_level = change.level;
    targetFlowPath = m_flowPath = change.flowPath;
    targetSeed = change.seed;
    targetBossrushLevel = change.bossrushLevel;
    m_targetCount = change.count;
    // Outside 1 to 10 the present difficulty stays, so the 0 of an ordinary run changes nothing.
    if (change.challengeLevel >= 1 && change.challengeLevel <= kChallengeLevels)
        DataCenterComponent::Instance()->CurWeekChallengeDifficultyLevel = change.challengeLevel;
    GameManager::Instance()->SetCurrentGameMode(static_cast<GameManager::GameMode>(change.gameMode));
    GameManager::Instance()->IsLoadingFirstShortcutFloor = m_isFirstFloor = change.isFirstFloor;
    if (change.nextLevel > 0 && change.level != kHub) GameManager::Instance()->SetNextLevelIndex(change.nextLevel);
}

void NetLevelSyncProcess::Update() {
    if (!Network::IsServer()) DungeonState.clear();
    if (!DungeonState.empty()) {
        // One entry is reported per call, oldest first, so several quick changes are told in their
        // order.
        RelayService::Instnace()->UpdateRoomIsInBattle(DungeonState.front());
        DungeonState.pop_front();
    }
    if (Network::IsServer() && GameManager::HasInstance())
        RelayService::Instnace()->UpdateRoomIsRunOver(GameManager::Instance()->IsGameOver);
    AnswerRequests();
    // Comes before Follow, which then picks up the target set here in the same call.
    if (Network::IsServer() && m_lacksThings) MakeUnfinishedFloorAnew();
    Follow();
}

// The count ties the message to a floor: if it says 4 while this peer is already on 5,
// NoteThatAllIsThere leaves m_lacksThings as it is.
static const WorldEvent<int> s_allIsThere("AllIsThere", EventPath::FromHost, [](int count) {
    if (auto* process = NetLevelSyncProcess::DirectInstance.Get()) process->NoteThatAllIsThere(count);
});

FreeRoutine NetLevelSyncProcess::TellThatAllIsThere(uint64_t clientId) {
    constexpr float kSeconds = 3;  // things are told in batches, and made one after the other
    // Waits three seconds at least once, and three more as long as the level is still loading: if
    // that takes four seconds, the peer is told after six.
    do co_await UnscaledSeconds(kSeconds);
    while (GameManager::Instance()->IsLoadingLevel());
    // Fetched only after the wait, as the process may be gone by then.
    const NetLevelSyncProcess* process = DirectInstance.Get();
    if (!process) co_return;
    OnFloorTold(clientId);
    s_allIsThere.TellOnly(clientId, process->m_count);
}

// The host has left while this peer came here, and nobody tells it any more who fights where.
void NetLevelSyncProcess::MakeUnfinishedFloorAnew() {
    GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    // Returning here keeps m_lacksThings set, so the next Update tries again. Past this point the
    // flag is cleared and there is just one attempt, even if the hub or a finished run makes it do
    // nothing.
    if (!game || game->GetCurrentSceneId() == -1 || RelayService::isWaitPlayerSelect) return;
    const Ref<GameLevelDefinition> level = game->GetLastLoadedLevelDefinition();
    m_lacksThings = false;
    if (!level || game->IsFoyer() || game->IsGameOver) return;
    Log::Message("Nobody has told what there is on {0}, so it is made anew", level->dungeonSceneName);
    targetLevel = level->dungeonSceneName;
    targetFlowPath = m_flowPath;
    // One more than the present count makes Follow treat the floor as made anew; otherwise it
    // would skip a level whose name is the one already loaded.
    m_targetCount = m_count + 1;
    m_isFloorRepeated = true;
    game->IsLoadingFirstShortcutFloor = m_isFirstFloor;
}

// Whoever comes to a run that has begun finds his partner fighting, and so plays the hero who is at hand. Whom his
// partner plays, that one says once he has loaded the floor.
bool NetLevelSyncProcess::HasHeroForFloor() const {
    const bool hasHero = GameManager::Instance()->PrimaryPlayer() || NetProcessMgr->WillAutoSelect();
    if (targetLevel == kHub || !Foyer::FoyerExist() || hasHero) return true;
    // False makes Follow return with its target untouched, so the question is asked again on the
    // next Update until the partner is known.
    if (!NetProcessMgr->IsPartnerKnown()) return false;
    const std::string hero = Foyer::Instance()->HeroAtHand();
    NetProcessMgr->SetAutoSelectMyPlayer(hero);
    return !hero.empty();
}

// Waits while a level is loading. The one that is there already isn't loaded again, unless the host has made it anew.
void NetLevelSyncProcess::Follow() {
    if (!GameManager::HasInstance() || targetLevel.empty()) return;
    GameManager* game = GameManager::Instance();
    const int sceneId = game->GetCurrentSceneId();
    if (sceneId == -1 || (sceneId == 0 && !HasHeroForFloor())) return;
    if (!targetFlowPath.empty()) game->InjectedFlowPath = targetFlowPath;
    Ref<GameLevelDefinition> level = game->GetLastLoadedLevelDefinition();
    // Example: from 0 to 3 is the first floor followed and not a repeat, from 3 to 4 is made anew
    // even under the same name, and from 4 to 4 is the same floor and isn't loaded again.
    const int oldCount = std::exchange(m_count, m_targetCount);
    const bool isMadeAnew = oldCount != 0 && oldCount != m_count && targetLevel != kHub;
    if (!level || level->dungeonSceneName != targetLevel || !targetFlowPath.empty() || isMadeAnew) {
        // Stays set on the following peer until the host's message with the same count arrives. If
        // this peer becomes the server first, Update has the floor made anew.
        m_lacksThings = !Network::IsServer() && targetLevel != kHub;
        if (sceneId == 0 && Foyer::FoyerExist()) {
            // All take up their guns, though the hall is still there for a moment.
            PictureShade::Hold(Foyer::Instance(), {.darkness = 1});
            Foyer::Instance()->OnDepartedFoyer();
        }
        if (CommonUtil::IsBossRushMode(game->CurrentGameMode()) && targetBossrushLevel > 0)
            game->DelayedLoadBossrushFloor(0.5f, targetBossrushLevel);
        else if (targetLevel == kHub && (sceneId > 0 || game->IsGameOver))
            game->LoadCharacterSelect(true, false, false);  // the run is over for this peer as well
        else
            game->DelayedLoadCustomLevel(0.25f, targetLevel);
        game->SetIsFoyer(false);
    }
    // Cleared even when nothing had to be loaded, so that a change takes effect once. The seed
    // stays, because GetLevelSeed still reads it.
    targetLevel.clear();
    targetFlowPath.clear();
}

// --- Rooms ---

void NetLevelSyncProcess::OnLevelLoaded() {
    Rooms.clear();
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (!dungeon || !dungeon->data) return;
    Rooms = dungeon->data->rooms;
    // Both peers sort by the same key, which is what makes a room's index valid on either side.
    // Rooms with equal ids keep the order in which the floor listed them.
    std::stable_sort(Rooms.begin(), Rooms.end(), [](const Ref<RoomHandler>& a, const Ref<RoomHandler>& b) {
        return strcasecmp(a->NetGuid.c_str(), b->NetGuid.c_str()) < 0;
    });
    // Asked for only after the rooms are sorted, so that room indices can be resolved when the
    // answers come.
    if (!Network::IsServer()) ClientBaseNbe::RequestFloorSync();
}

int NetLevelSyncProcess::GetRoomIndex(std::string_view guid) const {
    // Compares with case, although the sorting ignores it, and goes through the rooms one by one.
    auto found =
        std::find_if(Rooms.begin(), Rooms.end(), [&](const Ref<RoomHandler>& room) { return room->NetGuid == guid; });
    return found == Rooms.end() ? -1 : static_cast<int>(found - Rooms.begin());
}

RoomHandler* NetLevelSyncProcess::GetRoomByIndex(int index) const {
    return index >= 0 && index < static_cast<int>(Rooms.size()) ? Rooms[index].Get() : nullptr;
}
