#pragma once
#include "engine/Core.h"
#include "engine/net/Network.h"

// A component of an object that exists on every peer of a session and belongs to one of them.
class NetworkBehaviour : public Component {
public:
    uint64_t OwnerClientId() const { return m_ownerClientId; }
    void SetOwnerClientId(uint64_t clientId) { m_ownerClientId = clientId; }
    bool IsOwner() const { return m_ownerClientId == Network::LocalClientId(); }

private:
    uint64_t m_ownerClientId = 0;
};
