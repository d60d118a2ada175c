#pragma once
#include "engine/Core.h"
#include "engine/net/MessageLink.h"

// Carries the messages of a session between its peers, which have numbers of the transport's own.
class NetworkTransport : public Component {
public:
    // Begin to host or to join. False when that is impossible from the start; the rest comes as events: the server gets
    // a Connected one for each peer, a client one for the server.
    virtual bool StartServer() = 0;
    virtual bool StartClient() = 0;
    virtual void Stop() = 0;

    virtual void Send(uint32_t peer, std::string_view message, Delivery delivery) = 0;
    // Ends the connection once everything sent so far has arrived.
    virtual void Disconnect(uint32_t peer) = 0;
    virtual std::optional<LinkEvent> NextEvent() = 0;
};
