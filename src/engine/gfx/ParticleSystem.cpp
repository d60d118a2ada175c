/*
 * Simulates the particles of one system. EachFrameLate and Simulate hand their time to Advance,
 * which cuts it into short steps; a step first ages and moves the particles that exist, then emits
 * new ones, which are moved by their own age within the step. Play, Stop, Pause and Clear only set
 * flags or empty the list, through ForAll also for the systems below. Whatever alters the
 * particles raises m_changeCount, and all chance comes from the system's own m_random.
 */
#include "engine/gfx/ParticleSystem.h"

#include <charconv>

#include "engine/math/Mathf.h"
#include "engine/scene/Transform.h"

RECORD(ParticleRange, min, max);
RECORD(ParticleBurst, time, count);
CLASS(ParticleSystem, Component, duration, loops, playsOnAwake, prewarms, maxParticles, space, startLifetime,
      startSpeed, startSize, startRotation, angularVelocity, startColor, emits, emissionRate, bursts, shape, shapeScale,
      shapeAngle, acceleration, damping, colorOverLifetime, sizeOverLifetime);
// Behind everything that moves objects.
LATE_FRAME_ORDER(ParticleSystem, LateFrameOrder::Camera);

namespace {
// Longer times are taken in several steps.
constexpr float kMaxStep = 0.05f;

int s_madeCount = 0;

// Takes text that is a number to its last character: "5" becomes the range 5 to 5, while "5s" is
// refused and leaves the range as it was.
bool ReadRange(void* range, std::string_view text) {
    float number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    *static_cast<ParticleRange*>(range) = number;
    return true;
}
const bool s_isRangeReadable = (RecordInfoOf<ParticleRange>.fromText = ReadRange);
}  // namespace

// A stream of its own: what is merely seen takes nothing from the game's chance.
ParticleSystem::ParticleSystem() : m_random(++s_madeCount) {}

template <class Action>
void ParticleSystem::ForAll(bool withChildren, Action action) {
    action(*this);
    if (!withChildren) return;
    auto visit = [&](auto& visitBelow, Transform* parent) -> void {
        for (Transform* child : parent->Children()) {
            // Children without a system are searched too, so one further down is still reached.
            if (auto* system = child->GetComponent<ParticleSystem>()) action(*system);
            visitBelow(visitBelow, child);
        }
    };
    visit(visit, transform());
}

void ParticleSystem::WhenEnabled() {
    // Play calls Begin only for systems that aren't playing, so this makes it start anew.
    m_isPlaying = false;
    if (playsOnAwake) Play(false);
}

void ParticleSystem::Play(bool withChildren) {
    ForAll(withChildren, [](ParticleSystem& system) {
        system.m_isPaused = false;
        // A paused system goes on where it was, and one that is playing isn't restarted.
        if (!system.m_isPlaying) system.Begin();
    });
}

void ParticleSystem::Begin() {
    // Has to come before Advance, which takes no step while the system has no particles and isn't
    // emitting.
    m_isPlaying = true;
    m_time = m_emissionDebt = 0;
    if (prewarms) Advance(duration);
}

void ParticleSystem::Stop(bool withChildren) {
    ForAll(withChildren, [](ParticleSystem& system) { system.m_isPlaying = false; });
}

void ParticleSystem::Clear(bool withChildren) {
    ForAll(withChildren, [](ParticleSystem& system) {
        system.m_particles.clear();
        ++system.m_changeCount;
    });
}

void ParticleSystem::Pause(bool withChildren) {
    ForAll(withChildren, [](ParticleSystem& system) { system.m_isPaused = true; });
}

// Works on paused systems too, since only EachFrameLate asks for the pause. Without `restarts` a
// system that isn't playing emits nothing; its remaining particles just move on.
void ParticleSystem::Simulate(float seconds, bool withChildren, bool restarts) {
    ForAll(withChildren, [&](ParticleSystem& system) {
        if (restarts) {
            system.Clear(false);
            system.Begin();
        }
        system.Advance(seconds);
        system.m_isPaused = true;
    });
}

void ParticleSystem::EachFrameLate() {
    if (!m_isPaused) Advance(Time::DeltaTime());
}

void ParticleSystem::Advance(float seconds) {
    // 0.12 seconds become 3 steps of 0.04; for 0 seconds there is no step and so no division by 0.
    int steps = static_cast<int>(std::ceil(seconds / kMaxStep));
    for (int i = 0; i < steps && IsAlive(); ++i) Step(seconds / static_cast<float>(steps));
}

void ParticleSystem::Step(float seconds) {
    MoveParticles(seconds);
    if (m_isPlaying) EmitOverTime(seconds);
    ++m_changeCount;
}

void ParticleSystem::MoveParticles(float seconds) {
    Vector3 pull = acceleration * seconds;
    // Velocities are stored in the system's space, so the world's acceleration is turned into it.
    if (space == ParticleSpace::Local) pull = transform()->InverseTransformDirection(pull);
    // Damping 2 keeps 0.9 of the speed in a step of 0.05. Without the lower limit strong damping
    // would turn particles round.
    float keptSpeed = std::max(0.0f, 1 - damping * seconds);
    size_t kept = 0;
    for (Particle& particle : m_particles) {
        particle.remainingLifetime -= seconds;
        if (particle.remainingLifetime <= 0) continue;
        particle.velocity = (particle.velocity + pull) * keptSpeed;
        particle.position += particle.velocity * seconds;
        particle.rotation += particle.angularVelocity * seconds;
        // Closes the gaps in place and keeps the order: if the second of three has ended, the
        // third moves to its place and the list shrinks to two.
        if (Particle& place = m_particles[kept++]; &place != &particle) place = particle;
    }
    m_particles.resize(kept);
}

void ParticleSystem::EmitOverTime(float seconds) {
    float end = m_time + seconds;
    if (end >= duration && !loops) {
        m_isPlaying = false;
        // Only the time that is left counts for emission: from 4.98 to a duration of 5 it is 0.02.
        seconds = duration - m_time;
    }
    if (emits) {
        // The fraction is carried over: at 10 a second a step of 0.05 adds 0.5, so every second
        // step emits one.
        m_emissionDebt += emissionRate * seconds;
        auto count = static_cast<int>(m_emissionDebt);
        m_emissionDebt -= static_cast<float>(count);
        size_t first = m_particles.size();
        Emit(count);
        // They began at different times within the step.
        for (size_t i = first; i < m_particles.size(); ++i) {
            // Four particles in a step of 0.04 get the ages 0, 0.01, 0.02 and 0.03, so they don't
            // leave in clumps. The loop goes by the list's size because Emit stops when the system
            // is full.
            float age = seconds * static_cast<float>(i - first) / static_cast<float>(count);
            m_particles[i].position += m_particles[i].velocity * age;
            m_particles[i].remainingLifetime -= age;
        }
        EmitBursts(m_time, end);
    }
    m_time = end;
    // A duration of 0 must not reach fmod.
    if (end < duration || !loops || duration <= 0) return;
    // With a duration of 5 an end of 5.02 wraps to 0.02, and bursts from 0 up to there go off in
    // this step already.
    m_time = std::fmod(end, duration);
    if (emits) EmitBursts(0, m_time);
}

// `from` belongs to the span and `to` doesn't, so a burst on the border of two steps goes off
// once, in the later one.
void ParticleSystem::EmitBursts(float from, float to) {
    for (const ParticleBurst& burst : bursts)
        if (burst.time >= from && burst.time < to) Emit(static_cast<int>(std::lround(Draw(burst.count))));
}

void ParticleSystem::Emit(int count) {
    for (int i = 0; i < count && ParticleCount() < maxParticles; ++i) {
        Particle particle = NewParticle();
        PlaceInShape(particle, Draw(startSpeed));
        Emit(particle);
    }
}

void ParticleSystem::Emit(const Particle& particle) {
    if (ParticleCount() >= maxParticles) return;
    // Room for all is made at once, so that the list needn't grow while particles come and go.
    if (m_particles.capacity() < static_cast<size_t>(maxParticles)) m_particles.reserve(maxParticles);
    m_particles.push_back(particle);
    m_particles.back().remainingLifetime = particle.startLifetime;
    ++m_changeCount;
}

Particle ParticleSystem::NewParticle() {
    Particle particle;
    particle.startLifetime = Draw(startLifetime);
    particle.startSize = Draw(startSize);
    particle.rotation = Draw(startRotation);
    particle.angularVelocity = Draw(angularVelocity);
    particle.startColor = startColor;
    particle.randomSeed = static_cast<uint32_t>(m_random.NextBits());
    return particle;
}

void ParticleSystem::PlaceInShape(Particle& particle, float speed) {
    auto signedUnit = [&] { return Draw({-1, 1}); };
    Vector3 place, direction = Vector3::Forward();
    float turn = Draw({0, 360}) * Mathf::Deg2Rad;
    Vector3 across(Mathf::Cos(turn), Mathf::Sin(turn));
    switch (shape) {
        case ParticleShape::Point: {
            float angle = Draw({0, shapeAngle}) * Mathf::Deg2Rad;
            direction = across * Mathf::Sin(angle) + Vector3::Forward() * Mathf::Cos(angle);
            break;
        }
        case ParticleShape::Circle:
            direction = across;
            // The root spreads the places evenly over the area: half the radius holds a quarter of
            // it, and a draw of 0.25 gives 0.5.
            place = across * std::sqrt(Draw({0, 1}));
            break;
        case ParticleShape::Sphere: {
            float height = signedUnit();
            // The root keeps the direction at length 1: height 0.6 goes with 0.8 across. Heights
            // drawn evenly cover the sphere evenly.
            direction = across * std::sqrt(1 - height * height) + Vector3::Forward() * height;
            // As with the circle, but for volume: a draw of 0.125 gives half the radius.
            place = direction * Mathf::Cbrt(Draw({0, 1}));
            break;
        }
        case ParticleShape::Box: place = Vector3(signedUnit(), signedUnit(), signedUnit()) * 0.5f; break;
    }
    // Scales the place alone; the direction, and with it the speed, stays as drawn.
    particle.position = Vector3::Scale(place, shapeScale);
    particle.velocity = direction * speed;
    // World particles take the object's transform once, at birth, and don't follow it afterwards.
    if (space == ParticleSpace::Local) return;
    particle.position = transform()->TransformPoint(particle.position);
    particle.velocity = transform()->TransformDirection(particle.velocity);
}

float ParticleSystem::Draw(ParticleRange range) {
    // Takes nothing from m_random, so turning a fixed value into a real range shifts all later
    // draws.
    if (range.min == range.max) return range.min;
    return range.min + (range.max - range.min) * static_cast<float>(m_random.NextDouble());
}

std::span<Particle> ParticleSystem::Particles() {
    // Counted beforehand, as the caller may write through the span. It must not be kept: emitting,
    // clearing or the next step can change the list beneath it.
    ++m_changeCount;
    return m_particles;
}
