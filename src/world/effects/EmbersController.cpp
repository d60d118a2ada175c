/*
 * Adds swirl to the velocities of a particle system in each frame. The grid comes first and draws
 * a velocity toward its own swirl; the additional vortices then add theirs on top. In the other
 * order the grid would damp what they had added.
 */
#include "world/effects/EmbersController.h"

#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "guikit/qvVectorExtensions.h"

CLASS(EmbersController, Component, AdditionalVortices, VortexScale, VortexSpeed);

void EmbersController::WhenCreated() { m_system = GetComponent<ParticleSystem>(); }

void EmbersController::EachFrame() {
    for (Particle& particle : m_system->Particles()) {
        SwirlInGrid(particle);
        SwirlAroundAdditional(particle);
    }
}

// Neighbouring vortices differ in size, speed and sense.
void EmbersController::SwirlInGrid(Particle& particle) const {
    constexpr float kGridStep = 2;
    const Vector2 place = particle.position;
    const Vector2 offset = place - Quantize(place, kGridStep);
    const float sine = Mathf::Sin(place.x + place.y), cosine = Mathf::Cos(place.x + place.y);
    const float scale = VortexScale * (0.75f + (cosine + 1) / 2);
    const float speed = VortexSpeed * (0.75f + (sine + 1) / 2) * (sine > 0 ? -1.0f : 1.0f);
    // At a vortex's centre it is 1 and the swirl replaces the velocity; where the squared distance
    // equals the scale it is 1/2.
    const float pull = 1 / (offset.SqrMagnitude() / scale + 1);
    particle.velocity.x += pull * (-offset.y * speed - particle.velocity.x);
    particle.velocity.y += pull * (offset.x * speed - particle.velocity.y);
}

void EmbersController::SwirlAroundAdditional(Particle& particle) const {
    for (const Vector4& vortex : AdditionalVortices) {
        // The offset turned by a quarter, so its length is still the distance: with a scale of 4,
        // a particle 1 away gets 3/4 of the speed.
        const Vector2 tangent(particle.position.y - vortex.y, vortex.x - particle.position.x);
        const float strength = vortex.w * Mathf::Clamp01(1 - tangent.Magnitude() / vortex.z);
        particle.velocity += Vector3(tangent.Normalized() * strength);
    }
}
