#include "engine/net/MessageLink.h"

#include <enet/enet.h>

static constexpr size_t kGreatestMessage = 4 << 20;

MessageLink::MessageLink(int port, int maxPeers) {
    static const int s_started = enet_initialize();
    if (s_started != 0) return;
    ENetAddress address{ENET_HOST_ANY, static_cast<enet_uint16>(port)};
    m_host = enet_host_create(&address, static_cast<size_t>(maxPeers), 2, 0, 0);
    if (!m_host) return;
    m_host->maximumPacketSize = kGreatestMessage;
    m_host->maximumWaitingData = 2 * kGreatestMessage;
    // Nobody can keep all others out by beginning connections.
    constexpr int kAlwaysOfOneAddress = 16;
    m_host->duplicatePeers = static_cast<size_t>(std::max(kAlwaysOfOneAddress, maxPeers / 4));
}

MessageLink::~MessageLink() {
    if (!m_host) return;
    for (const auto& [number, peer] : m_peers) enet_peer_disconnect_now(peer, 0);
    enet_host_destroy(m_host);
}

int MessageLink::Port() const {
    ENetAddress address{};
    return m_host && enet_socket_get_address(m_host->socket, &address) == 0 ? address.port : 0;
}

uint32_t MessageLink::Connect(const std::string& address, int port) {
    ENetAddress place{0, static_cast<enet_uint16>(port)};
    if (!m_host || enet_address_set_host(&place, address.c_str()) != 0) return 0;
    ENetPeer* peer = enet_host_connect(m_host, &place, 2, 0);
    return peer ? Add(peer) : 0;
}

void MessageLink::Disconnect(uint32_t peer) {
    if (ENetPeer* found = Find(peer)) enet_peer_disconnect_later(found, 0);
}

void MessageLink::Send(uint32_t peer, std::string_view message, Delivery delivery) {
    ENetPeer* found = Find(peer);
    if (!found) return;
    bool isReliable = delivery == Delivery::Reliable;
    ENetPacket* packet =
        enet_packet_create(message.data(), message.size(), isReliable ? ENET_PACKET_FLAG_RELIABLE : 0u);
    if (enet_peer_send(found, isReliable ? 0 : 1, packet) != 0) enet_packet_destroy(packet);
}

// Each loss doubles the wait for the next attempt, which would keep players apart for long after the line is good
// again.
void MessageLink::LimitWaits() {
    constexpr enet_uint32 kLongestWait = 400, kBetween = 100;  // milliseconds
    const enet_uint32 now = enet_time_get();
    if (now - m_lastLimit < kBetween) return;
    m_lastLimit = now;
    for (const auto& [number, peer] : m_peers)
        for (ENetListNode* node = enet_list_begin(&peer->sentReliableCommands);
             node != enet_list_end(&peer->sentReliableCommands); node = enet_list_next(node)) {
            auto* command = reinterpret_cast<ENetOutgoingCommand*>(node);
            command->roundTripTimeout = std::min(command->roundTripTimeout, kLongestWait + peer->roundTripTime);
        }
}

std::optional<LinkEvent> MessageLink::Next() {
    if (m_host) LimitWaits();
    ENetEvent event;
    if (!m_host || enet_host_service(m_host, &event, 0) <= 0) return {};
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
        // Where this side connected, the peer has its number already.
        if (!event.peer->data) Add(event.peer);
        // A few losses don't mean that less may be sent.
        enet_peer_throttle_configure(event.peer, ENET_PEER_PACKET_THROTTLE_INTERVAL,
                                     ENET_PEER_PACKET_THROTTLE_ACCELERATION, 0);
    }
    auto number = static_cast<uint32_t>(reinterpret_cast<uintptr_t>(event.peer->data));
    switch (event.type) {
        case ENET_EVENT_TYPE_CONNECT: return LinkEvent{LinkEvent::Kind::Connected, number, {}};
        case ENET_EVENT_TYPE_RECEIVE: {
            std::string message(reinterpret_cast<const char*>(event.packet->data), event.packet->dataLength);
            enet_packet_destroy(event.packet);
            return LinkEvent{LinkEvent::Kind::Message, number, std::move(message)};
        }
        default:
            event.peer->data = nullptr;
            m_peers.erase(number);
            return LinkEvent{LinkEvent::Kind::Disconnected, number, {}};
    }
}

// Who has been silent for long needs at least as long to answer; a good line answers twice a second.
uint32_t MessageLink::RoundTripTime(uint32_t peer) const {
    constexpr uint32_t kLong = 2000;
    const ENetPeer* found = Find(peer);
    if (!found) return 0;
    const uint32_t silence = found->lastReceiveTime != 0 ? enet_time_get() - found->lastReceiveTime : 0;
    return silence < kLong ? found->roundTripTime : std::max(silence, found->roundTripTime);
}

static void SetTimeoutOf(ENetPeer* peer, float seconds) {
    auto milliseconds = static_cast<enet_uint32>(seconds * 1000);
    enet_peer_timeout(peer, 0, milliseconds, milliseconds);
}

void MessageLink::SetTimeout(float seconds) {
    m_timeout = seconds;
    for (const auto& [number, peer] : m_peers) SetTimeoutOf(peer, seconds);
}

ENetPeer* MessageLink::Find(uint32_t peer) const {
    auto found = m_peers.find(peer);
    return found == m_peers.end() ? nullptr : found->second;
}

uint32_t MessageLink::Add(ENetPeer* peer) {
    uint32_t number = ++m_lastPeer;
    peer->data = reinterpret_cast<void*>(static_cast<uintptr_t>(number));
    m_peers[number] = peer;
    SetTimeoutOf(peer, m_timeout);
    return number;
}
