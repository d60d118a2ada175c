#pragma once
#include "engine/session/NetworkTransport.h"

// The ways in which a session can reach its players, on the network manager's object.
class TransportPicker : public Component {
public:
    // Rooms are where the online service is.
    void WhenCreated() override;
    NetworkTransport* IpHostTransport() const { return m_IpHostTransport.Get(); }
    NetworkTransport* VantorRelayTransport() const { return m_VantorRelayTransport.Get(); }

    Ref<NetworkTransport> m_IpHostTransport;
    Ref<NetworkTransport> m_VantorRelayTransport;
};
