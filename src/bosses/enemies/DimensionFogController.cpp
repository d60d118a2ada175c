/*
 * Moves a circle of fog through growing, contracting and rest, and emits particles from its rim by
 * hand. A positive targetRadius is the request that starts a cycle, and it is zeroed at the peak
 * so that one request gives one cycle. In each frame UpdateRadius runs first, because the rates
 * and speeds of both particle systems follow from the new radius.
 */
#include "bosses/enemies/DimensionFogController.h"

#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

CLASS(DimensionFogController, OrvikBehaviour, radius, minRadius, growSpeed, contractSpeed, targetRadius, particleSystem,
      emissionRatePerArea, speedPerRadius, bitsParticleSystem, bitsEmissionRatePerRadius);

float DimensionFogController::ApparentRadius() const {
    constexpr float kThinRim = 6;  // while it grows
    // While growing, a radius of 10 appears as 4, and anything up to 6 as 0.
    return m_state == State::Growing ? std::max(0.0f, radius - kThinRim) : radius;
}

void DimensionFogController::WhenStarted() {
    if (particleSystem) OrvikUtility::EnableEmission(particleSystem, false);
    if (bitsParticleSystem) OrvikUtility::EnableEmission(bitsParticleSystem, false);
}

void DimensionFogController::EachFrame() {
    UpdateRadius();
    if (particleSystem) {
        particleSystem->startSpeed = radius * speedPerRadius;
        // The negative speed sends the particles from the rim towards the centre. By default a
        // radius of 10 gives about 0.2 * 3.14 * 100 = 63 particles per second at a speed of 3.3.
        EmitFromRim(*particleSystem, emissionRatePerArea * Mathf::PI * radius * radius, -radius * speedPerRadius);
    }
    if (bitsParticleSystem)
        EmitFromRim(*bitsParticleSystem, bitsEmissionRatePerRadius * radius, bitsParticleSystem->startSpeed.max);
}

void DimensionFogController::UpdateRadius() {
    float time = OrvikTime::DeltaTime();
    if (m_state == State::Stable) {
        if (targetRadius <= 0) return;
        m_state = State::Growing;
        radius = minRadius;
    } else if (m_state == State::Growing) {
        radius = Mathf::MoveTowards(radius, targetRadius, growSpeed * time);
        // MoveTowards stops on the target without passing it, so the exact comparison does come
        // true.
        if (radius != targetRadius) return;
        targetRadius = 0;
        m_state = State::Contracting;
    } else {
        // One that has never grown has nothing to close.
        radius = radius < minRadius ? minRadius : Mathf::MoveTowards(radius, minRadius, contractSpeed * time);
        if (radius != minRadius) return;
        // The fog vanishes from minRadius at once, and a target given while it contracted is
        // dropped.
        radius = targetRadius = 0;
        m_state = State::Stable;
    }
}

void DimensionFogController::EmitFromRim(ParticleSystem& system, float rate, float speed) const {
    system.emissionRate = rate;
    // One direction serves the whole call, so the particles of a frame leave from the same point
    // of the rim.
    Vector2 outward = OrvikMathCollege::DegreesToVector(static_cast<float>(Random::Range(0, 360)));
    Vector3 rim = transform()->Position() + Vector3(outward * radius);
    for (int count = Mathf::TruncateToInt(rate * OrvikTime::DeltaTime()); count > 0; --count) {
        Particle particle = system.NewParticle();
        // The rim is in world coordinates, so a system that simulates in its own space needs it
        // converted.
        particle.position = system.space == ParticleSpace::World ? rim : system.transform()->InverseTransformPoint(rim);
        particle.velocity = outward * speed;
        system.Emit(particle);
    }
}
