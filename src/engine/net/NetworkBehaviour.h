#pragma once
#include "engine/Core.h"
#include "engine/net/Network.h"
#include "engine/net/NetworkObject.h"
#include "engine/net/RemoteCall.h"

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
    void Run(const RemoteCall& call, MessageReader& arguments);
    // Without targets, to all clients.
    void Send(const RemoteCall& call, std::string_view arguments, const ClientTargets& targets = {});

protected:
    // The first line of a remote call: true when it has come through the network and is to be carried out here. Else it
    // is sent, if this peer may do so.
    template <auto Method, class... Args>
    bool Arrives(const Args&... arguments) {
        const RemoteCall& call = RemoteCallOf<Method>;
        if (m_running == call.side) return true;
        MessageWriter message;
        ClientTargets targets;
        (RemoteCalls::WriteArgument(message, targets, arguments), ...);
        Send(call, message.Bytes(), targets);
        return false;
    }

private:
    mutable Ref<class NetworkObject> m_object;
    CallSide m_running = CallSide::None;
};
