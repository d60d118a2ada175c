/*
 * Passes a session's messages over a single MessageLink. StartServer opens it on Port, StartClient
 * opens one and connects it to Address and Port, and sending, disconnecting and reading events go
 * straight to it. Before a start and after Stop there is no link: sends are dropped and no events
 * come.
 */
#include "engine/session/SocketTransport.h"

CLASS(SocketTransport, NetworkTransport, Address, Port);

static constexpr int kMaxPeers = 16;

void SocketTransport::SetConnectionData(const std::string& address, uint16_t port) {
    Address = address;
    Port = port;
}

bool SocketTransport::StartServer() {
    m_link = std::make_unique<MessageLink>(Port, kMaxPeers);
    return m_link->IsOpen();
}

bool SocketTransport::StartClient() {
    m_link = std::make_unique<MessageLink>();
    return m_link->Connect(Address, Port) != 0;
}

void SocketTransport::Send(uint32_t peer, std::string_view message, Delivery delivery) {
    if (m_link) m_link->Send(peer, message, delivery);
}

void SocketTransport::Disconnect(uint32_t peer) {
    if (m_link) m_link->Disconnect(peer);
}

std::optional<LinkEvent> SocketTransport::NextEvent() { return m_link ? m_link->Next() : std::nullopt; }
