#include "net/NetProcessMgr.h"

#include "engine/net/Network.h"
#include "net/GameSceneSyncProcess.h"
#include "net/MonsterSpawnInfo.h"
#include "net/NetAutoSelectMyPlayerProcess.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/NetLevelSyncProcess.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "net/NetPlayerStateSyncProcess.h"
#include "net/ServerBaseNbe.h"
#include "player/PlayerController.h"
#include "run/MidGameSaveData.h"

// --- The processes ---

namespace {

struct ProcessKind {
    Ref<NetProcess> (*make)();
    bool (*isRunning)();
    bool runInServer;
    bool runInClient;
    bool manualStart;
};

template <class T>
constexpr ProcessKind ClientProcess() {
    return {[]() -> Ref<NetProcess> { return New<T>(); }, [] { return static_cast<bool>(T::DirectInstance); }, false,
            true, false};
}

}  // namespace

// In the order in which they start and are updated.
static constexpr ProcessKind kProcesses[] = {
    ClientProcess<NetAutoSelectMyPlayerProcess>(), ClientProcess<NetCreateDestroyPlayerProcess>(),
    ClientProcess<GameSceneSyncProcess>(),         ClientProcess<NetLevelSyncProcess>(),
    ClientProcess<NetPlayerFiringSyncProcess>(),   ClientProcess<NetPlayerStateSyncProcess>()};

void NetProcessMgr::Init() {
    NetProcess::NetProcessMgr = this;
    IsMultiPlayerMode = true;
}

void NetProcessMgr::StartNetProcess(bool isServer, bool isClient, bool manualStart) {
    for (const ProcessKind& kind : kProcesses) {
        const bool isWanted = (isServer && kind.runInServer) || (isClient && kind.runInClient);
        if (!isWanted || kind.manualStart != manualStart || kind.isRunning()) continue;
        Ref<NetProcess> process = kind.make();
        aliveProcesses.push_back(process);
        process->SetRunning(true);
        process->Start();
    }
}

void NetProcessMgr::Update() {
    for (const Ref<NetProcess>& process : std::vector(aliveProcesses)) {
        if (process->IsAlive())
            process->Update();
        else
            KillProcess(process.Get());
    }
}

void NetProcessMgr::KillProcess(NetProcess* process) {
    Ref<NetProcess> killed = process;
    killed->Kill();
    killed->SetRunning(false);
    std::erase(aliveProcesses, killed);
}

void NetProcessMgr::Dispose() {
    ClearData();
    while (!aliveProcesses.empty()) KillProcess(aliveProcesses.back().Get());
    NetProcess::NetProcessMgr = nullptr;
    IsMultiPlayerMode = false;
}

void NetProcessMgr::ClearData() {
    for (const Ref<NetProcess>& process : std::vector(aliveProcesses)) process->ClearCacheData();
}

void NetProcessMgr::ClearLevelData() {
    for (const Ref<NetProcess>& process : std::vector(aliveProcesses)) process->ClearLevelData();
}

// --- The level and the run ---

static NetLevelSyncProcess* Levels() { return NetLevelSyncProcess::DirectInstance.Get(); }

void NetProcessMgr::SendChangeLevel(const std::string& level, int seed, const std::string& flowPath,
                                    int bossrushLevel) {
    if (Levels()) Levels()->SendChangeLevel(level, seed, flowPath, bossrushLevel);
}
int NetProcessMgr::GetLevelSeed() const { return Levels() ? Levels()->GetLevelSeed() : 0; }
void NetProcessMgr::RandomTimes(float r) {
    if (Levels()) Levels()->RandomTimes(r);
}
void NetProcessMgr::ClearRandomTimes() {
    if (Levels()) Levels()->ClearRandomTimes();
}
RoomHandler* NetProcessMgr::GetRoomByIndex(int index) const {
    return Levels() ? Levels()->GetRoomByIndex(index) : nullptr;
}
void NetProcessMgr::ClearNetRooms() {
    if (Levels()) Levels()->ClearNetRooms();
}

void NetProcessMgr::RequestWorldObjects(uint64_t clientId) { NotBuiltYet(); }

void NetProcessMgr::SaveMulitplayerMidGameData(GlobalDungeonDataValidTilesets tilesets, const std::string& guid) {
    NotBuiltYet();
}
void NetProcessMgr::SendMidGameDataToOther() { NotBuiltYet(); }
MidGameSaveData* NetProcessMgr::GetMidGameSaveData() const { return NotBuiltYet(); }

// --- The players ---

static NetCreateDestroyPlayerProcess* Players() { return NetCreateDestroyPlayerProcess::DirectInstance.Get(); }
static NetAutoSelectMyPlayerProcess* Placement() { return NetAutoSelectMyPlayerProcess::DirectInstance.Get(); }

const std::vector<Ref<PlayerController>>* NetProcessMgr::GetAllPlayers() const {
    return Players() ? &Players()->AllPlayers : nullptr;
}
int NetProcessMgr::GetAllPlayerCount() const { return Players() ? static_cast<int>(Players()->AllPlayers.size()) : 0; }
void NetProcessMgr::SendSpawnPlayer(PlayerController* player, int sceneId, Vector3 pos,
                                    const std::string& playerPrefabPath, int randomSeed) {
    if (Players()) Players()->SendSpawnPlayer(player, sceneId, pos, playerPrefabPath, randomSeed);
}
void NetProcessMgr::SendDespawnPlayer() {
    if (Players()) Players()->SendDespawnPlayer();
}
void NetProcessMgr::MarkNotClearPlayerData() {
    if (Players()) Players()->MarkNotClearPlayerData();
}
void NetProcessMgr::SetAutoSelectMyPlayer(const std::string& prefab) {
    if (Placement()) Placement()->SetAutoSelectMyPlayer(prefab);
}
bool NetProcessMgr::WillAutoSelect() const { return Placement() && Placement()->WillAutoSelect(); }
bool NetProcessMgr::IsUsedByRemotePlayer(std::string_view prefab) const {
    return Players() && Players()->IsUsedByRemotePlayer(prefab);
}
void NetProcessMgr::TryToUseCharacterNpc(const std::string& currentCharacterPrefab,
                                         const std::string& tryCharacterPrefabPath) {
    if (ServerBaseNbe* server = ServerBaseNbe::Instance())
        server->TryToUseCharacterServerRpc(currentCharacterPrefab, tryCharacterPrefabPath, Network::LocalClientId());
}

// --- Enemies ---

void NetProcessMgr::SendSpawnMonster(const MonsterSpawnInfo& monsterSpawnInfo) { NotBuiltYet(); }
void NetProcessMgr::SendDeSpawnMonster(uint64_t netObjID, bool isDie, bool needDestory, Vector2 finalDamageDirection) {
    NotBuiltYet();
}
bool NetProcessMgr::TryGetMonsterNbeViaNetObjId(uint64_t netObjID, MonsterStateNbe*& nbe) const {
    return NotBuiltYet();
}
PlayerController* NetProcessMgr::GetMonsterTarget(uint64_t netObjID) const { return NotBuiltYet(); }
void NetProcessMgr::SendReinforcementFallIntoRoom(uint64_t netObjId, float delay) { NotBuiltYet(); }
void NetProcessMgr::SendSyncMonsetrAniInfo(uint64_t netObjId, int flag, const std::string& name, float duration,
                                           bool suppressHitStates, const std::string& overrideHitState,
                                           float warpClipDuration, bool skipChildAnimators, float clipTimeSeconds) {
    NotBuiltYet();
}
void NetProcessMgr::DestroyLocalUnHoldMonsters() { NotBuiltYet(); }
void NetProcessMgr::DestroyLocalUnHoldTables() { NotBuiltYet(); }
void NetProcessMgr::DestroyLocalUnHoldBlueDrum() { NotBuiltYet(); }
void NetProcessMgr::DestroyLocalUnHoldMineCarts() { NotBuiltYet(); }

// --- Tables, barrels and mine carts ---

void NetProcessMgr::SendSpawnTable(int idx, int sceneId, FlippableCover* flipCover, float hitPoint, Vector2 pos) {
    NotBuiltYet();
}
void NetProcessMgr::SendFlipTable(uint64_t netObjId, int64_t clientId, DungeonDataDirection dir) { NotBuiltYet(); }
void NetProcessMgr::SendSpawnBlueDrum(int idx, int sceneId, KickableObject* ko, bool isBroken, Vector2 pos) {
    NotBuiltYet();
}
void NetProcessMgr::SendKickBlueDrum(uint64_t netObjId, Vector2 direction) { NotBuiltYet(); }
void NetProcessMgr::SendBlueDrumStopRoll(uint64_t netObjId, bool bounceBack, Vector2 pos) { NotBuiltYet(); }
void NetProcessMgr::SendAttachFirePlace(uint64_t netObjId) { NotBuiltYet(); }
void NetProcessMgr::SetAdjustPhysicsFlag() { NotBuiltYet(); }
void NetProcessMgr::SendSpawnMineCart(int idx, int sceneId, MineCartController* mineCart, Vector2 localPosParam,
                                      int assignedPathIDx, int assignedPathStartNode, bool forceSend) {
    NotBuiltYet();
}
