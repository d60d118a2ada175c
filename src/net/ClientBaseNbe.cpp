/*
 * Keeps the table of client hubs and brings a joining client up to date. When a hub spawns, it
 * rebuilds the table, and on a joining client the own hub asks the host for the session's data.
 * Once a floor is loaded, the client asks again through RequestFloorSync, and the host answers
 * with what stands on that floor. Each answer runs on the host's hub for the asking client, so
 * OwnerClientId names the receiver. A hub that is disabled takes itself out of the table.
 */
#include "net/ClientBaseNbe.h"

#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/MidGameDataNbe.h"
#include "net/NetCreateDestroyMonsterProcess.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/NetKickableSyncProcess.h"
#include "net/NetLevelSyncProcess.h"
#include "net/NetMidGameDataSyncProcess.h"
#include "net/NetMineCartSyncProcess.h"
#include "net/NetProcessMgr.h"
#include "net/NetTableSyncProcess.h"
#include "net/PlayerStateNbe.h"
#include "net/ServerBaseNbe.h"
#include "net/SharedEvent.h"
#include "net/WorldEvent.h"
#include "run/GameManager.h"
#include "run/ReturnToSession.h"
#include "text/actions/SetExoticPlayerFlag.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"
#include "world/elevators/ShortcutElevatorController.h"

CLASS(ClientBaseNbe, NetworkBehaviour);

// --- Who is who ---

ClientBaseNbe* ClientBaseNbe::Own() { return GameNetPortal::IsMultiplayerMode() ? OwnerInstance.Get() : nullptr; }

// Null for a client without a hub here, such as one whose hub has been disabled; callers have to
// check.
ClientBaseNbe* ClientBaseNbe::GetClientBaseNbe(uint64_t clientId) {
    const Ref<ClientBaseNbe>* found = AllClientBaseNbes.Find(clientId);
    return found ? found->Get() : nullptr;
}

// If the hub has not spawned yet, the link is not made, and nothing here tries again later.
void ClientBaseNbe::LinkPlayerNgo2(::PlayerStateNbe* player) {
    if (ClientBaseNbe* hub = GetClientBaseNbe(player->OwnerClientId())) hub->PlayerStateNbe = player;
}

// Built anew from the hubs in the scene instead of adding one, so entries of hubs that are gone
// drop out. Two hubs with the same owner leave the one found last.
void ClientBaseNbe::RefreshAllClientNbeDict() {
    AllClientBaseNbes.Clear();
    for (ClientBaseNbe* hub : FindAll<ClientBaseNbe>(true)) AllClientBaseNbes[hub->OwnerClientId()] = hub;
}

static const SharedEvent<ClientBaseNbe> s_requestNetData("ClientBaseNbe.RequestNetDataSync", EventPath::ToHost,
                                                         &ClientBaseNbe::AnswerNetDataRequest);

void ClientBaseNbe::OnNetworkSpawn() {
    gameObject()->KeepAcrossScenes();
    RefreshAllClientNbeDict();
    MidGameDataNbe = GetComponent<::MidGameDataNbe>();
    // The hub of client 3 gets the ending "_3(Owner)" on its own peer and "_3" on the other.
    gameObject()->SetName(Format("{0}_{1}{2}", Name(), OwnerClientId(), IsOwner() ? "(Owner)" : ""));
    if (IsOwner()) {
        // Set before the request and before onNetworkSpawned, whose listeners may already reach
        // for the own hub.
        OwnerInstance = this;
        Log::Message("  Client  ClientBaseNbe {0}", OwnerClientId());
        // The host skips this, for it would be asking itself for data that it already has.
        if (GameNetPortal::IsViceClient()) s_requestNetData.Tell(this);
        onNetworkSpawned();
    } else if (Network::IsServer()) {
        SetExoticPlayerFlag::TellRules();
    }
    const GameNetPortal* portal = GameNetPortal::Instance();
    // The manager is made in GameNetPortal::HandleNetworkReady, which starts it with false as the
    // last argument; the spawned hub starts it again with true. Without a manager there is nothing
    // to start.
    if (portal && portal->NetProcessMgr)
        portal->NetProcessMgr->StartNetProcess(Network::IsServer(), Network::IsClient(), true);
}

void ClientBaseNbe::WhenDisabled() {
    if (OwnerInstance == this) OwnerInstance = nullptr;
    // Whoever still holds this hub finds no player through it any more.
    PlayerStateNbe = nullptr;
    // A newer hub may already stand under the same id, and that entry must stay.
    if (GetClientBaseNbe(OwnerClientId()) == this) AllClientBaseNbes.Remove(OwnerClientId());
}

// --- Somebody joins ---

template <class Process>
static void TellAllOf(uint64_t clientId) {
    // A process that is not running on this peer has no instance and is passed over, so the
    // remaining ones still answer.
    if (Process* process = Process::DirectInstance.Get()) process->RequestSpawnedInfo(clientId);
}

static void TellPlayers(uint64_t clientId) {
    if (auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get())
        players->RequestPlayerSpawnedInfo(clientId);
}

void ClientBaseNbe::AnswerNetDataRequest() {
    const uint64_t client = OwnerClientId();
    // The save is sent to the asking client alone, ahead of the level and the players.
    if (auto* save = NetMidGameDataSyncProcess::DirectInstance.Get()) save->Send(TargetsOf(EventPath::ToOwner, client));
    ReturnToSession::GiveBack(client);
    ShortcutElevatorController::TellIndex(client);
    if (auto* levels = NetLevelSyncProcess::DirectInstance.Get()) levels->RequestLevelSyncInfo(client);
    TellPlayers(client);
    // Marks the server's variable as changed, though its value may be the same, because the
    // newcomer has not had it yet.
    if (ServerBaseNbe* server = ServerBaseNbe::Instance()) server->CustomNetworkVariable.isDirty = true;
}

// Loading takes its time, and what is told before may be over by the end.
static const SharedEvent<ClientBaseNbe> s_requestFloor("ClientBaseNbe.RequestFloorSync", EventPath::ToHost,
                                                       &ClientBaseNbe::AnswerFloorRequest);
void ClientBaseNbe::RequestFloorSync() { s_requestFloor.Tell(Own()); }

static const WorldEvent<int, std::vector<int>> s_wonRooms(
    "WonRooms", EventPath::FromHost, [](int sceneId, const std::vector<int>& rooms) {
        // The answer may arrive after this client has moved on. Rooms won in scene 5 must not be
        // revealed on the map of scene 6, so the message is dropped unless the scene still
        // matches.
        if (!FloorMap::HasInstance() || GameManager::Instance()->GetCurrentSceneId() != sceneId) return;
        FloorMap::Instance()->RevealRoomsBySaveData({rooms.begin(), rooms.end()});
    });

// Whoever comes back to the floor finds on his map what he or his partner has won there.
static void TellWonRooms(uint64_t clientId) {
    // The event carries int values, so each flag becomes 0 or 1: passed, not passed, passed
    // travels as 1, 0, 1. The position in the list is the room.
    const std::vector<bool> won = GameManager::Instance()->GetCurrentLayerRoomPassedList();
    s_wonRooms.TellOnly(clientId, GameManager::Instance()->GetCurrentSceneId(), {won.begin(), won.end()});
}

void ClientBaseNbe::AnswerFloorRequest() {
    const uint64_t client = OwnerClientId();
    TellPlayers(client);
    ShortcutElevatorController::TellIndex(client);
    TellAllOf<NetCreateDestroyMonsterProcess>(client);
    TellAllOf<NetTableSyncProcess>(client);
    TellAllOf<NetKickableSyncProcess>(client);
    TellAllOf<NetMineCartSyncProcess>(client);
    NetKickableSyncProcess::TellFireplace(client);
    ReturnToSession::TellFloor(client);
    DungeonDoorController::TellOpenDoors(client);
    TellWonRooms(client);
    OnFloorAnswered(client);
    // The message that everything is there is started after the answers above, as a routine, since
    // it need not finish within this call.
    GameManager::Instance()->StartRoutine(NetLevelSyncProcess::TellThatAllIsThere(client));
    GameManager::Instance()->DelayFun();  // where the teleporters stand
    // Only some floors have this trapdoor; the search also takes in inactive objects.
    if (const auto* trapdoor = FindFirst<RedudizaruzIvuMinesHiddenTrapdoor>(true)) trapdoor->TellState(client);
}
