/*
 * Keeps this peer's list of characters in line with the session. The own character enters by
 * SendSpawnPlayer, which tells the host, and the host passes the news on. Another peer's character
 * arrives as a PlayerSpawnInfo, waits in spawnDataList and is built by CreateNext once this peer
 * is on the same scene; from then on it stands in AllPlayers. Questions about the partner
 * therefore look in both lists. Update also answers the clients in reqSpawnedList, which repairs
 * what was missed during a load.
 */
#include "net/NetCreateDestroyPlayerProcess.h"

#include "engine/net/Network.h"
#include "net/ClientBaseNbe.h"
#include "net/PlayerStateNbe.h"
#include "net/RelayService.h"
#include "net/ServerBaseNbe.h"
#include "net/ServerNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/PlayerManager.h"
#include "run/WhoPlays.h"

RECORD(PlayerSpawnInfo, characterPrefabPath, bornPos, clientId, sceneId, randomSeed, costumeId);
RECORD(LobbyPlayerData, PlayerId, Prefab, IsHost, RandomSeed);

void NetCreateDestroyPlayerProcess::Start() {
    GameManager::OnNetLevelFullyLoaded.Add<&NetCreateDestroyPlayerProcess::OnLevelLoaded>(this);
}

// The event is static and outlives the process, so what Start added must be taken off again, or a
// later load would call into a dead object.
void NetCreateDestroyPlayerProcess::Kill() {
    GameManager::OnNetLevelFullyLoaded.Remove<&NetCreateDestroyPlayerProcess::OnLevelLoaded>(this);
}

// --- What the peers tell each other ---

static NetCreateDestroyPlayerProcess* Running() { return NetCreateDestroyPlayerProcess::DirectInstance.Get(); }

static const SharedEvent<ClientBaseNbe, PlayerSpawnInfo> s_created(
    "ClientBaseNbe.OnCreatedPlayer", EventPath::FromHost, [](ClientBaseNbe*, const PlayerSpawnInfo& player) {
        // The own character is in AllPlayers already, and queueing it would build it a second
        // time.
        if (Running() && player.clientId != Network::LocalClientId())
            Running()->SpawnOtherPlayer(player.characterPrefabPath, player.bornPos, player.clientId, player.sceneId,
                                        player.randomSeed, player.costumeId);
    });
static const SharedEvent<ClientBaseNbe, PlayerSpawnInfo> s_tellCreated(
    "ClientBaseNbe.TellCreatedPlayer", EventPath::ToHost, [](ClientBaseNbe* hub, const PlayerSpawnInfo& told) {
        const int sceneId = GameManager::Instance()->GetCurrentSceneId();
        // With the host on scene 3, news of a character on scene 2 is dropped. While the host has
        // no scene (-1), it is passed on, and the scene id in it decides later when he is built.
        if (sceneId != -1 && told.sceneId != sceneId) return;
        PlayerSpawnInfo player = told;
        // The hub's owner counts, whatever id was told; SendSpawnPlayer relies on this and sends
        // 0.
        player.clientId = hub->OwnerClientId();
        s_created.TellOnly(hub, TargetsOf(EventPath::ToOthers, player.clientId), player);
    });
static const SharedEvent<ClientBaseNbe> s_destroyed("ClientBaseNbe.OnDestroyPlayer", EventPath::ToOthers,
                                                    [](ClientBaseNbe* hub) {
                                                        // The owner has already struck his character off in
                                                        // SendDespawnPlayer.
                                                        if (Running() && !hub->IsOwner())
                                                            Running()->DespawnOtherPlayer(hub->OwnerClientId());
                                                    });
// Only raises a flag, as the character may not exist yet. CreateNext lowers it when it builds the
// next one, and does so ahead of its test for the hub, so that the flag doesn't stay up on a
// floor.
static const WorldEvent<> s_needVerify("SyncNeedVerifyRemotePlayer", EventPath::ToOthers,
                                       [] { NetCreateDestroyPlayerProcess::NeedVerifyRemotePlayer = true; });
void NetCreateDestroyPlayerProcess::TellToVerify() { s_needVerify.Tell(); }

static const WorldEvent<> s_askPlayers("AskPlayers", EventPath::FromHost, [] {
    if (Running()) Running()->RequestPlayerSpawnedInfo(Network::ServerClientId());
});

// Who plays whom, by the accounts.
static const SharedEvent<ServerBaseNbe, LobbyPlayerData> s_role(
    {0, 3604528294}, EventPath::FromHost, [](ServerBaseNbe*, const LobbyPlayerData& data) {
        if (!Running()) return;
        Log::Message("[角色]客户端接收 创建角色:PlayerId={0},Prefab={1}", data.PlayerId, data.Prefab);
        Running()->RecordPlayerPrefab(data);
    });
// The client id is a parameter because Announce also reports the roles of players other than the
// sender.
static const SharedEvent<ServerBaseNbe, uint64_t, std::string, int> s_tellRole(
    {1791484260, 0}, EventPath::ToHost,
    [](ServerBaseNbe* server, uint64_t clientId, const std::string& prefab, int randomSeed) {
        // Roles are kept by account, and the host looks up which account a client id belongs to. A
        // client without an entry is passed over.
        const std::string* id = ServerNetPortal::Instance()->ClientId2PlayerId.Find(clientId);
        if (!id) return;
        const LobbyPlayerData data{*id, prefab, clientId == Network::ServerClientId(), randomSeed};
        Log::Message("[角色]服务器通知 创建角色:clientId={0},isHost={1},PlayerId={2},Prefab={3}", clientId,
                     data.IsHost ? "True" : "False", data.PlayerId, data.Prefab);
        s_role.Tell(server, data);
    },
    CallRight::Anybody);

static bool IsInHub() { return GameManager::HasInstance() && GameManager::Instance()->IsFoyer(); }

// --- The own character ---

void NetCreateDestroyPlayerProcess::SendSpawnPlayer(PlayerController* player, int sceneId, Vector3 pos,
                                                    const std::string& playerPrefabPath, int randomSeed) {
    AllPlayers.push_back(player);
    GameManager::Instance()->RefreshAllPlayers();
    // Makes ReportRole tell the online room in the next Update.
    updateLobbyPlayerInfoMark = true;
    s_tellCreated.Tell(ClientBaseNbe::Own(), {playerPrefabPath, pos, 0, sceneId, randomSeed, player->CostumeId});
    s_tellRole.Tell(ServerBaseNbe::Instance(), Network::LocalClientId(), playerPrefabPath, randomSeed);
}

void NetCreateDestroyPlayerProcess::SendDespawnPlayer() {
    // Entries whose character is gone are swept out as well. The character's object isn't
    // destroyed here; this only takes it off the list and tells the others.
    std::erase_if(AllPlayers, [](const Ref<PlayerController>& player) {
        return !player || player->ClientId == Network::LocalClientId();
    });
    s_destroyed.Tell(ClientBaseNbe::Own());
}

// The online room knows who plays whom.
void NetCreateDestroyPlayerProcess::ReportRole() {
    if (!updateLobbyPlayerInfoMark) return;
    const PlayerController* player = OwnPlayer();
    // The mark stays up while there is no own player, so this is repeated each frame until a
    // character can be reported.
    if (!player) return RelayService::Instnace()->UpdateSelfSelectRole("", "");
    updateLobbyPlayerInfoMark = false;
    RelayService::Instnace()->UpdateSelfSelectRole(ToText(player->characterIdentity), player->CharacterPrefabPath);
}

// --- The other peer's ---

void NetCreateDestroyPlayerProcess::SpawnOtherPlayer(const std::string& characterPrefabPath, Vector3 bornPos,
                                                     uint64_t clientId, int sceneId, int randomSeed, int costumeId) {
    // One waiting entry per client, and the newest wins.
    std::erase_if(spawnDataList, [&](const PlayerSpawnInfo& known) { return known.clientId == clientId; });
    // A character that already stands is not built again, so hearing of him twice does no harm. If
    // the same client comes with another prefab, he is queued, and CreateNext replaces the old
    // character.
    for (const Ref<PlayerController>& player : AllPlayers)
        if (player && player->CharacterPrefabPath == characterPrefabPath && player->ClientId == clientId) return;
    spawnDataList.push_back({characterPrefabPath, bornPos, clientId, sceneId, randomSeed, costumeId});
}

void NetCreateDestroyPlayerProcess::DespawnOtherPlayer(uint64_t clientId) {
    auto queued = std::find_if(spawnDataList.begin(), spawnDataList.end(),
                               [&](const PlayerSpawnInfo& info) { return info.clientId == clientId; });
    if (queued != spawnDataList.end()) {
        ShowFigure(queued->characterPrefabPath);
        spawnDataList.erase(queued);
        return;
    }
    Ref<PlayerController> player = GetPlayerFromClientId(clientId);
    if (!player) return;
    // The prefab is read while the character still exists; after Destroy it could no longer be
    // asked.
    ShowFigure(player->CharacterPrefabPath);
    std::erase(AllPlayers, player);
    player->gameObject()->Destroy();
}

void NetCreateDestroyPlayerProcess::ShowFigure(const std::string& prefab) {
    if (!IsInHub()) return;
    GameManager::PlayerManager->ResetPlayerNPC(prefab);
    // Forgotten here, so that HideFigures will clear the figure again when somebody next takes
    // this role.
    ClearedNpcList.Remove(prefab);
}

PlayerController* NetCreateDestroyPlayerProcess::GetPlayerFromClientId(uint64_t clientId) const {
    // Characters destroyed elsewhere leave null entries behind, which are skipped.
    for (const Ref<PlayerController>& player : AllPlayers)
        if (player && player->ClientId == clientId) return player.Get();
    return nullptr;
}

bool NetCreateDestroyPlayerProcess::IsUsedByRemotePlayer(std::string_view prefab) const {
    for (const Ref<PlayerController>& player : AllPlayers)
        if (player && player->IsRemotePlayer() && player->CharacterPrefabPath == prefab) return true;
    // A role counts as taken from the moment it is announced, not only when the character stands.
    return std::any_of(spawnDataList.begin(), spawnDataList.end(),
                       [&](const PlayerSpawnInfo& info) { return info.characterPrefabPath == prefab; });
}

bool NetCreateDestroyPlayerProcess::IsPartnerKnown() const {
    return !spawnDataList.empty() || std::ranges::any_of(AllPlayers, [](const Ref<PlayerController>& player) {
        return player && player->IsRemotePlayer();
    });
}

void NetCreateDestroyPlayerProcess::RecordPlayerPrefab(const LobbyPlayerData& data) {
    Log::Message("添加记录玩家信息 => {0}:{1}", data.PlayerId, data.Prefab);
    // A later choice by the same account overwrites the earlier one.
    AllPlayersPrefab[data.PlayerId] = data.Prefab;
}

// --- Each frame ---

void NetCreateDestroyPlayerProcess::Update() {
    if (!GameManager::HasInstance()) return;
    // Comes before the test for a scene, so a role is reported even while none is loaded.
    ReportRole();
    const int sceneId = GameManager::Instance()->GetCurrentSceneId();
    if (sceneId == -1) return;
    // Must run before CreateNext, which takes entries out of the queue that this reads.
    HideFigures(sceneId);
    AnswerRequests(sceneId);
    CreateNext(sceneId);
}

void NetCreateDestroyPlayerProcess::HideFigures(int sceneId) {
    // Add succeeds only the first time, so a figure is cleared once and not in each frame that its
    // player waits. Entries for other scenes leave the figures here alone.
    for (const PlayerSpawnInfo& info : spawnDataList)
        if (info.sceneId == sceneId && ClearedNpcList.Add(info.characterPrefabPath))
            GameManager::PlayerManager->ClearPlayerNPC(info.characterPrefabPath);
}

void NetCreateDestroyPlayerProcess::AnswerRequests(int sceneId) {
    if (reqSpawnedList.empty()) return;
    // Waiting characters are told along with those that stand. They keep their own scene id, while
    // the standing ones get the current one.
    std::vector<PlayerSpawnInfo> known = spawnDataList;
    for (const Ref<PlayerController>& player : AllPlayers) {
        if (!player) continue;
        Vector3 position = player->transform()->Position();
        known.push_back({player->CharacterPrefabPath,
                         {position.x, position.y, 0},
                         player->ClientId,
                         sceneId,
                         player->randomStartingEquipmentSeed,
                         player->CostumeId});
    }
    // Nobody is told of himself: if clients 0 and 1 play and 1 asks, he hears only of 0.
    for (uint64_t client : reqSpawnedList)
        for (const PlayerSpawnInfo& info : known)
            if (info.clientId != client) Announce(client, info);
    Log::Message("清理reqSpawnedList");
    reqSpawnedList.clear();
}

void NetCreateDestroyPlayerProcess::Announce(uint64_t clientId, const PlayerSpawnInfo& player) const {
    // Sent through the hub of the player described, not the own one, because the receivers take
    // the client id from the hub's owner. Without a hub there is nobody to speak for, and the
    // player is left out.
    ClientBaseNbe* hub = ClientBaseNbe::GetClientBaseNbe(player.clientId);
    if (!hub) return;
    // The host can answer the asking client directly. Another peer has to go through the host, who
    // then passes it on.
    if (Network::IsServer())
        s_created.TellOnly(hub, TargetsOf(EventPath::ToOwner, clientId), player);
    else
        s_tellCreated.Tell(hub, player);
    s_tellRole.Tell(ServerBaseNbe::Instance(), player.clientId, player.characterPrefabPath, player.randomSeed);
}

void NetCreateDestroyPlayerProcess::CreateNext(int sceneId) {
    if (!IsInHub() && !IsAnybodyHere()) return;  // whom the other one's things may ask for
    // At most one character is built per frame. Those on other scenes wait in the queue until this
    // peer gets there.
    auto next = std::find_if(spawnDataList.begin(), spawnDataList.end(),
                             [&](const PlayerSpawnInfo& info) { return info.sceneId == sceneId; });
    if (next == spawnDataList.end()) return;
    const PlayerSpawnInfo info = *next;
    // Copied and taken out before DespawnOtherPlayer is called, which searches the queue first: it
    // would strike this very entry and leave the client's old character standing.
    spawnDataList.erase(next);
    // The entry is already gone, so an unknown prefab is dropped for good and doesn't hold up
    // those behind it.
    if (!PlayerManager::IsPlayer(info.characterPrefabPath)) return;
    DespawnOtherPlayer(info.clientId);  // he may have begun another life meanwhile
    AllPlayers.push_back(GameManager::PlayerManager->CreatePlayer(info.characterPrefabPath, info.bornPos, info.clientId,
                                                                  info.randomSeed));
    AllPlayers.back()->NewSwapToAlternateCostume(info.costumeId, false);
    GameManager::Instance()->RefreshAllPlayers();  // enemies go for both
    // On a floor he may have had time to gather things.
    if (std::exchange(NeedVerifyRemotePlayer, false) || !IsInHub())
        PlayerStateNbe::AskWhatItHas(AllPlayers.back().Get());
    // Done past ClearedNpcList, in case the figure was put back after HideFigures had taken it
    // away.
    GameManager::PlayerManager->ClearPlayerNPC(info.characterPrefabPath);
}

// --- Levels ---

// What the peers have said of their characters before or during the load may be lost; the host is asked with the rest
// of the floor.
void NetCreateDestroyPlayerProcess::OnLevelLoaded() {
    // A newly loaded hub shows its figures again, so those of waiting players have to be cleared
    // anew.
    if (IsInHub()) ClearedNpcList.Clear();
    // Either peer may finish loading last. The host's load makes the clients ask, and a client's
    // own load makes him ask, so a question follows both.
    if (Network::IsServer())
        s_askPlayers.Tell();
    else
        RequestPlayerSpawnedInfo(Network::ServerClientId());
}

void NetCreateDestroyPlayerProcess::ClearLevelData() {
    // A false flag spares the characters for one level change only, since the exchange sets it
    // back to true.
    if (std::exchange(clearDataViaLevelChange, true)) ClearCacheData();
}

void NetCreateDestroyPlayerProcess::ClearCacheData() {
    // Destroys the own character too, and the waiting ones are dropped with the queue. The roles
    // recorded by account are kept.
    for (const Ref<PlayerController>& player : AllPlayers)
        if (player) player->gameObject()->Destroy();
    AllPlayers.clear();
    spawnDataList.clear();
}
