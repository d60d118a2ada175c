#include "engine/net/RelayServer.h"

#include <random>

#include "engine/core/Log.h"

static constexpr double kSecondsUntilDeserted = 60, kSecondsBetweenTimes = 1;
static constexpr size_t kMaxRooms = 2000, kMaxTexts = 32, kMaxTextBytes = 8192;
static constexpr size_t kMaxRequestBytes = 8 * kMaxTextBytes;  // what it says is kept and shown to others
static constexpr uint32_t kSilence = 2000;  // milliseconds; who is silent for so long may have lost his program
static constexpr int kMaxListed = 100, kMaxPlayersInRoom = 16;

static bool IsAcceptable(const TextMap& texts) {
    size_t size = 0;
    for (const auto& [key, value] : texts) size += key.size() + value.size();
    return texts.Count() <= static_cast<int>(kMaxTexts) && size <= kMaxTextBytes;
}

// Not to be guessed: who knows a private room's id may ask for it.
static std::string NewRoomId() {
    static std::random_device s_random;
    std::string id;
    for (int i = 0; i < 4; ++i) id += Format("{0:08x}", s_random());
    return id;
}

// As strangers may see it.
static RelayRoom WithoutSecrets(RelayRoom room) {
    room.JoinCode.clear();
    return room;
}

void RelayServer::Update(double seconds) {
    m_now = seconds;
    while (std::optional<LinkEvent> event = m_link.Next()) {
        if (event->kind == LinkEvent::Kind::Disconnected) Leave(event->peer);
        if (event->kind != LinkEvent::Kind::Message) continue;
        try {
            HandleMessage(event->peer, event->message);
        } catch (const DataError&) {
            m_link.Disconnect(event->peer);
        }
    }
    DropDesertedRooms(seconds);
    if (seconds - m_lastTimesTold < kSecondsBetweenTimes) return;
    m_lastTimesTold = seconds;
    TellRoundTripTimes();
}

void RelayServer::HandleMessage(uint32_t player, std::string_view bytes) {
    MessageReader message(bytes);
    auto request = static_cast<RelayRequest>(message.Read<uint8_t>());
    if (request == RelayRequest::Data) return PassOn(player, message);
    if (bytes.size() > kMaxRequestBytes) throw DataError{"The request is too long."};
    m_asker = player;
    m_number = message.Read<uint32_t>();
    HandleRequest(player, request, message);
}

void RelayServer::HandleRequest(uint32_t player, RelayRequest request, MessageReader& message) {
    switch (request) {
        case RelayRequest::CreateRoom: return CreateRoom(message);
        case RelayRequest::ListRooms: return ListRooms(message);
        case RelayRequest::FindRoom: {
            const RelayRoom* room = FindRoom(message.Read<std::string>());
            if (!room) return Answer(kRelayRoomNotFound);
            RelayRoom shown = WithoutSecrets(*room);
            return Answer(kRelaySuccess, &shown);
        }
        case RelayRequest::SetStatus:
        case RelayRequest::SetAccess: return ChangeRoom(player, request, message);
        case RelayRequest::Enter: return Enter(player, message);
        case RelayRequest::SetRoomProperties:
        case RelayRequest::SetPlayerProperties: return SetProperties(player, request, message);
        case RelayRequest::Kick: return Kick(player, message);
        default: throw DataError{"There is no such request."};
    }
}

void RelayServer::PassOn(uint32_t player, MessageReader& message) {
    auto to = message.Read<uint32_t>();
    Delivery delivery = message.Read<bool>() ? Delivery::Unreliable : Delivery::Reliable;
    const RelayRoom* room = RoomOf(player);
    if (!room || !room->Players.Contains(to)) return;
    MessageWriter data;
    data.Write(static_cast<uint8_t>(RelayNotice::Data)).Write(player).WriteRest(message.Rest());
    m_link.Send(to, data.Bytes(), delivery);
}

void RelayServer::CreateRoom(MessageReader& message) {
    auto room = message.Read<RelayRoom>();
    if (m_rooms.Count() >= static_cast<int>(kMaxRooms) || !IsAcceptable(room.CustomProperties))
        return Answer(kRelayNotAllowed);
    room.Id = NewRoomId();
    room.Status = LobbyRoomStatus::Created;
    room.MaxPlayers = std::clamp(room.MaxPlayers, 1, kMaxPlayersInRoom);
    room.MasterTransportId = 0;
    room.Players.Clear();
    m_emptySince[room.Id] = m_now;
    Answer(kRelaySuccess, &(m_rooms[room.Id] = room));
}

void RelayServer::ListRooms(MessageReader& message) {
    auto query = message.Read<RoomQuery>();
    std::vector<RelayRoom> found;
    int skipped = 0;
    for (const auto& [id, room] : m_rooms) {
        bool isOpen = room.Status == LobbyRoomStatus::Ready;
        bool isListed = query.IsJoinable ? isOpen && room.Visibility == LobbyRoomVisibility::Public
                                         : isOpen || room.Status == LobbyRoomStatus::Running;
        if (!isListed || room.Namespace != query.Namespace || room.Name.find(query.Name) == std::string::npos) continue;
        if (skipped++ < query.Start) continue;
        if (static_cast<int>(found.size()) >= std::min(query.Count, kMaxListed)) break;
        found.push_back(WithoutSecrets(room));
    }
    m_link.Send(m_asker, NewAnswer(kRelaySuccess).Write(found).Bytes());
}

void RelayServer::ChangeRoom(uint32_t player, RelayRequest request, MessageReader& message) {
    RelayRoom* room = FindRoom(message.Read<std::string>());
    if (!room) return Answer(kRelayRoomNotFound);
    if (room->MasterTransportId != player) return Answer(kRelayNotAllowed);
    if (request == RelayRequest::SetStatus) {
        room->Status = message.Read<LobbyRoomStatus>();
    } else {
        room->Visibility = message.Read<LobbyRoomVisibility>();
        room->JoinCode = message.Read<std::string>();
        room->MaxPlayers = std::clamp(message.Read<int>(), 1, kMaxPlayersInRoom);
    }
    Answer(kRelaySuccess, room);
    Tell(*room, RelayNotice::RoomChanged, player);
}

void RelayServer::Enter(uint32_t player, MessageReader& message) {
    const auto roomId = message.Read<std::string>();
    auto joinCode = message.Read<std::string>();
    auto who = message.Read<RelayPlayer>();
    RelayRoom* room = FindRoom(roomId);
    if (room && room->JoinCode == joinCode) {
        DropOldSelf(*room, who.ID);
        room = FindRoom(roomId);  // it ends with its last player
    }
    if (!room) return Answer(kRelayRoomNotFound);
    if (RoomOf(player) || !IsAcceptable(who.Properties)) return Answer(kRelayNotAllowed);
    if (room->Players.Count() >= room->MaxPlayers) return Answer(kRelayRoomFull);
    if (room->JoinCode != joinCode) return Answer(kRelayWrongPassword);
    who.TransportId = player;
    room->Players[player] = who;
    m_roomOfPlayer[player] = room->Id;
    m_emptySince.erase(room->Id);
    if (room->Players.Count() == 1) {
        room->MasterTransportId = player;
        room->Status = LobbyRoomStatus::Ready;
    }
    m_link.Send(player, NewAnswer(kRelaySuccess).Write(*room).Write(player).Bytes());
    Tell(*room, RelayNotice::PlayerEntered, player);
}

// Whose program has ended comes back sooner than his old line is given up: that one holds no place against him. Nobody
// can take the place of a player who still answers.
void RelayServer::DropOldSelf(const RelayRoom& room, const std::string& playerId) {
    for (const auto& [number, player] : room.Players) {
        if (playerId.empty() || player.ID != playerId || m_link.RoundTripTime(number) < kSilence) continue;
        const uint32_t old = number;
        m_link.Disconnect(old);
        return Leave(old);
    }
}

void RelayServer::SetProperties(uint32_t player, RelayRequest request, MessageReader& message) {
    auto texts = message.Read<TextMap>();
    RelayRoom* room = RoomOf(player);
    if (!room || !IsAcceptable(texts)) return Answer(room ? kRelayNotAllowed : kRelayRoomNotFound);
    (request == RelayRequest::SetRoomProperties ? room->CustomProperties : room->Players[player].Properties) = texts;
    Answer(kRelaySuccess, room);
    Tell(*room, RelayNotice::RoomChanged, player);
}

void RelayServer::Kick(uint32_t player, MessageReader& message) {
    auto kicked = message.Read<uint32_t>();
    auto reason = message.Read<std::string>();
    const RelayRoom* room = RoomOf(player);
    if (!room || room->MasterTransportId != player || !room->Players.Contains(kicked)) return Answer(kRelayNotAllowed);
    Answer(kRelaySuccess, room);
    m_link.Send(kicked, MessageWriter().Write(static_cast<uint8_t>(RelayNotice::Kicked)).Write(reason).Bytes());
    m_link.Disconnect(kicked);
    Leave(kicked);
}

void RelayServer::Leave(uint32_t player) {
    RelayRoom* room = RoomOf(player);
    m_roomOfPlayer.erase(player);
    if (!room) return;
    room->Players.Remove(player);
    if (room->Players.IsEmpty()) {
        m_rooms.Remove(std::string(room->Id));
        return;
    }
    Tell(*room, RelayNotice::PlayerLeft, player);
    if (room->MasterTransportId != player) return;
    room->MasterTransportId = (*room->Players.begin()).key;
    Tell(*room, RelayNotice::MasterMigrated);
}

void RelayServer::DropDesertedRooms(double seconds) {
    std::erase_if(m_emptySince, [&](const auto& empty) {
        if (seconds - empty.second < kSecondsUntilDeserted) return false;
        m_rooms.Remove(empty.first);
        return true;
    });
}

void RelayServer::TellRoundTripTimes() {
    for (const auto& [id, room] : m_rooms) {
        Dictionary<uint32_t, uint64_t> times;
        for (const auto& [player, who] : room.Players) times[player] = m_link.RoundTripTime(player);
        MessageWriter notice;
        notice.Write(static_cast<uint8_t>(RelayNotice::RoundTripTimes)).Write(times);
        for (const auto& [player, who] : room.Players) m_link.Send(player, notice.Bytes(), Delivery::Unreliable);
    }
}

RelayRoom* RelayServer::RoomOf(uint32_t player) {
    auto found = m_roomOfPlayer.find(player);
    return found == m_roomOfPlayer.end() ? nullptr : FindRoom(found->second);
}

RelayRoom* RelayServer::FindRoom(const std::string& id) { return m_rooms.Find(id); }

MessageWriter RelayServer::NewAnswer(int code) const {
    return std::move(MessageWriter().Write(static_cast<uint8_t>(RelayNotice::Answer)).Write(m_number).Write(code));
}

void RelayServer::Answer(int code, const RelayRoom* room) {
    MessageWriter answer = NewAnswer(code);
    if (room) answer.Write(*room);
    m_link.Send(m_asker, answer.Bytes());
}

// Whoever caused it knows already.
void RelayServer::Tell(const RelayRoom& room, RelayNotice notice, uint32_t about) {
    MessageWriter message;
    message.Write(static_cast<uint8_t>(notice)).Write(about).Write(room);
    for (const auto& [player, who] : room.Players)
        if (player != about) m_link.Send(player, message.Bytes());
}
