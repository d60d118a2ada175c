/*
 * Lets a mark on a wall burst once: either the trigger or the clock in EachFrame leads to
 * DoEffect, which explodes and destroys the object.
 */
#include "actors/StrafeBleedPersistentDebris.h"

#include "actors/GunTrigger.h"
#include "actors/StrafeBleedBuff.h"
#include "combat/shots/ExplosionData.h"
#include "core/OrvikTime.h"

CLASS(StrafeBleedPersistentDebris, OrvikBehaviour, explosionData, CascadeTime);

void StrafeBleedPersistentDebris::InitializeSelf(StrafeBleedBuff* source) {
    if (!source) return;
    m_initialized = true;
    explosionData = source->explosionData;
    m_trigger = New<GunTrigger>();
    m_trigger->WaitForRelease(source, this, [this] { DoEffect(); });
}

void StrafeBleedPersistentDebris::EachFrame() {
    if (!m_initialized) return;
    m_elapsed += OrvikTime::DeltaTime();
    if (m_elapsed > CascadeTime) DoEffect();
}

void StrafeBleedPersistentDebris::DoEffect() {
    // Clock and trigger are stopped before the burst, so that neither can ask for a second one.
    m_initialized = false;
    m_trigger->Disconnect();
    StickingBuff::Explode(explosionData, StickingBuff::PlaceOf(gameObject()));
    gameObject()->Destroy();
}

void StrafeBleedPersistentDebris::WhenDestroyed() {
    // Null when InitializeSelf never ran or got no source.
    if (m_trigger) m_trigger->Disconnect();
    OrvikBehaviour::WhenDestroyed();
}
