#pragma once
#include "engine/session/NetworkTransport.h"

// Connects the peers directly.
class SocketTransport : public NetworkTransport {
public:
    // Where the server listens, or the server to join.
    std::string Address = "127.0.0.1";
    int Port = 7777;
    void SetConnectionData(const std::string& address, uint16_t port);

    bool StartServer() override;
    bool StartClient() override;
    void Stop() override { m_link.reset(); }
    void Send(uint32_t peer, std::string_view message, Delivery delivery) override;
    void Disconnect(uint32_t peer) override;
    std::optional<LinkEvent> NextEvent() override;

private:
    std::unique_ptr<MessageLink> m_link;
};
