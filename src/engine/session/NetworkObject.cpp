/*
 * Passes an object's spawning and despawning on to the NetworkManager, if there is one.
 */
#include "engine/session/NetworkObject.h"

#include "engine/session/NetworkManager.h"

CLASS(NetworkObject, Component, DontDestroyWithOwner, PrefabNumber);

void NetworkObject::Spawn(uint64_t ownerClientId, bool isDestroyedWithScene) {
    if (!isDestroyedWithScene) gameObject()->KeepAcrossScenes();
    if (NetworkManager* manager = NetworkManager::Singleton()) manager->Spawn(this, ownerClientId);
}

void NetworkObject::Despawn() {
    if (NetworkManager* manager = NetworkManager::Singleton()) manager->Despawn(this);
}

void NetworkObject::WhenDestroyed() {
    // Destroying a spawned object on the server thus removes its copies too.
    if (IsSpawned()) Despawn();
}
