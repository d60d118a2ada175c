#pragma once
#include "engine/Core.h"
#include "engine/net/Network.h"
#include "engine/session/NetworkObject.h"
#include "engine/session/RemoteCall.h"

// A component of an object that exists on every peer of a session and belongs to one of them.
class NetworkBehaviour : public Component {
public:
    // Null for a component outside any network object.
    class NetworkObject* NetworkObject() const;
    uint64_t NetworkObjectId() const;
    uint64_t OwnerClientId() const;
    bool IsOwner() const { return OwnerClientId() == Network::LocalClientId(); }

    // On every peer, when the object has joined the session and before it leaves.
    virtual void OnNetworkSpawn() {}
    virtual void OnNetworkDespawn() {}
    // The old one has left, and the server has it now.
    virtual void OnOwnerChanged() {}

    // Carries out what another peer, or this one, has asked for.
    void Run(const RemoteCall& call, MessageReader& arguments) { call.run(this, arguments); }
    // Without targets, to all clients.
    void Send(const RemoteCall& call, std::string_view arguments, const ClientTargets& targets = {});

private:
    mutable Ref<class NetworkObject> m_object;
};
