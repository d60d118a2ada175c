/*
 * Steers the particles of a system sideways in each frame, by where they are relative to
 * rootTransform. High up outside the gap they lose their sideways speed; inside it and below
 * LocalYMax they are pushed away from its middle.
 */
#include "world/effects/BulletCurtainParticleController.h"

#include "core/OrvikTime.h"
#include "engine/gfx/ParticleSystem.h"

CLASS(BulletCurtainParticleController, Component, LocalXMin, LocalXMax, LocalYMax, AccelFactor, rootTransform);

void BulletCurtainParticleController::WhenStarted() { m_system = GetComponent<ParticleSystem>(); }

void BulletCurtainParticleController::EachFrame() {
    const Vector2 root = rootTransform->Position();
    for (Particle& particle : m_system->Particles())
        Steer(particle, Vector2(m_system->transform()->TransformPoint(particle.position)) - root);
}

void BulletCurtainParticleController::Steer(Particle& particle, Vector2 place) const {
    constexpr float kTop = 1.25f;  // above it the cloth hangs still
    // From 0 to just under 0.5, fixed by the particle's seed so that the edge is ragged but
    // doesn't flicker; seed 15 gives 0.25.
    const float fringe = static_cast<float>(particle.randomSeed % 30) / 30 * 0.5f;
    if (place.y > kTop && (place.x < LocalXMin - fringe || place.x > LocalXMax + fringe)) {
        particle.velocity.x = 0;
    } else if (place.x > LocalXMin && place.x < LocalXMax && place.y < LocalYMax) {
        const float push = AccelFactor * OrvikTime::DeltaTime();
        particle.velocity.x += place.x > (LocalXMin + LocalXMax) / 2 ? push : -push;
    }
}
