/*
 * Carries a session's messages through a relay, which also keeps the rooms where players meet.
 * Each request gets a number, under which its handler waits in m_asked until the answer or the
 * loss of the connection. The first request looks for a relay and connects; what is asked before
 * the link stands waits in m_unsent. Receive turns the relay's notices into callbacks for the game
 * and into events in m_events, which the session fetches with NextEvent. Whatever ends the link
 * goes through LoseConnection, so that no handler waits for ever.
 */
#include "engine/session/RelayTransport.h"

CLASS(RelayTransport, NetworkTransport);

// Empty callbacks are passed over, so a request may have nullptr as its handler.
template <class... Args, class... Given>
static void Call(const std::function<void(Args...)>& callback, Given&&... arguments) {
    if (callback) callback(std::forward<Given>(arguments)...);
}

// --- Requests ---

void RelayTransport::Ask(RelayRequest request, const MessageWriter& arguments, AnswerHandler handler) {
    m_mayStartRelay |= request == RelayRequest::CreateRoom;
    if (!m_link) FindRelay();
    uint32_t number = ++m_lastNumber;
    m_asked[number] = std::move(handler);
    MessageWriter message;
    // The relay's answer brings the number back, and HandleNotice finds the handler by it.
    message.Write(static_cast<uint8_t>(request)).Write(number).WriteRest(arguments.Bytes());
    if (m_isConnected)
        m_link->Send(m_relay, message.Bytes());
    else
        m_unsent.push_back(message.Take());
}

void RelayTransport::Connect(const ServerAddress& address) {
    m_address = address;
    // EachFrame counts from here how long the relay has been silent.
    m_connectTime = 0;
    m_link = std::make_unique<MessageLink>();
    m_link->SetTimeout(m_timeout);
    m_relay = m_link->Connect(address.host, address.roomPort);
    if (m_relay == 0) GiveUp();  // without a network, names lead nowhere
}

void RelayTransport::GiveUp() {
    if (!m_isSilent) Log::Warning("No answer by UDP from {0}, port {1}", m_address.host, m_address.roomPort);
    // Only a relay set by Address is remembered as silent: the next attempts then wait 2.5 instead
    // of 5 seconds and repeat no warning until it answers.
    m_isSilent = !Address.empty();
    LoseConnection();
}

// Of the last frame. While a scene loads, nobody hears the answer.
static float SecondsListened() { return std::min(Time::UnscaledDeltaTime(), 0.2f); }

// The others may have one already; else the first room brings its own.
void RelayTransport::FindRelay() {
    static constexpr float kPatience = 1.5f;
    // A set Address goes before whatever is found nearby and needs no search.
    const std::string address = Address.empty() ? m_nearby.Address(Time::UnscaledTime()) : Address;
    if (!address.empty()) return Connect(ServerAddress(address));
    // A frame of 3 seconds counts as 0.2, so the search takes at least eight frames to reach 1.5.
    m_searchTime += SecondsListened();
    if (m_searchTime < kPatience) return;
    // Only a request to create a room permits a relay of one's own. Otherwise the waiting requests
    // are told that there is no connection.
    if (m_mayStartRelay && LocalRelay::Start(kUsualRelayPort))
        Connect(ServerAddress("127.0.0.1"));
    else
        LoseConnection();
}

void RelayTransport::AskForRoom(RelayRequest request, const MessageWriter& arguments, RoomCallback callback) {
    Ask(request, arguments, [callback = std::move(callback)](int code, MessageReader& answer) {
        RoomAnswer result{code, {}};
        // Read only on success: the answer that LoseConnection makes up has nothing in it.
        if (code == kRelaySuccess) result.Room = answer.Read<RelayRoom>();
        Call(callback, result);
    });
}

void RelayTransport::CreateRoom(const RelayRoom& room, RoomCallback callback) {
    AskForRoom(RelayRequest::CreateRoom, MessageWriter().Write(room), std::move(callback));
}

void RelayTransport::QueryRooms(const RoomQuery& query, RoomsCallback callback) {
    Ask(RelayRequest::ListRooms, MessageWriter().Write(query),
        [callback = std::move(callback)](int code, MessageReader& answer) {
            // A failure reaches the callback as an empty list.
            Call(callback, code == kRelaySuccess ? answer.Read<std::vector<RelayRoom>>() : std::vector<RelayRoom>());
        });
}

void RelayTransport::QueryRoom(const std::string& roomId, RoomCallback callback) {
    AskForRoom(RelayRequest::FindRoom, MessageWriter().Write(roomId), std::move(callback));
}

void RelayTransport::ChangeRoomStatus(const std::string& roomId, LobbyRoomStatus status, RoomCallback callback) {
    AskForRoom(RelayRequest::SetStatus, MessageWriter().Write(roomId).Write(status), std::move(callback));
}

void RelayTransport::ChangeRoomAccess(const RelayRoom& room, RoomCallback callback) {
    AskForRoom(RelayRequest::SetAccess,
               MessageWriter().Write(RelayAccess{room.Id, room.Visibility, room.JoinCode, room.MaxPlayers}),
               std::move(callback));
}

void RelayTransport::UpdateRoomProperties() {
    // Sends the properties as they stand in m_room, so they have to be changed there first.
    if (m_isInRoom)
        Ask(RelayRequest::SetRoomProperties, MessageWriter().Write(RelayRoomTexts{m_room.CustomProperties}), nullptr);
}

void RelayTransport::UpdatePlayerProperties() {
    if (const RelayPlayer* player = m_isInRoom ? CurrentPlayer() : nullptr)
        Ask(RelayRequest::SetPlayerProperties, MessageWriter().Write(RelayPlayerTexts{player->Properties}), nullptr);
}

void RelayTransport::KickPlayer(uint32_t transportId, const std::string& reason) {
    if (m_isInRoom) Ask(RelayRequest::Kick, MessageWriter().Write(RelayKick{transportId, reason}), nullptr);
}

// --- The room ---

void RelayTransport::SetRoomData(const RelayRoom& room, const std::string& joinCode) {
    m_room = room;
    m_joinCode = joinCode;
}

void RelayTransport::SetPlayerData(const std::string& id, const std::string& name, const TextMap& properties) {
    m_player = {id, name, 0, properties};
}

bool RelayTransport::EnterRoom() {
    // Needs a room from SetRoomData, and refuses while this player is still in one.
    if (m_room.Id.empty() || m_isInRoom) return false;
    m_isAlone = false;
    m_server = 0;
    Ask(RelayRequest::Enter, MessageWriter().Write(RelayEntry{m_room.Id, m_joinCode, m_player, Secret}),
        [this](int code, MessageReader& answer) { HandleEnterAnswer(code, answer); });
    return true;
}

void RelayTransport::HandleEnterAnswer(int code, MessageReader& answer) {
    if (code != kRelaySuccess) {
        // Also reached when the connection is lost while entering. The event ends a client's
        // session at once instead of leaving it to its timeout.
        m_events.push_back({LinkEvent::Kind::Disconnected, 0, {}});
        return Call(Callbacks.OnConnectedRoom, code, nullptr);
    }
    auto place = answer.Read<RelayPlace>();
    m_room = std::move(place.Room);
    m_self = place.TransportId;
    // Kept for the next EnterRoom, which sends it along.
    Secret = std::move(place.Secret);
    m_isInRoom = true;
    if (!IsMaster()) {
        m_server = m_room.MasterTransportId;
        // A guest sees one peer, the master. The master gets its Connected events from
        // HandleEntered, one for each player who comes.
        m_events.push_back({LinkEvent::Kind::Connected, m_server, {}});
    }
    Call(Callbacks.OnConnectedRoom, code, &m_room);
}

void RelayTransport::Stop() {
    LoseConnection();
    m_isSilent = false;
    m_isAlone = false;
    // Cleared after LoseConnection, whose handlers may have added a Disconnected event that a
    // later session would otherwise read.
    m_events.clear();
}

// Whatever still waits for an answer is told that there is none.
void RelayTransport::LoseConnection() {
    m_link.reset();
    m_isConnected = m_isInRoom = false;
    m_unsent.clear();
    m_roundTripTimes.Clear();
    StallTime = m_searchTime = 0;
    m_mayStartRelay = false;
    MessageReader nothing({});
    // Everything is reset and m_asked emptied before the handlers run, so a request made by one of
    // them isn't thrown away with the old ones.
    for (auto& [number, handler] : std::exchange(m_asked, {})) Call(handler, kRelayNoConnection, nothing);
}

// As if all others had left: whoever was their guest takes over.
void RelayTransport::GoOnAlone() {
    m_isAlone = true;
    // Asked before the master changes below, as the last line depends on who it was.
    const bool wasMaster = IsMaster();
    std::vector<RelayPlayer> others;
    for (const auto& [id, player] : m_room.Players)
        if (id != m_self) others.push_back(player);
    // All are removed before the first is reported, so listeners find the room as it will stay.
    for (const RelayPlayer& other : others) m_room.Players.Remove(other.TransportId);
    for (const RelayPlayer& other : others) HandleLeft(other);
    m_room.MasterTransportId = m_self;
    m_server = 0;
    // A former guest gets no Disconnected event, so its session can go on with itself as the host.
    wasMaster ? Call(Callbacks.OnHeartbeatTimeout) : Call(Callbacks.OnMasterPlayerMigrate, m_self);
}

uint64_t RelayTransport::RoundTripTime(uint32_t transportId) const {
    const uint64_t* time = m_roundTripTimes.Find(transportId);
    return time ? *time : 0;
}

void RelayTransport::SetHeartbeatTimeout(float seconds) {
    m_timeout = seconds;
    if (m_link) m_link->SetTimeout(seconds);
}

// --- Messages ---

void RelayTransport::Send(uint32_t peer, std::string_view message, Delivery delivery) {
    // In a room there is a link as well, since LoseConnection ends both together.
    if (!m_isInRoom) return;
    MessageWriter data;
    data.Write(static_cast<uint8_t>(RelayRequest::Data)).Write(peer).Write(delivery == Delivery::Unreliable);
    m_link->Send(m_relay, data.WriteRest(message).Bytes(), delivery);
}

void RelayTransport::Disconnect(uint32_t peer) {
    // Only the master can part with a peer, by having the relay kick it; for a guest this does
    // nothing.
    if (IsMaster()) KickPlayer(peer, "");
}

std::optional<LinkEvent> RelayTransport::NextEvent() {
    Receive();
    if (m_events.empty()) return {};
    LinkEvent next = std::move(m_events.front());
    m_events.pop_front();
    return next;
}

void RelayTransport::EachFrame() {
    const float patience = m_isSilent ? 2.5f : 5.0f;  // he has waited before
    // Goes on with a search that Ask began, a step each frame, as long as requests wait.
    if (!m_link && !m_asked.empty()) FindRelay();
    if (m_link && !m_isConnected && (m_connectTime += SecondsListened()) > patience) GiveUp();
    // Milliseconds since anything came from the relay. Receive runs afterwards and sets them to 0
    // if there is news.
    StallTime = m_link ? StallTime + Time::UnscaledDeltaTime() * 1000 : 0;
    // Here as well as in NextEvent, so that answers about rooms arrive while no session is
    // fetching events.
    Receive();
    LeaveWhenIdle();
}

// The relay has only so many lines. Whoever looks at its rooms again gets a new one.
void RelayTransport::LeaveWhenIdle() {
    constexpr float kLongest = 60;
    // An open request counts as use, so its answer isn't cut off.
    const bool isIdle = m_isConnected && !m_isInRoom && m_asked.empty();
    m_idleTime = isIdle ? m_idleTime + Time::UnscaledDeltaTime() : 0;
    if (m_idleTime > kLongest) LoseConnection();
}

void RelayTransport::Receive() {
    // Asked each time round, since handling an event may drop the link.
    while (m_link) {
        std::optional<LinkEvent> event = m_link->Next();
        if (!event) break;
        StallTime = 0;
        if (event->kind == LinkEvent::Kind::Message) {
            HandleNotice(event->message);
        } else if (event->kind == LinkEvent::Kind::Connected) {
            m_isConnected = true;
            m_isSilent = false;
            for (const std::string& message : std::exchange(m_unsent, {})) m_link->Send(m_relay, message);
        } else {
            // Noted first, because LoseConnection resets it.
            const bool wasInRoom = m_isInRoom;
            // A link that never stood is a relay that didn't answer, which GiveUp also logs and
            // remembers.
            m_isConnected ? LoseConnection() : GiveUp();
            if (wasInRoom) GoOnAlone();
        }
    }
}

void RelayTransport::HandleNotice(std::string_view bytes) {
    MessageReader message(bytes);
    auto notice = static_cast<RelayNotice>(message.Read<uint8_t>());
    if (notice == RelayNotice::Answer) {
        auto number = message.Read<uint32_t>();
        int code = message.Read<int>();
        // Taken out before the handler runs, so it is called once and may ask again. An answer
        // with an unknown number is ignored.
        auto asked = m_asked.extract(number);
        if (asked) Call(asked.mapped(), code, message);
    } else if (notice == RelayNotice::Data) {
        auto from = message.Read<uint32_t>();
        // Copied, as the event has to outlast the message it was read from.
        m_events.push_back({LinkEvent::Kind::Message, from, std::string(message.Rest())});
    } else if (notice == RelayNotice::RoundTripTimes) {
        m_roundTripTimes = message.Read<Dictionary<uint32_t, uint64_t>>();
    } else if (notice == RelayNotice::Kicked) {
        auto reason = message.Read<std::string>();
        uint32_t server = m_server;
        // Dropping the link here ends the loop in Receive without GoOnAlone: whoever is kicked
        // doesn't carry on as host, and the event below ends the session.
        LoseConnection();
        m_events.push_back({LinkEvent::Kind::Disconnected, server, {}});
        Call(Callbacks.OnPlayerKicked, reason);
    } else if (m_isInRoom) {
        HandleRoomNotice(notice, message);
    }
}

void RelayTransport::HandleRoomNotice(RelayNotice notice, MessageReader& message) {
    auto about = message.Read<uint32_t>();
    const RelayPlayer* known = m_room.Players.Find(about);
    // The notice brings the whole room anew, without the player who left. His data must be copied
    // before m_room is replaced, which also makes the pointer useless.
    RelayPlayer left = known ? *known : RelayPlayer{};
    m_room = message.Read<RelayRoom>();
    if (notice == RelayNotice::PlayerEntered) {
        if (const RelayPlayer* player = m_room.Players.Find(about)) HandleEntered(*player);
    } else if (notice == RelayNotice::PlayerLeft) {
        HandleLeft(left);
    } else if (notice == RelayNotice::MasterMigrated) {
        // Whoever takes over goes on with the session; for others it is at its end.
        if (!IsMaster()) m_events.push_back({LinkEvent::Kind::Disconnected, m_server, {}});
        m_server = 0;
        Call(Callbacks.OnMasterPlayerMigrate, m_room.MasterTransportId);
    } else {
        Call(Callbacks.OnRoomInfoUpdate, m_room);
    }
}

void RelayTransport::HandleEntered(const RelayPlayer& player) {
    // Only the master's session deals with each player; guests just hear of them through the
    // callback.
    if (IsMaster()) m_events.push_back({LinkEvent::Kind::Connected, player.TransportId, {}});
    Call(Callbacks.OnPlayerEnterRoom, player);
}

void RelayTransport::HandleLeft(const RelayPlayer& player) {
    // A guest's session doesn't end here when the master leaves, but with the MasterMigrated
    // notice.
    if (IsMaster()) m_events.push_back({LinkEvent::Kind::Disconnected, player.TransportId, {}});
    Call(Callbacks.OnPlayerLeaveRoom, player);
}
