#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

struct _ENetHost;
struct _ENetPeer;

// Reliable messages arrive once and in order, or the connection is lost. Others arrive at once or never.
enum class Delivery : uint8_t { Reliable, Unreliable };

struct LinkEvent {
    enum class Kind { Connected, Message, Disconnected };
    Kind kind;
    uint32_t peer;  // no number is used twice
    std::string message;
};

// Connections to other programs through one UDP port.
class MessageLink {
public:
    // 0 for any free port.
    explicit MessageLink(int port = 0, int maxPeers = 1);
    ~MessageLink();
    MessageLink(const MessageLink&) = delete;

    // False when the port was taken.
    bool IsOpen() const { return m_host; }
    int Port() const;

    // Answered by a Connected or Disconnected event. 0 when the address can't be resolved.
    uint32_t Connect(const std::string& address, int port);
    // Once everything sent so far has arrived.
    void Disconnect(uint32_t peer);
    void Send(uint32_t peer, std::string_view message, Delivery delivery = Delivery::Reliable);
    // Sends what waits, receives, and gives the next event, if there is one.
    std::optional<LinkEvent> Next();

    // Milliseconds.
    uint32_t RoundTripTime(uint32_t peer) const;
    // After how many seconds without an answer a connection counts as lost.
    void SetTimeout(float seconds);

private:
    void LimitWaits();
    _ENetPeer* Find(uint32_t peer) const;
    uint32_t Add(_ENetPeer* peer);

    _ENetHost* m_host = nullptr;
    std::unordered_map<uint32_t, _ENetPeer*> m_peers;
    uint32_t m_lastLimit = 0;  // when the waits were limited
    uint32_t m_lastPeer = 0;
    float m_timeout = 30;
};
