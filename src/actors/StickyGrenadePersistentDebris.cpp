/*
 * Waits on a GunTrigger like the grenade on a target, then explodes at its own place and destroys
 * its whole object.
 */
#include "actors/StickyGrenadeBuff.h"

#include "actors/GunTrigger.h"
#include "combat/shots/ExplosionData.h"

CLASS(StickyGrenadePersistentDebris, OrvikBehaviour, explosionData);

void StickyGrenadePersistentDebris::InitializeSelf(StickyGrenadeBuff* source) {
    if (!source) return;
    // Shared with the shot's buff, so this blast also uses up the force.
    explosionData = source->explosionData;
    m_trigger = New<GunTrigger>();
    m_trigger->WaitForReload(source, this, [this] { DoEffect(); });
}

void StickyGrenadePersistentDebris::DoEffect() {
    StickingBuff::Explode(explosionData, StickingBuff::PlaceOf(gameObject()));
    gameObject()->Destroy();
}

void StickyGrenadePersistentDebris::WhenDestroyed() {
    if (m_trigger) m_trigger->Disconnect();
    OrvikBehaviour::WhenDestroyed();
}
