/*
 * Carries messages to many peers over one ENet host and hands out what happens, one event for each
 * call of Next. Peers go by numbers, which ENet keeps in each line's data and m_peers leads back
 * to the line. Send posts a message or lets it wait for a slow peer, and its bytes count for peer
 * and address until Forget takes them off. Who passes a limit is cut, and m_cut holds the number
 * until Next reports it. Next also drives lookups, waiting messages and upkeep, so it must be
 * called again and again.
 */
#include "engine/net/MessageLink.h"

#include <enet/enet.h>

#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/net/AnsweringSocket.h"

// Of one peer. A line carries half of it at once, and goes through all that it has been given each time it sends:
// whoever takes nothing would soon keep everybody waiting.
static constexpr size_t kMostUnderWay = 128 << 10;

// The pointer is the number itself and leads nowhere. Null, or 0, means that the line has none
// yet.
static uint32_t NumberOf(const ENetPeer* line) {
    return static_cast<uint32_t>(reinterpret_cast<uintptr_t>(line->data));
}

// Of one peer, until a lost one has come again. Each that comes is looked for among them.
static constexpr size_t kMostAhead = 4000;

// Which one reads packets.
static thread_local MessageLink* s_reader = nullptr;

// A flood would push everybody else's packets out of it.
static void WidenDoor(int socket) {
    constexpr int kBytes = 8 << 20;
    // The first option goes beyond the system's maximum but needs special rights. Without them the
    // second one gets what the maximum allows.
    if (setsockopt(socket, SOL_SOCKET, SO_RCVBUFFORCE, &kBytes, sizeof kBytes) != 0)
        setsockopt(socket, SOL_SOCKET, SO_RCVBUF, &kBytes, sizeof kBytes);
}

MessageLink::MessageLink(int port, int maxPeers, const LinkLimits& limits)
    : m_limits(limits), m_packets(limits.packets) {
    // Runs once for all links of the program. After a failure there is no host, and the methods
    // that need one do nothing.
    static const int s_started = enet_initialize();
    if (s_started != 0) return;
    ENetAddress address{ENET_HOST_ANY, static_cast<enet_uint16>(port)};
    // Two channels: 0 for reliable messages, 1 for the others. The zeros leave the bandwidth
    // unlimited.
    m_host = enet_host_create(&address, static_cast<size_t>(maxPeers), 2, 0, 0);
    if (!m_host) return;
    m_host->maximumPacketSize = limits.message;
    m_host->maximumWaitingData = 2 * limits.message;
    // Nobody can keep all others out by beginning connections.
    m_host->duplicatePeers = limits.peersOfAddress;
    // A link without an allowance for packets takes them unfiltered, with the usual buffer and
    // ENet's own way of sending.
    if (limits.packets.atOnce == 0) return;
    m_host->intercept = &IsTooMuch;
    WidenDoor(m_host->socket);
    m_answering = std::make_unique<AnsweringSocket>(m_host->socket);
}

MessageLink::~MessageLink() {
    if (!m_host) return;
    for (const auto& [number, peer] : m_peers) enet_peer_disconnect_now(peer.line, 0);
    // After the farewells, which still go out through it, and before the host closes the socket it
    // is registered for.
    m_answering.reset();
    enet_host_destroy(m_host);
}

// Asks the socket, so it also knows the port that the system chose for 0.
int MessageLink::Port() const {
    ENetAddress address{};
    return m_host && enet_socket_get_address(m_host->socket, &address) == 0 ? address.port : 0;
}

uint32_t MessageLink::Connect(const std::string& address, int port) {
    if (!m_host) return 0;
    // The number is given before the name is looked up. If that or the connecting fails, Next
    // reports it as disconnected.
    m_sought.push_back({++m_lastPeer, NameLookup(address), port});
    CallFound();
    return m_lastPeer;
}

void MessageLink::CallFound() {
    std::erase_if(m_sought, [this](const Sought& sought) {
        // No result yet keeps the entry for the next call; 0 is a result, too, and means that
        // nothing was found.
        const std::optional<uint32_t> host = sought.lookup.Result();
        if (host) Call(sought.peer, *host, sought.port);
        return host.has_value();
    });
}

void MessageLink::Call(uint32_t peer, uint32_t host, int port) {
    const ENetAddress place{host, static_cast<enet_uint16>(port)};
    ENetPeer* line = host != 0 ? enet_host_connect(m_host, &place, 2, 0) : nullptr;
    // Without a host or a free line the number goes straight among the cut ones, so the caller
    // hears of it like of any loss.
    line ? Add(line, peer) : m_cut.push_back(peer);
}

void MessageLink::Disconnect(uint32_t peer) {
    const auto found = m_peers.find(peer);
    if (found == m_peers.end()) return;
    // ENet ends the line once it has sent what it holds, so all that waits must be handed over
    // first. The peer stays in m_peers until ENet reports the end.
    PostWaiting(found->second, SIZE_MAX);
    enet_peer_disconnect_later(found->second.line, 0);
}

void MessageLink::Cut(uint32_t peer) {
    // One who is gone already isn't reported twice, though it may have been noted several times.
    const Peer* found = Find(peer);
    if (!found) return;
    ENetPeer* line = found->line;
    // Must come before Remove: it frees the line's packets, and Forget still writes to their Peer.
    enet_peer_disconnect_now(line, 0);
    line->data = nullptr;  // the next one may get its place
    Remove(peer);
    m_cut.push_back(peer);
}

// --- Messages ---

void MessageLink::Send(uint32_t peer, std::string_view message, Delivery delivery) {
    const auto found = m_peers.find(peer);
    if (found == m_peers.end()) return;
    Peer& to = found->second;
    // A limit of 0 means none. Both sums hold what waits here and what ENet hasn't freed yet.
    const bool isTooMuch =
        (m_limits.waiting != 0 && to.sent + message.size() > m_limits.waiting) ||
        (m_limits.waitingOfAddress != 0 && to.address->sent + message.size() > m_limits.waitingOfAddress);
    if (isTooMuch) return Cut(peer);
    // Counted before posting, because a packet that ENet refuses is taken off again within Post.
    to.sent += message.size();
    to.address->sent += message.size();
    // A reliable message goes out directly only when none waits, or it would overtake earlier
    // ones. Unreliable ones have no order to keep and never wait.
    if (delivery == Delivery::Unreliable || (to.waiting.empty() && to.underWay < kMostUnderWay))
        return Post(to, message, delivery);
    // Entered when its queue begins, not with each message.
    if (to.waiting.empty()) m_slow.push_back(peer);
    to.waiting.emplace_back(message);
}

void MessageLink::Post(Peer& to, std::string_view message, Delivery delivery) {
    const bool isReliable = delivery == Delivery::Reliable;
    ENetPacket* packet =
        enet_packet_create(message.data(), message.size(), isReliable ? ENET_PACKET_FLAG_RELIABLE : 0u);
    // The packet points to the Peer, which must therefore keep its place in memory until the
    // packet is freed.
    packet->userData = &to;
    packet->freeCallback = &Forget;
    to.underWay += message.size();
    // ENet doesn't own a packet that it refused. Destroying it calls Forget, which sets the sums
    // right.
    if (enet_peer_send(to.line, isReliable ? 0 : 1, packet) != 0) enet_packet_destroy(packet);
}

void MessageLink::PostWaiting(Peer& to, size_t mostUnderWay) {
    // The bound is tested before each message, so the last may pass it: with 100 KiB under way,
    // one of 50 KiB still goes, and the next waits.
    for (; !to.waiting.empty() && to.underWay < mostUnderWay; to.waiting.pop_front())
        Post(to, to.waiting.front(), Delivery::Reliable);
}

void MessageLink::PostWaiting() {
    const enet_uint32 now = enet_time_get();
    // At most once in a millisecond, as Next may be called for many events in a row.
    if (std::exchange(m_lastPost, now) == now) return;
    std::erase_if(m_slow, [this](uint32_t number) {
        const auto found = m_peers.find(number);
        if (found == m_peers.end()) return true;
        PostWaiting(found->second, kMostUnderWay);
        return found->second.waiting.empty();
    });
}

// ENet calls this whenever it frees a packet, whether it arrived or was dropped. It must take off
// just what Send and Post have added.
void MessageLink::Forget(ENetPacket* packet) {
    auto* to = static_cast<Peer*>(packet->userData);
    to->underWay -= packet->dataLength;
    to->sent -= packet->dataLength;
    to->address->sent -= packet->dataLength;
}

// Each loss doubles the wait for the next attempt, which would keep players apart for long after the line is good
// again.
static void LimitWaits(ENetPeer& line) {
    constexpr enet_uint32 kLongestWait = 400;  // milliseconds
    // With a round trip of 50 ms no attempt waits longer than 450. The cast below holds because
    // the list node is the command's first member.
    for (ENetListNode* node = enet_list_begin(&line.sentReliableCommands);
         node != enet_list_end(&line.sentReliableCommands); node = enet_list_next(node)) {
        auto* command = reinterpret_cast<ENetOutgoingCommand*>(node);
        command->roundTripTimeout = std::min(command->roundTripTimeout, kLongestWait + line.roundTripTime);
    }
}

static bool IsCrowded(const ENetPeer& line) {
    return std::any_of(line.channels, line.channels + line.channelCount, [](ENetChannel& channel) {
        if (enet_list_empty(&channel.incomingReliableCommands)) return false;
        const void* last = enet_list_back(&channel.incomingReliableCommands);
        // Numbers have 16 bits and begin again: with 65530 read and 4 as the last, the difference
        // is -65526, which the cast makes 10. It is tested first, as enet_list_size has to walk
        // through the list.
        const int ahead = static_cast<const ENetIncomingCommand*>(last)->reliableSequenceNumber;
        // Parts of one long message count, too, but don't wait one by one.
        return static_cast<uint16_t>(ahead - channel.incomingReliableSequenceNumber) > kMostAhead &&
               enet_list_size(&channel.incomingReliableCommands) > kMostAhead;
    });
}

// ENet calls this for each datagram before it reads it; 1 drops the datagram, 0 lets it pass. It
// gets no link, which is why Next sets s_reader. Crowded peers are only noted, since cutting one
// would change ENet's lines while it is reading.
int MessageLink::IsTooMuch(ENetHost* host, ENetEvent*) {
    // Goes by the address without the port, so all connections from one address share an
    // allowance.
    if (!s_reader->m_packets.Take(host->receivedAddress.host)) return 1;
    enet_uint16 place = 0;
    if (host->receivedDataLength < sizeof place) return 1;
    std::memcpy(&place, host->receivedData, sizeof place);
    // A datagram begins with the number of its line, in network order, with flags in the bits
    // above. Requests for a connection carry the highest number, which no line has, and so pass
    // the next test.
    place = ENET_NET_TO_HOST_16(place) & ENET_PROTOCOL_MAXIMUM_PEER_ID;
    if (place >= host->peerCount || !IsCrowded(host->peers[place])) return 0;
    s_reader->m_crowded.push_back(NumberOf(&host->peers[place]));
    return 1;
}

bool MessageLink::IsBusy() {
    constexpr enet_uint32 kMany = 100;
    // Counts since the last question and begins anew, so the answer depends on how often it is
    // asked.
    return m_host && std::exchange(m_host->totalReceivedPackets, 0) > kMany;
}

void MessageLink::LookAfterPeers() {
    constexpr enet_uint32 kBetween = 100;
    const enet_uint32 now = enet_time_get();
    // The difference is unsigned and stays right when the clock begins again at 0.
    if (now - m_lastLook < kBetween) return;
    m_lastLook = now;
    for (const auto& [number, peer] : m_peers) LimitWaits(*peer.line);
    // Otherwise each address that ever sent something would keep an entry.
    m_packets.ForgetTheQuiet();
    if (m_limits.waitingOfAddress != 0) CutHoarders();
}

// Who begins long messages through many connections and ends none of them.
void MessageLink::CutHoarders() {
    for (auto& [number, address] : m_addresses) address.received = 0;
    for (const auto& [number, peer] : m_peers) peer.address->received += peer.line->totalWaitingData;
    std::vector<uint32_t> hoarders;
    for (const auto& [number, peer] : m_peers) {
        // With a limit of 8 MB and four connections the share is 2 MB. If they hold 5, 2, 1 and 1,
        // the sum of 9 is too much, and the first two go. One of them has at least the average, so
        // somebody is always found.
        const size_t share = m_limits.waitingOfAddress / static_cast<size_t>(peer.address->peers);
        if (peer.address->received > m_limits.waitingOfAddress && peer.line->totalWaitingData >= share)
            hoarders.push_back(number);
    }
    // Only now, as Cut takes peers out of the map that the loop goes through.
    for (const uint32_t hoarder : hoarders) Cut(hoarder);
}

std::optional<LinkEvent> MessageLink::Next() {
    if (!m_host) return {};
    CallFound();
    PostWaiting();
    LookAfterPeers();
    // Before m_cut is looked at, so that they can be reported in this same call.
    for (const uint32_t crowded : std::exchange(m_crowded, {})) Cut(crowded);
    // ENet gives no event for lines that this side ended at once, so they are reported from here,
    // one in each call, before the network is read.
    if (!m_cut.empty()) {
        const uint32_t number = m_cut.front();
        m_cut.pop_front();
        return LinkEvent{LinkEvent::Kind::Disconnected, number, {}};
    }
    ENetEvent event;
    s_reader = this;
    // Doesn't wait. An error counts like no event.
    if (enet_host_service(m_host, &event, 0) <= 0) return {};
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
        // Where this side connected, the peer has its number already.
        if (!event.peer->data) Add(event.peer, ++m_lastPeer);
        // A few losses don't mean that less may be sent.
        enet_peer_throttle_configure(event.peer, ENET_PEER_PACKET_THROTTLE_INTERVAL,
                                     ENET_PEER_PACKET_THROTTLE_ACCELERATION, 0);
    }
    // After Add, which gives newcomers their number, and before the data is cleared below.
    const uint32_t number = NumberOf(event.peer);
    switch (event.type) {
        case ENET_EVENT_TYPE_CONNECT: return LinkEvent{LinkEvent::Kind::Connected, number, {}};
        case ENET_EVENT_TYPE_RECEIVE: {
            std::string message(reinterpret_cast<const char*>(event.packet->data), event.packet->dataLength);
            enet_packet_destroy(event.packet);
            return LinkEvent{LinkEvent::Kind::Message, number, std::move(message)};
        }
        default:
            // ENet uses the line again, and the next connection would be taken for this peer if
            // its number stayed.
            event.peer->data = nullptr;
            Remove(number);
            return LinkEvent{LinkEvent::Kind::Disconnected, number, {}};
    }
}

// --- Peers ---

// Who has been silent for long needs at least as long to answer; a good line answers twice a second.
uint32_t MessageLink::RoundTripTime(uint32_t peer) const {
    constexpr uint32_t kLong = 2000;
    const Peer* found = Find(peer);
    if (!found) return 0;
    const ENetPeer& line = *found->line;
    const uint32_t silence = line.lastReceiveTime != 0 ? enet_time_get() - line.lastReceiveTime : 0;
    // After 5000 ms without a word a line with a round trip of 80 counts as 5000, after 500 still
    // as 80.
    return silence < kLong ? line.roundTripTime : std::max(silence, line.roundTripTime);
}

// In network order, as ENet keeps it; 0 for unknown peers.
uint32_t MessageLink::AddressOf(uint32_t peer) const {
    const Peer* found = Find(peer);
    return found ? found->line->address.host : 0;
}

static void SetTimeoutOf(ENetPeer* line, float seconds) {
    auto milliseconds = static_cast<enet_uint32>(seconds * 1000);
    // With the shortest and longest time the same, time alone decides, not the number of failed
    // attempts. For 0 ENet takes its own default.
    enet_peer_timeout(line, 0, milliseconds, milliseconds);
}

void MessageLink::SetTimeout(float seconds) {
    // Kept for peers that come later, too; Add sets it for them.
    m_timeout = seconds;
    for (const auto& [number, peer] : m_peers) SetTimeoutOf(peer.line, seconds);
}

const MessageLink::Peer* MessageLink::Find(uint32_t peer) const {
    const auto found = m_peers.find(peer);
    return found == m_peers.end() ? nullptr : &found->second;
}

void MessageLink::Add(ENetPeer* line, uint32_t number) {
    line->data = reinterpret_cast<void*>(static_cast<uintptr_t>(number));
    // Begun by the first peer of an address and shared by the others, who point to it.
    Address& address = m_addresses[line->address.host];
    ++address.peers;
    m_peers[number] = {line, &address};
    SetTimeoutOf(line, m_timeout);
}

void MessageLink::Remove(uint32_t peer) {
    const auto found = m_peers.find(peer);
    if (found == m_peers.end()) return;
    Address* address = found->second.address;
    address->sent -= found->second.sent;  // what waited; the rest has been forgotten
    m_peers.erase(found);
    // The last peer of an address takes the entry along. It is found by its place in memory, as
    // the peer that knew the address is gone.
    if (--address->peers > 0) return;
    std::erase_if(m_addresses, [address](const auto& entry) { return &entry.second == address; });
}
