/*
 * Runs a lobby and passes data between the players of a room. Update takes events from the link:
 * Welcome makes a Player, Hear sends data to PassOn and requests to HandleRequest, and Leave
 * undoes it all. The handlers find who asked in m_asker and the number to repeat in m_number, so
 * both are set before they run. A room lives in m_rooms and its origin in m_origins under the same
 * id, and the two must come and go together. Budgets for connections and addresses decide who is
 * cut off.
 */
#include "engine/net/RelayServer.h"

#include <cstring>

#include "engine/core/Log.h"
#include "engine/math/Secret.h"

static constexpr double kSecondsUntilDeserted = 60, kSecondsBetweenTimes = 1;
static constexpr int kMaxPlayers = 4095, kMaxRooms = 4000, kMaxListed = 100;
static constexpr size_t kMostWaiting = 8 << 20, kMostWaitingOfAddress = 32 << 20;

// Not to be guessed: who knows a private room's id may ask for it, and who knows a place's secret may take it.
static std::string NewId() { return NewSecret(32); }

// As strangers may see it.
static RelayRoom WithoutSecrets(RelayRoom room) {
    // The room came by value, so the stored one keeps its password.
    room.JoinCode.clear();
    return room;
}

// The link gets the limits that it can apply by itself; the budgets here are kept by address, so
// that several connections from one address share them. Each Player has further ones of its own,
// measured against m_limits.
RelayServer::RelayServer(int port, const RelayLimits& limits)
    : m_limits(limits),
      m_link(port, kMaxPlayers,
             {.waiting = kMostWaiting,
              .waitingOfAddress = kMostWaitingOfAddress,
              .peersOfAddress = limits.connectionsOfAddress,
              .packets = limits.packets}),
      m_requests(limits.requestsOfAddress),
      m_messages(limits.messagesOfAddress),
      m_bytes(limits.bytesOfAddress),
      m_connections(limits.connections),
      m_guesses(limits.guesses) {}

bool RelayServer::Update(double seconds) {
    // An end to the loop, so that the work of each second gets its turn even when events never
    // cease.
    constexpr int kAtOnce = 1000;
    m_now = seconds;
    for (int count = 0; count < kAtOnce; ++count) {
        const std::optional<LinkEvent> event = m_link.Next();
        if (!event) break;
        // Nobody has asked yet. Hear sets it for a request; when a line is lost it stays 0, and
        // Send charges nobody for the news.
        m_asker = 0;
        switch (event->kind) {
            case LinkEvent::Kind::Connected: Welcome(event->peer); break;
            case LinkEvent::Kind::Message: Hear(event->peer, event->message); break;
            case LinkEvent::Kind::Disconnected: Leave(event->peer); break;
        }
    }
    // Between the chores of each second, the result tells whether more may be waiting; after them
    // it is true in any case.
    if (seconds - m_lastTimesTold < kSecondsBetweenTimes) return m_link.IsBusy();
    m_lastTimesTold = seconds;
    DropDesertedRooms();
    TellRoundTripTimes();
    for (Budgets<uint32_t>* budgets : {&m_requests, &m_messages, &m_bytes, &m_connections, &m_guesses})
        budgets->ForgetTheQuiet();
    return true;
}

void RelayServer::Welcome(uint32_t number) {
    const uint32_t address = m_link.AddressOf(number);
    // Cut before there is a Player, so Hear ignores whatever still comes from this number, and
    // Leave finds nothing to undo.
    if (!m_connections.Take(address)) return m_link.Cut(number);
    m_players[number].address = address;
}

// Whoever says what no game would say is cut off.
void RelayServer::Hear(uint32_t number, std::string_view bytes) {
    const auto found = m_players.find(number);
    // Kicked or replaced players are gone from m_players at once, though messages of theirs may
    // still come in.
    if (found == m_players.end()) return;
    Player& player = found->second;
    try {
        MessageReader message(bytes);
        const auto request = static_cast<RelayRequest>(message.Read<uint8_t>());
        if (request == RelayRequest::Data) return PassOn(number, player, message, bytes.size());
        const double cost = request == RelayRequest::ListRooms ? 5 : 1;
        // Both budgets must allow it: the connection's own, and the one that it shares with others
        // from its address. A list costs as much as five other requests.
        if (!player.requests.Take(m_limits.requests, cost) || !m_requests.Take(player.address, cost))
            return m_link.Cut(number);
        m_asker = number;
        m_number = message.Read<uint32_t>();
        HandleRequest(request, message);
    } catch (const DataError&) {
        m_link.Cut(number);
    }
}

void RelayServer::HandleRequest(RelayRequest request, MessageReader& message) {
    switch (request) {
        case RelayRequest::CreateRoom: return CreateRoom(message);
        case RelayRequest::ListRooms: return ListRooms(message);
        case RelayRequest::FindRoom: {
            const RelayRoom* room = FindRoom(message.Read<std::string>());
            if (!room) return Answer(kRelayRoomNotFound);
            const RelayRoom shown = WithoutSecrets(*room);
            return Answer(kRelaySuccess, &shown);
        }
        case RelayRequest::SetStatus:
        case RelayRequest::SetAccess: return ChangeRoom(request, message);
        case RelayRequest::Enter: return Enter(message);
        case RelayRequest::SetRoomProperties:
        case RelayRequest::SetPlayerProperties: return SetProperties(request, message);
        case RelayRequest::Kick: return Kick(message);
        // Any byte can be cast to a RelayRequest, so unknown ones end up here. Hear catches the
        // error and cuts the line.
        default: throw DataError{"There is no such request."};
    }
}

void RelayServer::PassOn(uint32_t number, Player& player, MessageReader& message, size_t size) {
    const auto amount = static_cast<double>(size);
    // Paid for by the size of the whole message, and before the rest of it is read. The first
    // budget that refuses ends the check, so the later ones aren't charged.
    const bool isAllowed = player.messages.Take(m_limits.messages) && player.bytes.Take(m_limits.bytes, amount) &&
                           m_messages.Take(player.address) && m_bytes.Take(player.address, amount);
    if (!isAllowed) return m_link.Cut(number);
    const auto to = message.Read<uint32_t>();
    const Delivery delivery = message.Read<bool>() ? Delivery::Unreliable : Delivery::Reliable;
    const RelayRoom* room = FindRoom(player.room);
    // Data goes only to members of the sender's own room. For others it is dropped without a cut,
    // as the receiver may have left while it was under way.
    if (!room || !room->Players.Contains(to)) return;
    MessageWriter data;
    // The receiver's id is replaced by the sender's, and the bytes after the delivery go on
    // unchanged.
    data.Write(static_cast<uint8_t>(RelayNotice::Data)).Write(number).WriteRest(message.Rest());
    m_link.Send(to, data.Bytes(), delivery);
}

// --- The lobby ---

// Nobody prepares more than one.
void RelayServer::CreateRoom(MessageReader& message) {
    auto room = message.Read<RelayRoom>();
    Player& player = m_players[m_asker];
    // A prepared room that nobody has entered gives way to the new one; one that has been entered
    // stays. This comes before the count, so that a replacement is possible even when the relay is
    // full.
    if (const auto old = m_origins.find(player.prepared); old != m_origins.end() && !old->second.isEntered)
        RemoveRoom(player.prepared);
    if (m_rooms.Count() >= kMaxRooms) return Answer(kRelayNotAllowed);
    // From here on, what the client may not decide is overwritten. MaxPlayers is brought into
    // range: 0 becomes 1, and 10 becomes 4.
    room.Id = NewId();
    room.Status = LobbyRoomStatus::Created;
    room.MaxPlayers = std::clamp(room.MaxPlayers, 1, kMostRelayPlayers);
    room.MasterTransportId = 0;
    room.Players.Clear();
    player.prepared = room.Id;
    // The number grows with each room, so that RoomsFor can put the newest first. The time starts
    // the wait of DropDesertedRooms.
    m_origins[room.Id] = {++m_lastRoom, player.address, m_now, false};
    Answer(kRelaySuccess, &(m_rooms[room.Id] = room));
}

static bool Contains(const std::string& text, const std::string& part) {
    // An empty part is found at the start of any text, so a query without a name matches all.
    return memmem(text.data(), text.size(), part.data(), part.size()) != nullptr;
}

// Older relays know only whole namespaces, and find nothing for a beginning.
static bool IsIn(const RelayRoom& room, const std::string& nameSpace) {
    return nameSpace.ends_with('_') ? room.Namespace.starts_with(nameSpace) : room.Namespace == nameSpace;
}

// Those that wait for somebody come first, and the newest before the others. Nobody fills the first page alone.
std::vector<const RelayRoom*> RelayServer::RoomsFor(const RoomQuery& query) const {
    constexpr int kOfOneAddress = 8;
    struct Found {
        const RelayRoom* room;
        const Origin* origin;
        int page;
    };
    std::vector<Found> found;
    for (const auto& [id, room] : m_rooms) {
        const bool isOpen = room.Status == LobbyRoomStatus::Ready;
        // Without IsJoinable, private and running rooms are listed too. A room with the status
        // Created is in neither list.
        const bool isListed = query.IsJoinable ? isOpen && room.Visibility == LobbyRoomVisibility::Public
                                               : isOpen || room.Status == LobbyRoomStatus::Running;
        if (!isListed || !IsIn(room, query.Namespace) || !Contains(room.Name, query.Name)) continue;
        const bool isWaiting = isOpen && room.Players.Count() < room.MaxPlayers;
        // Rooms that aren't waiting start at page 4000. With at most 4000 rooms, a waiting one
        // gets no further than page 3999 / 8 = 499, so it always comes before them.
        found.push_back({&room, &m_origins.at(id), isWaiting ? 0 : kMaxRooms});
    }
    std::ranges::sort(found, std::greater(), [](const Found& each) { return each.origin->number; });
    std::unordered_map<uint32_t, int> countOf;
    // Counts the rooms of each address from the newest on. If one address has ten waiting rooms,
    // eight get page 0 and two page 1, behind the page 0 of everybody else.
    for (Found& each : found) each.page += countOf[each.origin->address]++ / kOfOneAddress;
    // Must be stable, to keep the newest first within a page.
    std::ranges::stable_sort(found, std::less(), &Found::page);
    std::vector<const RelayRoom*> rooms;
    // The pointers lead into m_rooms and hold only until it changes.
    for (const Found& each : found) rooms.push_back(each.room);
    return rooms;
}

void RelayServer::ListRooms(MessageReader& message) {
    const auto query = message.Read<RoomQuery>();
    const std::vector<const RelayRoom*> rooms = RoomsFor(query);
    // A negative start counts as 0, and one past the end gives an empty list. With 100 rooms, a
    // start of 90 and a count of 50 give the last ten.
    const size_t begin = std::min(rooms.size(), static_cast<size_t>(std::max(query.Start, 0)));
    const size_t end = std::min(rooms.size(), begin + static_cast<size_t>(std::clamp(query.Count, 0, kMaxListed)));
    constexpr size_t kMostBytes = 200000;  // a hundred rooms of games have half of it
    std::vector<RelayRoom> shown;
    size_t bytes = 0;
    // The size is checked before each room, so the last one may go beyond kMostBytes, and a list
    // may be shorter than was asked for.
    for (size_t i = begin; i < end && bytes < kMostBytes; ++i) {
        shown.push_back(WithoutSecrets(*rooms[i]));
        bytes += MessageWriter().Write(shown.back()).Bytes().size();
    }
    Send(m_asker, NewAnswer(kRelaySuccess).Write(shown));
}

void RelayServer::ChangeRoom(RelayRequest request, MessageReader& message) {
    RelayAccess access;
    auto status = LobbyRoomStatus::Unknown;
    if (request == RelayRequest::SetStatus) {
        access.RoomId = message.Read<std::string>();
        status = message.Read<LobbyRoomStatus>();
    } else {
        access = message.Read<RelayAccess>();
    }
    RelayRoom* room = FindRoom(access.RoomId);
    if (!room) return Answer(kRelayRoomNotFound);
    // A room that nobody has entered has 0 for its master, so it can't be changed until then.
    if (room->MasterTransportId != m_asker) return Answer(kRelayNotAllowed);
    if (request == RelayRequest::SetStatus) {
        room->Status = status;
    } else {
        room->Visibility = access.Visibility;
        room->JoinCode = access.JoinCode;
        // Lowering it sends nobody away; Enter just refuses newcomers until there is a place.
        room->MaxPlayers = std::clamp(access.MaxPlayers, 1, kMostRelayPlayers);
    }
    Answer(kRelaySuccess, room);
    Tell(*room, RelayNotice::RoomChanged, m_asker);
}

// --- Rooms ---

// Whose program has ended comes back sooner than his old line is given up: that one holds no place against him. Only he
// has its secret.
uint32_t RelayServer::OldSelfOf(const std::string& roomId, const std::string& secret) const {
    const RelayRoom* room = m_rooms.Find(roomId);
    // An empty secret belongs to a newcomer and must match nobody.
    if (!room || secret.empty()) return 0;
    for (const auto& [number, who] : room->Players)
        if (m_players.at(number).secret == secret) return number;
    return 0;
}

void RelayServer::Enter(MessageReader& message) {
    auto entry = message.Read<RelayEntry>();
    Player& player = m_players[m_asker];
    RelayRoom* room = FindRoom(entry.RoomId);
    if (!room) return Answer(kRelayRoomNotFound);
    // One room for each connection. It also means that the asker can't turn out to be his own old
    // self below.
    if (!player.room.empty()) return Answer(kRelayNotAllowed);
    const uint32_t oldSelf = OldSelfOf(entry.RoomId, entry.Secret);
    // The old self's place counts as free: in a full room of four, 4 - 1 = 3 is less than 4, and
    // he gets in.
    if (room->Players.Count() - (oldSelf != 0 ? 1 : 0) >= room->MaxPlayers) return Answer(kRelayRoomFull);
    if (room->JoinCode != entry.JoinCode) {
        // Only wrong passwords use up guesses, and they are counted by address, so a new
        // connection brings no new ones.
        if (!m_guesses.Take(player.address)) return m_link.Cut(m_asker);
        return Answer(kRelayWrongPassword);
    }
    if (oldSelf != 0) {
        m_link.Cut(oldSelf);
        // Leave runs now and not when the link reports the loss, to free the place. That later
        // event then finds no player and does nothing.
        Leave(oldSelf);
        room = FindRoom(entry.RoomId);  // it ends with its last player
        if (!room) return Answer(kRelayRoomNotFound);
    }
    // The client's own word for its transport id is overwritten, since the others send data by
    // this number.
    entry.Player.TransportId = m_asker;
    room->Players[m_asker] = entry.Player;
    player.room = room->Id;
    player.secret = NewId();
    ++m_playersInRooms;
    m_origins[room->Id].isEntered = true;
    // The first to come hosts the session, and from now on the room can be listed.
    if (room->Players.Count() == 1) {
        room->MasterTransportId = m_asker;
        room->Status = LobbyRoomStatus::Ready;
    }
    // The secret goes only into this answer; the room that Tell sends to the others doesn't
    // contain it.
    Send(m_asker, NewAnswer(kRelaySuccess).Write(RelayPlace{*room, m_asker, player.secret}));
    Tell(*room, RelayNotice::PlayerEntered, m_asker);
}

void RelayServer::SetProperties(RelayRequest request, MessageReader& message) {
    const bool isRooms = request == RelayRequest::SetRoomProperties;
    // The new texts replace the old ones as a whole, so a text that is left out is gone. Any
    // member may set those of the room, but for a player only his own.
    TextMap texts = isRooms ? message.Read<RelayRoomTexts>().Texts : message.Read<RelayPlayerTexts>().Texts;
    RelayRoom* room = FindRoom(m_players[m_asker].room);
    if (!room) return Answer(kRelayRoomNotFound);
    (isRooms ? room->CustomProperties : room->Players[m_asker].Properties) = std::move(texts);
    Answer(kRelaySuccess, room);
    Tell(*room, RelayNotice::RoomChanged, m_asker);
}

void RelayServer::Kick(MessageReader& message) {
    const auto kick = message.Read<RelayKick>();
    const RelayRoom* room = FindRoom(m_players[m_asker].room);
    if (!room || room->MasterTransportId != m_asker || !room->Players.Contains(kick.TransportId))
        return Answer(kRelayNotAllowed);
    // Answered before Leave, which may remove the room that this pointer leads to.
    Answer(kRelaySuccess, room);
    m_link.Send(kick.TransportId,
                MessageWriter().Write(static_cast<uint8_t>(RelayNotice::Kicked)).Write(kick.Reason).Bytes());
    // Disconnect and not Cut, so that the reason still arrives. Leave doesn't wait for that: the
    // others hear of it now.
    m_link.Disconnect(kick.TransportId);
    Leave(kick.TransportId);
}

// Nothing that he says is heard any more.
void RelayServer::Leave(uint32_t number) {
    // Taken out first, so a second call for the same number finds nothing and ends here.
    const auto player = m_players.extract(number);
    RelayRoom* room = player ? FindRoom(player.mapped().room) : nullptr;
    if (!room) return;
    --m_playersInRooms;
    room->Players.Remove(number);
    // The id is copied because RemoveRoom needs it once more after the room, and the string in it,
    // are gone.
    if (room->Players.IsEmpty()) return RemoveRoom(std::string(room->Id));
    Tell(*room, RelayNotice::PlayerLeft, number);
    if (room->MasterTransportId != number) return;
    // Whoever comes first in the dictionary takes over, and all who remain are told.
    room->MasterTransportId = (*room->Players.begin()).key;
    Tell(*room, RelayNotice::MasterMigrated);
}

void RelayServer::RemoveRoom(const std::string& id) {
    // Both maps together: RoomsFor expects an origin for every room.
    m_rooms.Remove(id);
    m_origins.erase(id);
}

void RelayServer::DropDesertedRooms() {
    std::erase_if(m_origins, [this](const auto& entry) {
        const Origin& origin = entry.second;
        // A room made at second 10 and never entered goes at the first check from second 70 on.
        // Entered ones end in Leave instead.
        if (origin.isEntered || m_now - origin.emptySince < kSecondsUntilDeserted) return false;
        // Not by RemoveRoom, which would erase from m_origins while erase_if is walking through
        // it.
        m_rooms.Remove(entry.first);
        return true;
    });
}

void RelayServer::TellRoundTripTimes() {
    for (const auto& [id, room] : m_rooms) {
        Dictionary<uint32_t, uint64_t> times;
        for (const auto& [player, who] : room.Players) times[player] = m_link.RoundTripTime(player);
        MessageWriter notice;
        notice.Write(static_cast<uint8_t>(RelayNotice::RoundTripTimes)).Write(times);
        // Unreliable will do, as new times follow about a second later. It goes straight to the
        // link, so no request budget pays for it.
        for (const auto& [player, who] : room.Players) m_link.Send(player, notice.Bytes(), Delivery::Unreliable);
    }
}

// --- Answers ---

MessageWriter RelayServer::NewAnswer(int code) const {
    // Write gives back a reference to the temporary writer, so its content is moved out before it
    // ends.
    return std::move(MessageWriter().Write(static_cast<uint8_t>(RelayNotice::Answer)).Write(m_number).Write(code));
}

void RelayServer::Answer(int code, const RelayRoom* room) {
    MessageWriter answer = NewAnswer(code);
    if (room) answer.Write(*room);
    Send(m_asker, answer);
}

// Whoever makes the relay say much may ask the less.
void RelayServer::Send(uint32_t to, const MessageWriter& message) {
    constexpr double kBytes = 5000;
    const auto asker = m_players.find(m_asker);
    if (asker != m_players.end()) {
        // Every 5000 bytes cost as much as one request, so an answer of 10000 costs two more. Tell
        // comes through here for each receiver, and the asker pays for all of them. The message is
        // sent in any case.
        const double cost = static_cast<double>(message.Bytes().size()) / kBytes;
        asker->second.requests.Spend(m_limits.requests, cost);
        m_requests.Spend(asker->second.address, cost);
    }
    m_link.Send(to, message.Bytes());
}

// Whoever caused it knows already.
void RelayServer::Tell(const RelayRoom& room, RelayNotice notice, uint32_t about) {
    MessageWriter message;
    // With 0 for about, as when the master changes, nobody is left out below.
    message.Write(static_cast<uint8_t>(notice)).Write(about).Write(room);
    for (const auto& [player, who] : room.Players)
        if (player != about) Send(player, message);
}
