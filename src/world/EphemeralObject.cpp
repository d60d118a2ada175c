/*
 * Registers the common base of short-lived objects, with Priority as its one listed setting.
 */
#include "world/EphemeralObject.h"

CLASS(EphemeralObject, ClusteredTimeInvariantBehaviour, Priority);

void EphemeralObject::TriggerDestruction(bool forceImmediate) { NotBuiltYet(); }
void EphemeralObject::WhenStarted() { NotBuiltYet(); }
void EphemeralObject::WhenDestroyed() { NotBuiltYet(); }
void EphemeralObject::OnSpawned() { NotBuiltYet(); }
void EphemeralObject::OnDespawned() { NotBuiltYet(); }
