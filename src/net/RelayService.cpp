/*
 * Ties the relay's transport to the game session. Init hooks callbacks into the transport, and
 * these turn joins, departures, a change of host and timeouts into events, texts and questions for
 * the player. The transport holds the room, whose text properties are the state shared between the
 * peers: code here changes the local copy first and then has the transport send it. Update, meant
 * for each frame, publishes the ping and watches for silence. Without a transport or a room most
 * calls do nothing, so SetRoomData belongs before hosting or joining.
 */
#include "net/RelayService.h"

#include "core/GameWindows.h"
#include "engine/session/NetworkManager.h"
#include "engine/session/RelayTransport.h"
#include "net/ClientNetPortal.h"
#include "net/ConnectResult.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameNetPortal.h"
#include "net/NetUtil.h"
#include "net/PlayerService.h"
#include "net/RoomDataKey.h"
#include "net/ServerBaseNbe.h"
#include "net/TransportPicker.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/PlayerPrefs.h"
#include "run/SettingDataKey.h"
#include "run/WhoPlays.h"

static constexpr float kSecondsBetweenPings = 10;
// Milliseconds, like the round trip times that they are added to and compared with.
static constexpr float kStall = 2000, kGreatestStall = 5000;

static std::string YesOrNo(bool value) { return value ? "True" : "False"; }
using GameWindows::ShowTextOf;
using GameWindows::TextOf;

// --- The room ---

void RelayService::Init() {
    NetworkManager* manager = NetworkManager::Singleton();
    TransportPicker* picker = manager ? manager->GetComponent<TransportPicker>() : nullptr;
    m_transport = picker ? As<RelayTransport>(picker->VantorRelayTransport()) : nullptr;
    if (!m_transport) return;
    RelayCallbacks& callbacks = m_transport->Callbacks;
    // Drops all earlier handlers, so calling Init again leaves none of them behind.
    callbacks = {};
    callbacks.OnConnectedRoom = [this](int code, const RelayRoom* room) { OnConnectedRoomResponse(code, room); };
    callbacks.OnPlayerKicked = [](const std::string& reason) {
        Log::Message("我被踢掉了,理由：{0}", reason);
        OnRemoved(reason);
    };
    callbacks.OnRoomInfoUpdate = [](const RelayRoom& room) { OnRoomChanged(room); };
    callbacks.OnPlayerEnterRoom = [this](const RelayPlayer& player) { OnPlayerEnterRoom(player); };
    callbacks.OnPlayerLeaveRoom = [this](const RelayPlayer& player) { OnPlayerLeaveRoom(player); };
    callbacks.OnMasterPlayerMigrate = [this](uint32_t master) { OnMasterPlayerMigrate(master); };
    callbacks.OnHeartbeatTimeout = [this] { OnRelayHeartbeatTimeout(); };
}

// Whose program has ended while he was in a room gets his place back by what he was told there.
static void KeepSecret(const std::string& secret) {
    PlayerPrefs::SetString(PlayerService::KeyOf(SettingDataKey::LastLobbySecret), secret);
    // Saved at once, since a program that ends unexpectedly gets no later chance.
    PlayerPrefs::Save();
}

void RelayService::RecallPlace() {
    if (!m_transport) Init();
    // A secret that the transport already holds wins over the saved one.
    if (m_transport && m_transport->Secret.empty())
        m_transport->Secret = PlayerPrefs::GetString(PlayerService::KeyOf(SettingDataKey::LastLobbySecret));
}

void RelayService::SetRoomData(const RoomAnswer& answer) {
    if (!m_transport) Init();
    // The host has no password to type; the room's own join code takes its place.
    m_transport->SetRoomData(answer.Room, answer.Room.JoinCode);
}

// Tells the network layer which client id the host has. A room without this property leaves the id
// as it was.
static void TakeServerClientId(const RelayRoom& room) {
    const std::string* id = room.CustomProperties.Find(RoomDataKey::ServerClientId);
    if (!id) return;
    Network::SetServerClientId(std::strtoull(id->c_str(), nullptr, 10));
    Log::Message("Start Client - Server Client ID {0}", *id);
}

void RelayService::SetRoomData(const RoomAnswer& answer, const std::string& password) {
    if (!m_transport) Init();
    // Comes from the answer itself, because the transport doesn't have this room yet.
    TakeServerClientId(answer.Room);
    m_transport->SetRoomData(answer.Room, password);
}

void RelayService::SetCurrentPlayerData(const std::string& playerId, const std::string& playerName,
                                        const TextMap& properties) {
    if (m_transport) m_transport->SetPlayerData(playerId, playerName, properties);
}

void RelayService::StartHost() { NetworkManager::Singleton()->StartHost(); }

void RelayService::StartClient() {
    // Reads the id once more, now from the transport's room: a peer that took over as host has
    // written its own id there.
    if (const RelayRoom* room = GetCurrentRelayRoom()) TakeServerClientId(*room);
    ClientNetPortal::Instance()->StartClient();
}

void RelayService::SelfLeave() {
    if (NetworkManager* manager = NetworkManager::Singleton()) manager->Shutdown();
    // Told after the shutdown, so that the listeners find the session already ended, and told even
    // if there was no manager.
    OnLeft();
}

void RelayService::KickedPlayer(uint32_t transportId, const std::string& reason) {
    if (m_transport) m_transport->KickPlayer(transportId, reason);
}

bool RelayService::IsAlone() const { return m_transport && m_transport->IsAlone(); }

RelayRoom* RelayService::GetCurrentRelayRoom() const { return m_transport ? m_transport->Room() : nullptr; }
RelayPlayer* RelayService::GetCurrentRelayPlayer() const {
    return m_transport ? m_transport->CurrentPlayer() : nullptr;
}

int RelayService::GetCurrentRoomPlayerCount() const {
    return GetCurrentRelayRoom() ? GetCurrentRelayRoom()->Players.Count() : 0;
}

void RelayService::SetHeartbeatTimeout(float seconds) {
    if (m_transport) m_transport->SetHeartbeatTimeout(seconds);
}

// --- What happens in it ---

static ConnectResult ResultOf(int code) {
    // Several codes share one result. Those without a case become NetError, but the failure text
    // still shows the number.
    switch (code) {
        case kRelaySuccess: return ConnectResult::Success;
        case 9002:
        case 9003:
        case kRelayRoomNotFound: return ConnectResult::RoomNotFound;
        case kRelayRoomFull: return ConnectResult::RoomFull;
        case kRelayWrongPassword: return ConnectResult::PasswordError;
        default: return ConnectResult::NetError;
    }
}

static const char* ReasonOf(ConnectResult result) {
    switch (result) {
        case ConnectResult::RoomFull: return "#T_NEW_FLY_TIPS_24";
        case ConnectResult::RoomNotFound: return "#T_NEW_FLY_TIPS_26";
        case ConnectResult::PasswordError: return "#T_NEW_FLY_TIPS_1";
        default: return "#T_NEW_FLY_TIPS_23";
    }
}

void RelayService::OnConnectedRoomResponse(int code, const RelayRoom* room) {
    Log::Message("OnConnectedRoomResponse:{0}", code);
    const ConnectResult result = ResultOf(code);
    EventComponent* events = EventComponent::Instance();
    // The room decides between success and failure here; the code only supplies the result and the
    // text.
    if (room) {
        KeepSecret(m_transport->Secret);
        // The host opened the room himself, so he has not joined anybody's: he announces a changed
        // state below instead.
        if (!Network::IsServer()) {
            OnPlayersChanged();
            OnJoined();
        }
        Log::Message("MySelf Join Room Success！");
        if (Network::IsServer()) OnStateChanged();
        // Comes before the success event, so that its listeners already find the character of a
        // returning player chosen.
        CheckRejoin();
        if (events) events->Fire(this, New<JoinRoomSuccessEvent>());
    } else {
        Log::Message("Myself Join Room Failure {0}", ToText(result));
        if (events)
            events->Fire(this, New<JoinRoomFailureEvent>(Format("{0} ErrorCode:{1}", TextOf(ReasonOf(result)), code)));
    }
    // Follows in both cases, after the more specific event, for those who only wait for the
    // attempt to end.
    if (events) events->Fire(this, New<ClientConnectFinishedEvent>(result));
}

// Both players may have changed their characters.
static void RefreshCharacters() {
    if (ServerBaseNbe* server = ServerBaseNbe::Instance()) server->RefreshCurrentUsingCharacterPrefabsServerRpc();
}

static void ShowTextAbout(const RelayPlayer& player, const char* key) {
    constexpr float kStay = 3;  // also for one who reads something else
    GameWindows::Tell({.text = PlayerService::Instnace()->TextAboutPartner(key, player.Name), .stayTime = kStay});
}

void RelayService::OnPlayerEnterRoom(const RelayPlayer& player) {
    Log::Message("玩家：{0}进入房间了。 transportID:{1},id={2}", player.Name, player.TransportId, player.ID);
    Log::Message("玩家进入后，当前房间玩家数量：{0}", GetCurrentRelayRoom()->Players.Count());
    if (Network::IsServer()) {
        if (GameManager::Instance()->GetCurrentSceneId() != 0)
            Log::Message("判断是否重连玩家 => player.ID:{0}", player.ID);
        // The arrival answers the open question whether to go on. The exchange clears the flag in
        // the same step, so a further arrival doesn't close a window again.
        if (std::exchange(isWaitPlayerSelect, false)) GameWindows::CloseConnectionQuestion();
        ShowTextAbout(player, "#T_NEW_FLY_TIPS_39");
    }
    // The id for the next one is counted up before the listeners hear of the newcomer; on a client
    // this does nothing.
    UpdateRoomNextClientId();
    OnPlayersChanged();
    OnStateChanged();
    RefreshCharacters();
}

void RelayService::OnPlayerLeaveRoom(const RelayPlayer& player) {
    Log::Message("玩家：{0}离开房间了。", player.Name);
    Log::Message("玩家离开后，当前房间玩家数量：{0}", GetCurrentRelayRoom()->Players.Count());
    if (!IsAlone()) ShowTextAbout(player, "#T_NEW_FLY_TIPS_38");  // he may say the same of this one
    OnPlayersChanged();
    OnStateChanged();
    RefreshCharacters();
}

// The host has the whole floor. In the hall there is nothing to go on with.
void RelayService::OnRelayHeartbeatTimeout() {
    ShowTextOf("#T_NEW_FLY_TIPS_30");
    Log::Warning("Relay的心跳超时，KEX自动处理为断线");
    // The manager is tested first, because without one there is no floor to stay on either.
    if (!GameManager::HasInstance() || GameManager::Instance()->IsFoyer())
        return GameManager::LeaveToModeSelect(false, true, false);
    // Set before the question opens, so that a player who enters meanwhile can close it.
    isWaitPlayerSelect = true;
    AskWhetherToGoOn();
}

// Whoever comes back plays the same character as before.
void RelayService::CheckRejoin() {
    const RelayPlayer* self = GetCurrentRelayPlayer();
    // Looked up by the player's ID, not by the transport id. Somebody who is new here has no
    // entry, gets an empty text and keeps his free choice.
    const std::string prefab = self ? GetPlayerPrefabInRoomCache(self->ID) : "";
    if (prefab.empty()) return;
    Log::Message("RelayService => 是断线重进，自动选择上次的角色！  {0}  {1}", self->ID, prefab);
    ClientNetPortal::Instance()->CachePlayerPrefab = prefab;
}

// --- The other host has left ---

// Who comes back to a run waits in the hub until the host leads him to its floor.
static bool IsWaitingForFloor() {
    const DataCenterComponent* center = DataCenterComponent::Instance();
    const GameManager* game = GameManager::Instance();
    // All three must hold: a continued run for two, still in the hub, and no floor being loaded.
    // Once loading has begun, the host has led him on.
    return center && center->IsContinueDouble && game->IsFoyer() && !game->IsLoadingLevel();
}

void RelayService::EndDesertedRun() {
    GameWindows::ShowNotice("#T_NEW_FLY_TIPS_30");  // unless he reads already that his partner has left
    GameManager::LeaveToModeSelect(false, true, false);
}

void RelayService::OnMasterPlayerMigrate(uint32_t masterTransportId) {
    const RelayPlayer* self = GetCurrentRelayPlayer();
    if (self && self->TransportId == masterTransportId) {
        // Must come before the takeover: this peer doesn't know the floor of the run, so it could
        // host nothing.
        if (IsWaitingForFloor()) return EndDesertedRun();
        Log::Message("我变成了主机");
        // The takeover happens before the question. Going on then needs no more than clearing the
        // flag, and the session has a host while the player thinks.
        BeChangedHost();
        isWaitPlayerSelect = true;
        AskWhetherToGoOn();
    }
    Log::Message("主机玩家切换了，当前主机玩家：{0}", masterTransportId);
}

// Also while its lift or its gate has taken the players away already, but nobody has led them anywhere yet.
static bool IsInHall() {
    GameManager* game = GameManager::Instance();
    return game->IsFoyer() ||
           (!game->IsLoadingLevel() && game->CurrentLevelOverrideState() == GameManager::LevelOverrideState::FOYER);
}

void RelayService::AskWhetherToGoOn() {
    // Tested here too, since this method is public and can be reached without the test in
    // OnMasterPlayerMigrate.
    if (IsWaitingForFloor()) return EndDesertedRun();
    // Shared by both windows: in the hall it is the one choice offered, on a floor it is the
    // second button.
    auto leave = [] {
        GameManager::LeaveToModeSelect(true, true, false);
        isWaitPlayerSelect = false;
    };
    if (IsInHall())
        GameWindows::AskAboutConnection({.title = TextOf("#T_TIPS"),
                                         .content = PlayerService::Instnace()->TextAboutPartner(
                                             IsAlone() ? "#T_NEW_FLY_TIPS_30" : "#T_NEW_WINDOW_TIPS_20"),
                                         .confirm = leave});
    else
        GameWindows::AskAboutConnection({.title = TextOf("#T_TIPS"),
                                         .content = PlayerService::Instnace()->TextAboutPartner(
                                             IsAlone() ? "#T_RELAY_GONE" : "#T_NEW_WINDOW_TIPS_3"),
                                         .confirm = [] { isWaitPlayerSelect = false; },
                                         .cancel = leave,
                                         .confirmText = TextOf("#T_NEW_WINDOW_TIPS_25"),
                                         .cancelText = TextOf("#T_NEW_WINDOW_TIPS_26")});
}

void RelayService::BeChangedHost() {
    // NextClientId is the id that the next arrival was to get, and this peer takes it as its own.
    // With "4" in the room it takes over as 4; with no entry as 2, the same start value as in
    // UpdateRoomNextClientId.
    const RelayRoom* room = GetCurrentRelayRoom();
    const std::string* next = room ? room->CustomProperties.Find(RoomDataKey::NextClientId) : nullptr;
    GameNetPortal::Instance()->TakeOver(next ? std::strtoull(next->c_str(), nullptr, 10) : 2);
    WriteHostPlayerInfoInRoom();
    // Read after TakeOver, so that whoever joins later gets the id of the new host through
    // TakeServerClientId.
    SetRoomProperty(RoomDataKey::ServerClientId, std::to_string(Network::ServerClientId()));
    RefreshCharacters();
}

void RelayService::WriteHostPlayerInfoInRoom() {
    RelayRoom* room = GetCurrentRelayRoom();
    if (!room) return;
    // Written directly instead of through SetRoomProperty, which would send the room after each
    // change; here one message carries them all.
    room->CustomProperties[RoomDataKey::HostPlayerObjectId] = PlayerService::SelfPlayerObjectId();
    room->CustomProperties[RoomDataKey::HostPlayerName] = PlayerService::SelfPlayerNickName();
    // Without a character the role stays as it was in the room.
    if (const PlayerController* player = OwnPlayer())
        room->CustomProperties[RoomDataKey::HostPlayerRole] = ToText(player->characterIdentity);
    SyncUpdateCurrentRoomInfo();
}

void RelayService::UpdateRoomNextClientId() {
    const RelayRoom* room = GetCurrentRelayRoom();
    // The host alone counts. If each peer did, one arrival would raise the number twice.
    if (!Network::IsServer() || !room) return;
    const std::string* next = room->CustomProperties.Find(RoomDataKey::NextClientId);
    // The first arrival writes "2", the next one "3", and so on.
    SetRoomProperty(RoomDataKey::NextClientId,
                    std::to_string(next ? std::strtoull(next->c_str(), nullptr, 10) + 1 : 2));
}

// --- Shared properties ---

void RelayService::SyncUpdateCurrentPlayerInfo() {
    if (m_transport) m_transport->UpdatePlayerProperties();
}

void RelayService::SyncUpdateCurrentRoomInfo() {
    if (m_transport) m_transport->UpdateRoomProperties();
}

// Tells the others only what is new.
void RelayService::SetRoomProperty(const char* key, std::string value) {
    RelayRoom* room = GetCurrentRelayRoom();
    const std::string* old = room ? room->CustomProperties.Find(key) : nullptr;
    if (!room || (old && *old == value)) return;
    // The sending call takes no arguments, so the local copy must hold the new value before it.
    room->CustomProperties[key] = std::move(value);
    SyncUpdateCurrentRoomInfo();
}

void RelayService::UpdateRoomIsInBattle(bool isInBattle) {
    SetRoomProperty(RoomDataKey::InBattle, YesOrNo(isInBattle));
    // Fired even if the property was the same already.
    OnStateChanged();
}
void RelayService::UpdateRoomIsRunOver(bool isRunOver) { SetRoomProperty(RoomDataKey::IsRunOver, YesOrNo(isRunOver)); }
void RelayService::UpdateRoomPing(int ping) { SetRoomProperty(RoomDataKey::Ping, std::to_string(ping)); }

void RelayService::UpdateSelfSelectRole(const std::string& role) {
    RelayPlayer* self = GetCurrentRelayPlayer();
    if (!self) return;
    // The role stands among the player's own properties and, for the host, also among those of the
    // room.
    self->Properties[PlayerDataKey::SelectRole] = role;
    SyncUpdateCurrentPlayerInfo();
    if (!Network::IsHost()) return;
    GetCurrentRelayRoom()->CustomProperties[RoomDataKey::HostPlayerRole] = role;
    SyncUpdateCurrentRoomInfo();
    OnStateChanged();
}

void RelayService::UpdateSelfSelectRole(const std::string& role, const std::string& prefab) {
    // The role goes first and is sent on its own; the template follows as a property of the room.
    UpdateSelfSelectRole(role);
    const RelayPlayer* self = GetCurrentRelayPlayer();
    if (!self) return;
    UpdatePlayerIdAndPrefabInRoomCache(self->ID, prefab);
    Log::Message("{0} {1}", self->ID, prefab);
}

// The partner may have written anything there, and who joins reads it first.
static Value PrefabsOf(const RelayRoom* room) {
    const std::string* text = room ? room->CustomProperties.Find(RoomDataKey::PlayerId2PrefabDict) : nullptr;
    // A missing, damaged or oddly shaped text gives an empty map, so callers can read and set
    // without tests of their own.
    if (!text) return Value::NewMap();
    try {
        Value prefabs = ParseJson(*text);
        if (prefabs.IsMap()) return prefabs;
    } catch (const DataError& error) {
        Log::Warning("Nobody knows who played whom in this room: {0}", error.text);
    }
    return Value::NewMap();
}

void RelayService::UpdatePlayerIdAndPrefabInRoomCache(const std::string& playerId, const std::string& path) {
    if (playerId.empty()) {
        Log::Error("PlayerId is null");
        return;
    }
    // The whole map is read, changed in one place and written back, which keeps the partner's
    // entry. If the old text was damaged, the new one holds this entry alone.
    Value prefabs = PrefabsOf(GetCurrentRelayRoom());
    prefabs.Set(playerId, path);
    SetRoomProperty(RoomDataKey::PlayerId2PrefabDict, ToJson(prefabs));
}

std::string RelayService::GetPlayerPrefabInRoomCache(const std::string& playerId) const {
    return PrefabsOf(GetCurrentRelayRoom())[playerId].AsText();
}

// --- Ping ---

void RelayService::GetAllPings(int& myPing, int& otherPing) const {
    // Both are 0 from the start, so each early way out leaves them marked as unknown.
    myPing = otherPing = 0;
    const RelayPlayer* self = GetCurrentRelayPlayer();
    if (!self) return;
    myPing = static_cast<int>(m_transport->RoundTripTime(self->TransportId));
    // A stalled line raises the own ping by a fixed 2000: a round trip of 80 is reported as 2080.
    if (m_transport->StallTime >= kStall) myPing += static_cast<int>(kStall);
    for (const auto& [id, player] : GetCurrentRelayRoom()->Players) {
        if (id == self->TransportId) continue;
        otherPing = static_cast<int>(m_transport->RoundTripTime(id));
        // The first player other than oneself counts as the partner.
        break;
    }
}

int RelayService::GetCurrentRTT() const {
    int myPing, otherPing;
    GetAllPings(myPing, otherPing);
    return myPing;
}

std::optional<int> RelayService::GetTeammatePing() const {
    int myPing, otherPing;
    GetAllPings(myPing, otherPing);
    // Zero means that no round trip is known, not that the line is perfect.
    return otherPing != 0 ? std::optional(otherPing) : std::nullopt;
}

void RelayService::SetSelfPing(int ping) {
    static constexpr int kStep = 300, kLeast = 50;
    RelayPlayer* self = GetCurrentRelayPlayer();
    if (!self) return;
    // Coarse steps keep small changes from being sent: 650 becomes 600, and 299 becomes 0, which
    // is then stored as 50.
    const int rounded = ping / kStep * kStep;
    std::string text = std::to_string(rounded == 0 ? kLeast : rounded);
    // A missing entry is created empty here, so the first ping differs from it and is sent.
    std::string& stored = self->Properties[PlayerDataKey::Ping];
    if (stored == text) return;
    stored = std::move(text);
    SyncUpdateCurrentPlayerInfo();
}

void RelayService::Update() {
    UpdatePing();
    CheckStall();
}

void RelayService::UpdatePing() {
    static constexpr int kStep = 100;
    timer += Time::UnscaledDeltaTime();
    if (timer < kSecondsBetweenPings) return;
    // Starts again before the tests below, so a peer that may not publish now tries again after a
    // full period.
    timer = 0;
    if (!GetCurrentRelayRoom() || !GameNetPortal::IsMultiplayerMode() || !Network::IsHost()) return;
    int myPing, otherPing;
    GetAllPings(myPing, otherPing);
    if (myPing == 0 && otherPing == 0) return;
    // The mean of both, or the own one if the partner's is unknown, rounded down to hundreds: 80
    // and 250 give 165, published as 100.
    UpdateRoomPing((otherPing != 0 ? (myPing + otherPing) / 2 : myPing) / kStep * kStep);
}

void RelayService::CheckStall() {
    if (!m_transport) return;
    if (!GameNetPortal::IsMultiplayerMode() || GameManager::Instance()->IsLoadingLevel()) {
        // Time spent loading or outside a shared session must not count as silence.
        tempTimer = m_transport->StallTime = 0;
        return;
    }
    tempTimer += Time::UnscaledDeltaTime();
    int myPing, otherPing;
    GetAllPings(myPing, otherPing);
    // Must precede the reset below, or a stall that passes both bounds within one frame would go
    // unmentioned.
    TellOfSilence();
    // The own ping already contains the extra 2000 by then, so the stall is cleared well before it
    // reaches 5000 itself: with a round trip of 100, at 2900. After that it has to grow to 2000
    // anew before it counts as a cut.
    if (m_transport->StallTime + static_cast<float>(myPing) >= kGreatestStall) m_transport->StallTime = 0;
}

bool RelayService::IsCutOff() const { return m_transport && m_transport->StallTime >= kStall; }

bool RelayService::IsPartnerSilent() const {
    constexpr int kSilence = 4000;
    // Either the own line has stalled or the partner's round trip has reached four seconds. An
    // unknown ping counts as 0 and so not as silence.
    return IsCutOff() || GetTeammatePing().value_or(0) >= kSilence;
}

// Until the relay gives the partner up, he stands there as if nothing were the matter. So does he when one's own line
// has ended, or the relay, which else is heard each second.
void RelayService::TellOfSilence() {
    constexpr float kBetween = 5;
    // Runs on below zero while all is well, so the first silence is told at once and later
    // reminders come five seconds apart.
    m_untilReminder -= Time::UnscaledDeltaTime();
    // Without a second character on this peer there is nobody standing still to explain.
    const bool isLoading = !GameManager::HasInstance() || !GameManager::Instance()->SecondaryPlayer();
    if (!IsPartnerSilent() || m_untilReminder > 0 || isLoading) return;
    m_untilReminder = kBetween;
    NetUtil::StopSummon();
    // Names the own line first: while it is stalled, nothing can be said about the partner.
    ShowTextOf(IsCutOff() ? "#T_RELAY_SILENT" : "#T_PARTNER_SILENT");
}
