/*
 * Turns a gun's firing and reloading into bursts of particles, each with a random count from its
 * own range. WhenCreated has to run first, as it finds the gun that the subscriptions need and
 * notes where the system sits before any mirroring. The handlers are attached only between
 * WhenEnabled and WhenDisabled.
 */
#include "combat/modifiers/GunParticleSystemController.h"

#include "combat/guns/Gun.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Random.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

CLASS(GunParticleSystemController, Component, TargetSystem, DoesParticlesOnFire, MinParticlesOnFire, MaxParticlesOnFire,
      DoesParticlesOnReload, MinParticlesOnReload, MaxParticlesOnReload);

void GunParticleSystemController::WhenCreated() {
    m_gun = GetComponent<Gun>();
    m_localPositionOffset = TargetSystem->transform()->LocalPosition();
}

void GunParticleSystemController::WhenEnabled() {
    if (DoesParticlesOnFire) m_gun->OnPostFired.Add<&GunParticleSystemController::HandlePostFired>(this);
    if (DoesParticlesOnReload) m_gun->OnReloadPressed.Add<&GunParticleSystemController::HandleReload>(this);
}

void GunParticleSystemController::WhenDisabled() {
    m_gun->OnPostFired.Remove<&GunParticleSystemController::HandlePostFired>(this);
    m_gun->OnReloadPressed.Remove<&GunParticleSystemController::HandleReload>(this);
}

void GunParticleSystemController::EachFrameLate() {
    // Starts from the stored offset every frame, so the mirroring doesn't build on itself: a y of
    // 2 becomes -2 and not 2 again a frame later.
    Vector3 place = m_localPositionOffset;
    if (m_gun->GetSprite() && m_gun->GetSprite()->FlipY()) place.y = -place.y;
    TargetSystem->transform()->SetLocalPosition(place);
}

void GunParticleSystemController::HandlePostFired(PlayerController*, Gun*) {
    Emit(MinParticlesOnFire, MaxParticlesOnFire);
}

void GunParticleSystemController::HandleReload(PlayerController*, Gun*, bool) {
    Emit(MinParticlesOnReload, MaxParticlesOnReload);
}

void GunParticleSystemController::Emit(int min, int max) const {
    using enum GameOptions::GenericHighMedLowOption;
    auto quality = GameManager::Options()->m_shaderQuality;
    // Any other setting gives no particles at all. Equal bounds give a fixed number: 10 and 10
    // always make 10.
    if (quality == HIGH || quality == MEDIUM) TargetSystem->Emit(Random::Range(min, max + 1));
}
