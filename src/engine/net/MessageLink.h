#pragma once
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/net/Budget.h"
#include "engine/net/NameLookup.h"

class AnsweringSocket;
struct _ENetEvent;
struct _ENetHost;
struct _ENetPacket;
struct _ENetPeer;

// Reliable messages arrive once and in order, or the connection is lost. Others arrive at once or never.
enum class Delivery : uint8_t { Reliable, Unreliable };

struct LinkEvent {
    enum class Kind { Connected, Message, Disconnected };
    Kind kind;
    uint32_t peer;  // no number is used twice
    std::string message;
};

// What a link keeps for others. Whoever makes it more is disconnected.
struct LinkLimits {
    size_t message = 4 << 20;  // bytes of a single one
    // Bytes that wait until a peer has taken them, or sent the rest; 0 for no limit.
    size_t waiting = 0;
    size_t waitingOfAddress = 0;
    size_t peersOfAddress = 16;
    Allowance packets;  // of an address; more aren't even looked at. Without one, there is no limit.
};

// Connections to other programs through one UDP port.
class MessageLink {
public:
    // 0 for any free port.
    explicit MessageLink(int port = 0, int maxPeers = 1, const LinkLimits& limits = {});
    ~MessageLink();
    MessageLink(const MessageLink&) = delete;

    // False when the port was taken.
    bool IsOpen() const { return m_host; }
    int Port() const;

    // By name or number; answered by a Connected or Disconnected event. 0 when there is no port to do so.
    uint32_t Connect(const std::string& address, int port);
    // Once everything sent so far has arrived.
    void Disconnect(uint32_t peer);
    // At once; a Disconnected event follows.
    void Cut(uint32_t peer);
    void Send(uint32_t peer, std::string_view message, Delivery delivery = Delivery::Reliable);
    // Sends what waits, receives, and gives the next event, if there is one.
    std::optional<LinkEvent> Next();

    // Whether much has come since the last question, so that there may be more.
    bool IsBusy();

    // Milliseconds.
    uint32_t RoundTripTime(uint32_t peer) const;
    // A number for the machine, or the house, from which it connects.
    uint32_t AddressOf(uint32_t peer) const;
    // After how many seconds without an answer a connection counts as lost.
    void SetTimeout(float seconds);

private:
    struct Address {
        int peers = 0;
        size_t sent = 0;      // and not yet taken
        size_t received = 0;  // of messages that aren't whole; counted now and then
    };
    struct Peer {
        _ENetPeer* line;
        Address* address;
        size_t sent = 0;
        size_t underWay = 0;              // of it
        std::deque<std::string> waiting;  // the rest
    };
    struct Sought {
        uint32_t peer;
        NameLookup lookup;
        int port;
    };
    static void Forget(_ENetPacket* packet);  // it has arrived, or never will
    static int IsTooMuch(_ENetHost* host, _ENetEvent* event);

    static void Post(Peer& to, std::string_view message, Delivery delivery);
    static void PostWaiting(Peer& to, size_t mostUnderWay);
    void PostWaiting();
    void LookAfterPeers();
    void CutHoarders();
    const Peer* Find(uint32_t peer) const;
    void CallFound();
    void Call(uint32_t peer, uint32_t host, int port);
    void Add(_ENetPeer* line, uint32_t number);
    void Remove(uint32_t peer);

    LinkLimits m_limits;
    _ENetHost* m_host = nullptr;
    std::unique_ptr<AnsweringSocket> m_answering;  // where anybody may ask
    std::unordered_map<uint32_t, Peer> m_peers;
    std::unordered_map<uint32_t, Address> m_addresses;
    std::vector<Sought> m_sought;     // until it is known where they are
    std::deque<uint32_t> m_cut;       // of whom nobody has heard yet
    std::vector<uint32_t> m_slow;     // for whom messages wait
    std::vector<uint32_t> m_crowded;  // of whom too many wait for a lost one
    uint32_t m_lastPost = 0;
    Budgets<uint32_t> m_packets;
    uint32_t m_lastLook = 0;
    uint32_t m_lastPeer = 0;
    float m_timeout = 30;
};
