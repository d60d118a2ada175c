/*
 * Keeps the spawn manager's register in step with the object's life: it enters on start or spawn
 * and leaves on despawn or destruction. m_isRegistered lets these calls come repeatedly and in
 * pairs without counting the object twice.
 */
#include "world/debris/EphemeralObject.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "engine/math/Mathf.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"

CLASS(EphemeralObject, ClusteredTimeInvariantBehaviour, Priority);

void EphemeralObject::WhenStarted() { OnSpawned(); }

void EphemeralObject::OnSpawned() {
    if (m_isRegistered) return;
    SpawnManager::RegisterEphemeralObject(this);
    m_isRegistered = true;
}

void EphemeralObject::OnDespawned() {
    if (!m_isRegistered) return;
    SpawnManager::DeregisterEphemeralObject(this);
    m_isRegistered = false;
}

void EphemeralObject::WhenDestroyed() {
    OnDespawned();
    ClusteredTimeInvariantBehaviour::WhenDestroyed();
}

void EphemeralObject::TriggerDestruction(bool forceImmediate) {
    // Leaves the count before the fade, so that a piece already on its way out isn't chosen again.
    SpawnManager::DeregisterEphemeralObject(this);
    if (forceImmediate || !gameObject()->IsActive())
        SpawnManager::Despawn(gameObject());
    else
        StartRoutine(FadeOut());
}

Routine EphemeralObject::FadeOut() {
    Ref<spkBaseSprite> faded = sprite();
    Color startColor = faded ? faded->color() : Color::White();
    co_await NextFrame();
    co_await Over(c_destroyTime, [&](float part) {
        // Fades from the alpha it had, so 0.8 is 0.4 halfway. The rest of the colour is read anew
        // at each step and may change meanwhile.
        if (faded) faded->SetColor(WithAlpha(faded->color(), Mathf::Lerp(startColor.a, 0, part)));
    });
    SpawnManager::Despawn(gameObject());
}
