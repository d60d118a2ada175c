/*
 * Gives a copy back to its pool and passes taking and returning on, first to event listeners, then
 * as a message to its object.
 */
#include "guikit/qvPooledObject.h"

#include "engine/scene/Messages.h"
#include "guikit/qvPoolManager.h"

CLASS(qvPooledObject, Component);

void qvPooledObject::Despawn() {
    if (Pool) Pool->Despawn(gameObject());
}
void qvPooledObject::OnSpawned() {
    Spawned(gameObject());
    Messages::Send(gameObject(), "OnObjectSpawned");
}
void qvPooledObject::OnDespawned() {
    Despawned(gameObject());
    Messages::Send(gameObject(), "OnObjectDespawned");
}
