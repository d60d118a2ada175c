/*
 * Holds the running processes of a session and passes the game's calls on to them. Init hooks into
 * the random generator, StartNetProcess makes processes from a fixed table, Update runs them in
 * the order of their start, and Dispose ends them and undoes Init. The methods further down look
 * up a process through its DirectInstance, or an object of the session, and do nothing or return
 * 0, false or null when it isn't there. The list of processes is static, so it belongs to the
 * class and not to one manager.
 */
#include "net/NetProcessMgr.h"

#include "core/OrvikRandom.h"
#include "engine/net/Network.h"
#include "net/GameSceneSyncProcess.h"
#include "net/KickableNbe.h"
#include "net/MonsterStateNbe.h"
#include "net/NetAutoSelectMyPlayerProcess.h"
#include "net/NetCreateDestroyMonsterProcess.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/NetKickableSyncProcess.h"
#include "net/NetLevelSyncProcess.h"
#include "net/NetMidGameDataSyncProcess.h"
#include "net/NetMineCartSyncProcess.h"
#include "net/NetMonsterStateSyncProcess.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "net/NetPlayerStateSyncProcess.h"
#include "net/NetTableSyncProcess.h"
#include "net/PlacedSpawnInfos.h"
#include "net/ServerBaseNbe.h"
#include "net/SharedEvent.h"
#include "net/TableNbe.h"
#include "player/PlayerController.h"
#include "run/MidGameSaveData.h"

// --- The processes ---

namespace {

// One row of the table. Plain function pointers let kinds of different types stand in one array:
// make creates the process, and isRunning asks whether the kind's DirectInstance is set.
struct ProcessKind {
    Ref<NetProcess> (*make)();
    bool (*isRunning)();
    bool runInServer;
    bool runInClient;
    bool manualStart;
};

// Lambdas without captures turn into function pointers, which keeps the table constexpr. A kind
// made here starts only with isClient true and manualStart false, so a host has to pass isClient
// as well as isServer to get it.
template <class T>
constexpr ProcessKind ClientProcess() {
    return {[]() -> Ref<NetProcess> { return New<T>(); }, [] { return static_cast<bool>(T::DirectInstance); }, false,
            true, false};
}

}  // namespace

// In the order in which they start and are updated.
static constexpr ProcessKind kProcesses[] = {
    ClientProcess<NetAutoSelectMyPlayerProcess>(),  ClientProcess<NetCreateDestroyMonsterProcess>(),
    ClientProcess<NetCreateDestroyPlayerProcess>(), ClientProcess<GameSceneSyncProcess>(),
    ClientProcess<NetKickableSyncProcess>(),        ClientProcess<NetLevelSyncProcess>(),
    ClientProcess<NetMidGameDataSyncProcess>(),     ClientProcess<NetMineCartSyncProcess>(),
    ClientProcess<NetMonsterStateSyncProcess>(),    ClientProcess<NetPlayerFiringSyncProcess>(),
    ClientProcess<NetPlayerStateSyncProcess>(),     ClientProcess<NetTableSyncProcess>()};

// From here on, each number drawn goes to RandomTimes and each new seed to ClearRandomTimes, which
// hand it to the level process if one runs. Both handlers are bound to this object, so Dispose has
// to remove them before it goes away.
void NetProcessMgr::Init() {
    NetProcess::NetProcessMgr = this;
    OrvikRandom::OnDrawn.Add<&NetProcessMgr::RandomTimes>(this);
    OrvikRandom::OnSeeded.Add<&NetProcessMgr::ClearRandomTimes>(this);
    IsMultiPlayerMode = true;
}

// May be called again during a session: a kind whose DirectInstance is set is skipped, so a second
// call adds only what is absent and doesn't restart the others.
void NetProcessMgr::StartNetProcess(bool isServer, bool isClient, bool manualStart) {
    for (const ProcessKind& kind : kProcesses) {
        const bool isWanted = (isServer && kind.runInServer) || (isClient && kind.runInClient);
        if (!isWanted || kind.manualStart != manualStart || kind.isRunning()) continue;
        Ref<NetProcess> process = kind.make();
        aliveProcesses.push_back(process);
        // Before Start, so that whatever Start calls can already find the process through its
        // DirectInstance.
        process->SetRunning(true);
        process->Start();
    }
}

void NetProcessMgr::Update() {
    // Runs over a copy, because KillProcess erases from the list, and a process may start or end
    // others in its own Update; either would invalidate the iteration. One that is started
    // meanwhile gets its first Update in the next frame.
    for (const Ref<NetProcess>& process : std::vector(aliveProcesses)) {
        if (process->IsAlive())
            process->Update();
        else
            KillProcess(process.Get());
    }
}

void NetProcessMgr::KillProcess(NetProcess* process) {
    // A reference of its own, since the steps below take the process out of DirectInstance and out
    // of the list, and it is still needed for the last of them.
    Ref<NetProcess> killed = process;
    try {
        // Runs while DirectInstance is still set, so the process and those it calls can reach it
        // during its own end.
        killed->Kill();
    } catch (const std::exception& error) {
        // An error goes no further than the log. Otherwise the process would stay in the list with
        // its DirectInstance set, and the loop in Dispose would break off before the others had
        // ended.
        Log::Error("A part of the session hasn't ended cleanly: {0}", error.what());
    }
    killed->SetRunning(false);
    std::erase(aliveProcesses, killed);
}

// Ends the processes from the last to the first, the reverse of their start, so a later one can
// still use an earlier one in its Kill. The loop comes to an end because KillProcess removes the
// process even when Kill throws a std::exception.
void NetProcessMgr::Dispose() {
    // While all of them still run, so that a process clearing its cache can reach the others.
    ClearData();
    while (!aliveProcesses.empty()) KillProcess(aliveProcesses.back().Get());
    OrvikRandom::OnDrawn.Remove<&NetProcessMgr::RandomTimes>(this);
    OrvikRandom::OnSeeded.Remove<&NetProcessMgr::ClearRandomTimes>(this);
    NetProcess::NetProcessMgr = nullptr;
    IsMultiPlayerMode = false;
}

void NetProcessMgr::ClearData() {
    // A copy here and in the two methods below, for the same reason as in Update: a call may
    // change the list.
    for (const Ref<NetProcess>& process : std::vector(aliveProcesses)) process->ClearCacheData();
}

void NetProcessMgr::ClearLevelData() {
    for (const Ref<NetProcess>& process : std::vector(aliveProcesses)) process->ClearLevelData();
}

void NetProcessMgr::ExpectLevel() {
    for (const Ref<NetProcess>& process : std::vector(aliveProcesses)) process->ExpectLevel();
}

// --- The level and the run ---

static NetLevelSyncProcess* Levels() { return NetLevelSyncProcess::DirectInstance.Get(); }

void NetProcessMgr::SendChangeLevel(const std::string& level, int seed, const std::string& flowPath,
                                    int bossrushLevel) {
    if (Levels()) Levels()->SendChangeLevel(level, seed, flowPath, bossrushLevel);
}
// 0 also stands for a level process that isn't running, so the result alone doesn't tell whether a
// seed is known.
int NetProcessMgr::GetLevelSeed() const { return Levels() ? Levels()->GetLevelSeed() : 0; }
bool NetProcessMgr::IsFloorRepeated() { return Levels() && Levels()->IsFloorRepeated(); }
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

static NetMidGameDataSyncProcess* SavedRun() { return NetMidGameDataSyncProcess::DirectInstance.Get(); }

void NetProcessMgr::SaveMulitplayerMidGameData(GlobalDungeonDataValidTilesets tilesets, const std::string& guid) {
    if (SavedRun()) SavedRun()->SaveMulitplayerMidGameData(tilesets, guid);
}
void NetProcessMgr::SendMidGameDataToOther() {
    // Only the host sends, and to the others, not to itself; on another peer the call has no
    // effect.
    if (SavedRun() && Network::IsServer()) SavedRun()->Send(TargetsOf(EventPath::ToOthers, Network::LocalClientId()));
}
MidGameSaveData* NetProcessMgr::GetMidGameSaveData() const { return SavedRun() ? SavedRun()->SaveData.Get() : nullptr; }

// --- The players ---

static NetCreateDestroyPlayerProcess* Players() { return NetCreateDestroyPlayerProcess::DirectInstance.Get(); }
static NetAutoSelectMyPlayerProcess* Placement() { return NetAutoSelectMyPlayerProcess::DirectInstance.Get(); }

// Points to the process's own list and not to a copy: it changes as players come and go, and must
// not be kept beyond the process. While the process runs without players, the result is an empty
// list and not null.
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
bool NetProcessMgr::IsPartnerKnown() const { return Players() && Players()->IsPartnerKnown(); }
// Asks the host through the hub, with this peer's client id so that the request can be told from
// the other peer's. Without a hub the request is dropped and not repeated.
void NetProcessMgr::TryToUseCharacterNpc(const std::string& currentCharacterPrefab,
                                         const std::string& tryCharacterPrefabPath) {
    if (ServerBaseNbe* server = ServerBaseNbe::Instance())
        server->TryToUseCharacterServerRpc(currentCharacterPrefab, tryCharacterPrefabPath, Network::LocalClientId());
}

// --- Enemies ---

static NetCreateDestroyMonsterProcess* Monsters() { return NetCreateDestroyMonsterProcess::DirectInstance.Get(); }

void NetProcessMgr::SendSpawnMonster(AIActor* monster, const MonsterSpawnInfo& monsterSpawnInfo) {
    if (Monsters()) Monsters()->Add(monster, monsterSpawnInfo);
}
// False has two causes: no process for enemies runs, or the process itself returned false.
bool NetProcessMgr::SendDeSpawnMonster(uint64_t netObjID, bool isDie, bool needDestory, Vector2 finalDamageDirection) {
    return Monsters() && Monsters()->SendDeSpawnMonster(netObjID, isDie, needDestory, finalDamageDirection);
}
// Asks MonsterStateNbe directly, so unlike its neighbours it doesn't depend on the DirectInstance
// of a process.
bool NetProcessMgr::TryGetMonsterNbeViaNetObjId(uint64_t netObjID, MonsterStateNbe*& nbe) const {
    return MonsterStateNbe::GetMonsterNbe(netObjID, nbe);
}
PlayerController* NetProcessMgr::GetMonsterTarget(uint64_t netObjID) const {
    const auto* process = NetMonsterStateSyncProcess::DirectInstance.Get();
    return process ? process->GetMonsterTarget(netObjID) : nullptr;
}
void NetProcessMgr::SendReinforcementFallIntoRoom(uint64_t netObjId, float delay) {
    MonsterStateNbe* nbe = nullptr;
    if (Network::IsServer() && TryGetMonsterNbeViaNetObjId(netObjId, nbe)) nbe->SendFallIntoRoom(delay);
}
// The flag travels as one byte. The values 1 to 6 fit, but one above 255 would be cut: 257 would
// arrive as 1.
void NetProcessMgr::SendSyncMonsetrAniInfo(uint64_t netObjId, int flag, const std::string& name, float duration,
                                           bool suppressHitStates, const std::string& overrideHitState,
                                           float warpClipDuration, bool skipChildAnimators, float clipTimeSeconds) {
    MonsterStateNbe* nbe = nullptr;
    if (TryGetMonsterNbeViaNetObjId(netObjId, nbe))
        nbe->SendAnimation({netObjId, static_cast<uint8_t>(flag), name, duration, suppressHitStates, overrideHitState,
                            warpClipDuration, skipChildAnimators, clipTimeSeconds});
}
// --- Tables, barrels and mine carts ---

static NetTableSyncProcess* Tables() { return NetTableSyncProcess::DirectInstance.Get(); }
static NetKickableSyncProcess* Barrels() { return NetKickableSyncProcess::DirectInstance.Get(); }
static NetMineCartSyncProcess* MineCarts() { return NetMineCartSyncProcess::DirectInstance.Get(); }

// Only queues the table. Its id is 0 and its room -1 for now; TellPlaced fills in both, once the
// room has a number, and then tells the other peer. The hit points are set apart because fields
// that keep their defaults come before them in the record.
void NetProcessMgr::SendSpawnTable(int idx, int sceneId, FlippableCover* flipCover, float hitPoint, Vector2 pos) {
    if (!Tables()) return;
    TableSpawnInfo info{{0, idx, sceneId, -1, pos}};
    info.hitPoint = hitPoint;
    Tables()->Add(flipCover, info);
}
// A request to the host, with the id of the client that flips. It is dropped when this peer has no
// session object under that id.
void NetProcessMgr::SendFlipTable(uint64_t netObjId, int64_t clientId, DungeonDataDirection dir) {
    TableNbe* nbe = nullptr;
    if (TableNbe::Find(netObjId, nbe)) nbe->FlipTableServerRpc(clientId, dir);
}

void NetProcessMgr::SendSpawnBlueDrum(int idx, int sceneId, KickableObject* ko, bool isBroken, Vector2 pos) {
    if (Barrels()) Barrels()->Add(ko, {{0, idx, sceneId, -1, pos}, isBroken});
}
void NetProcessMgr::SendKickBlueDrum(uint64_t netObjId, Vector2 direction) {
    KickableNbe* nbe = nullptr;
    if (KickableNbe::Find(netObjId, nbe)) nbe->SendKick(direction);
}
void NetProcessMgr::SendBlueDrumStopRoll(uint64_t netObjId, bool bounceBack, Vector2 pos) {
    KickableNbe* nbe = nullptr;
    if (KickableNbe::Find(netObjId, nbe)) nbe->SendStop(bounceBack, pos);
}
void NetProcessMgr::SendAttachFirePlace(uint64_t netObjId) {
    KickableNbe* nbe = nullptr;
    if (KickableNbe::Find(netObjId, nbe)) nbe->SendAttachFirePlace();
}
void NetProcessMgr::SetAdjustPhysicsFlag() {
    if (Barrels()) Barrels()->SetAdjustPhysicsFlag();
}

// The common position stays zero; where the cart belongs is told by localPosParam together with
// the path and its start node.
void NetProcessMgr::SendSpawnMineCart(int idx, int sceneId, MineCartController* mineCart, Vector2 localPosParam,
                                      int assignedPathIDx, int assignedPathStartNode, bool forceSend) {
    if (MineCarts())
        MineCarts()->Add(mineCart,
                         {{0, idx, sceneId, -1, {}}, localPosParam, assignedPathIDx, assignedPathStartNode, forceSend});
}
