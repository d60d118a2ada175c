#pragma once
#include "engine/Core.h"

// Makes the copies of a template exist on all peers of a session. The template is one of the NetworkManager's.
class NetworkObject : public Component {
public:
    // 0 outside a session.
    uint64_t NetworkObjectId = 0;
    uint64_t OwnerClientId = 0;
    // Stays, as the server's, when its owner leaves.
    bool DontDestroyWithOwner = false;
    // The template's place among those of the NetworkManager, from 1.
    int PrefabNumber = 0;

    bool IsSpawned() const { return NetworkObjectId != 0; }
    // The server's: makes copies on all clients, those that join later included, or removes them.
    void Spawn(uint64_t ownerClientId, bool isDestroyedWithScene = true);
    void Despawn();

    void WhenDestroyed() override;
};
