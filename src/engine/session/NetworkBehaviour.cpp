/*
 * Ties a component to the network object above it and passes its remote calls to the running
 * session.
 */
#include "engine/session/NetworkBehaviour.h"

#include "engine/session/NetworkManager.h"

CLASS(NetworkBehaviour, Component);

NetworkObject* NetworkBehaviour::NetworkObject() const {
    // Kept once found; until then each call searches again.
    if (!m_object) m_object = gameObject()->GetComponentInParent<class NetworkObject>();
    return m_object.Get();
}

uint64_t NetworkBehaviour::NetworkObjectId() const { return NetworkObject() ? m_object->NetworkObjectId : 0; }
uint64_t NetworkBehaviour::OwnerClientId() const { return NetworkObject() ? m_object->OwnerClientId : 0; }

void NetworkBehaviour::Send(const RemoteCall& call, std::string_view arguments, const ClientTargets& targets) {
    NetworkManager* manager = NetworkManager::Singleton();
    // Id 0 means not spawned: the call is dropped without a word.
    if (manager && manager->IsListening() && NetworkObjectId() != 0) manager->SendCall(this, call, arguments, targets);
}
