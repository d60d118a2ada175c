/*
 * Turns a rate of sparks per second into whole bursts in a box around the object.
 */
#include "world/effects/SimpleSparksDoer.h"

#include "actors/AIActor.h"
#include "core/OrvikTime.h"
#include "engine/math/Random.h"

CLASS(SimpleSparksDoer, Component, localMin, localMax, sparksType, baseDirection, magnitudeVariance, angleVariance,
      LifespanMin, LifespanMax, SparksPerSecond, DefineColor, Color1, Color2);

void SimpleSparksDoer::EachFrame() {
    // Nothing accumulates while smoke is off, so no backlog bursts out later.
    if (!AIActor::ShowsSmoke()) return;
    m_particlesToSpawn += static_cast<float>(SparksPerSecond) * OrvikTime::DeltaTime();
    int count = static_cast<int>(m_particlesToSpawn);
    // The fraction is kept: 60 a second over 0.025 seconds is 1.5, so one spark flies and 0.5
    // waits.
    m_particlesToSpawn -= static_cast<float>(count);
    if (count == 0) return;
    std::optional<Color> color;
    // One colour, and one lifespan below, is drawn for the whole burst.
    if (DefineColor)
        color = Color(Random::Range(Color1.r, Color2.r), Random::Range(Color1.g, Color2.g),
                      Random::Range(Color1.b, Color2.b), Random::Range(Color1.a, Color2.a));
    Vector3 place = transform()->Position();
    GlobalSparksDoer::DoRandomParticleBurst(count, place + localMin, place + localMax, baseDirection, angleVariance,
                                            magnitudeVariance, {}, Random::Range(LifespanMin, LifespanMax), color,
                                            sparksType);
}
