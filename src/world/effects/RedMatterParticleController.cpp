/*
 * Bends each particle's velocity towards the target, the more firmly the older it is, each time
 * that ProcessParticles is called.
 */
#include "world/effects/RedMatterParticleController.h"

#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"

CLASS(RedMatterParticleController, Component, target);

void RedMatterParticleController::WhenCreated() { m_system = GetComponent<ParticleSystem>(); }

void RedMatterParticleController::ProcessParticles() {
    if (!target) return;  // then they fly on as they are
    const Vector3 goal = target->Position();
    for (Particle& particle : m_system->Particles()) {
        const Vector3 way = goal - particle.position;
        const float speed = particle.velocity.Magnitude();
        // For a lifetime of 2 seconds haste grows from 0.25 at birth to 1 when 0.5 seconds remain,
        // and the wanted speed moves from the present one to ten times the distance.
        const float haste = 1 - (particle.remainingLifetime - 0.5f) / particle.startLifetime;
        const Vector3 wanted = way.Normalized() * Mathf::Lerp(speed, 10 * way.Magnitude(), haste);
        // Within their first second they come under its sway.
        const float age = particle.startLifetime - particle.remainingLifetime;
        particle.velocity = Vector3::Lerp(particle.velocity, wanted, Mathf::Clamp01(age));
        if (way.SqrMagnitude() <= 1) particle.remainingLifetime -= 0.1f;
    }
}
