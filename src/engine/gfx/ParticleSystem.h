#pragma once
#include <span>

#include "engine/math/AnimationCurve.h"
#include "engine/math/Gradient.h"
#include "engine/math/Random.h"
#include "engine/scene/GameObject.h"

struct Particle {
    Vector3 position;  // relative to the system or to the world, as its space says
    Vector3 velocity;  // units a second
    float rotation = 0;
    float angularVelocity = 0;  // degrees a second
    float startSize = 1;
    float startLifetime = 1;
    float remainingLifetime = 1;  // set to 0 it ends the particle in the next step
    Color32 startColor = Color::White();
    uint32_t randomSeed = 0;  // for what is to differ from particle to particle

    // 0 at the start, 1 at the end.
    float Age() const { return startLifetime > 0 ? 1 - remainingLifetime / startLifetime : 1; }
};

// A value drawn anew for each particle. In content one number, or [least, most].
struct ParticleRange {
    float min = 0, max = 0;

    ParticleRange() = default;
    ParticleRange(float value) : min(value), max(value) {}
    ParticleRange(float min, float max) : min(min), max(max) {}
};

struct ParticleBurst {
    float time = 0;
    ParticleRange count = 30;
};

ENUM(ParticleSpace, Local = 0, World = 1);
// Where particles begin and where to they fly. The shapes lie about the object's forward axis:
//     Point   forward, at most `shapeAngle` away from it        Circle  outward in the plane across it
//     Box     forward from anywhere in the box                  Sphere  outward in all directions
ENUM(ParticleShape, Point = 0, Circle = 1, Sphere = 2, Box = 3);

// Many small pictures that fly about; a ParticleSystemRenderer on the same object draws them. Steering code changes
// them in place:
//     for (Particle& particle : system->Particles()) particle.velocity += wind;
class ParticleSystem : public Component {
public:
    float duration = 5;
    bool loops = true;
    bool playsOnAwake = true;
    bool prewarms = false;  // begins as if it had run for its duration already
    int maxParticles = 1000;
    ParticleSpace space = ParticleSpace::Local;

    ParticleRange startLifetime = 5;
    ParticleRange startSpeed = 5;
    ParticleRange startSize = 1;
    ParticleRange startRotation;
    ParticleRange angularVelocity;
    Color startColor = Color::White();

    bool emits = true;        // on its own; Emit always works
    float emissionRate = 10;  // particles a second
    std::vector<ParticleBurst> bursts;

    ParticleShape shape = ParticleShape::Point;
    Vector3 shapeScale = Vector3::One();  // the sizes of the box, or the half ones of circle and sphere
    float shapeAngle = 25;

    Vector3 acceleration;  // as the world has it
    float damping = 0;     // the part of its speed that a particle loses in a second
    Gradient colorOverLifetime;
    AnimationCurve sizeOverLifetime;  // times the start size; without keys 1

    // With the systems below it unless asked otherwise.
    void Play(bool withChildren = true);
    // Emits no more; the particles that fly go on.
    void Stop(bool withChildren = true);
    void Clear(bool withChildren = true);
    void Pause(bool withChildren = true);
    // Advances by hand, in frozen time too, and pauses: Play lets it go on by itself.
    void Simulate(float seconds, bool withChildren = true, bool restarts = false);

    // Until the last particle is gone after its end.
    bool IsAlive() const { return IsEmitting() || !m_particles.empty(); }
    bool IsEmitting() const { return m_isPlaying && emits; }

    // One as it is given, for the whole of its start lifetime; nothing when the system is full.
    void Emit(const Particle& particle);
    void Emit(int count);
    // One that has the system's start values but neither place nor speed yet.
    Particle NewParticle();

    std::span<Particle> Particles();
    int ParticleCount() const { return static_cast<int>(m_particles.size()); }

    ParticleSystem();
    void WhenEnabled() override;
    void WhenDisabled() override { Clear(false); }
    void EachFrameLate() override;

private:
    friend class ParticleSystemRenderer;

    template <class Action>
    void ForAll(bool withChildren, Action action);
    void Begin();
    void Advance(float seconds);
    void Step(float seconds);
    void MoveParticles(float seconds);
    void EmitOverTime(float seconds);
    void EmitBursts(float from, float to);
    void PlaceInShape(Particle& particle, float speed);
    float Draw(ParticleRange range);

    std::vector<Particle> m_particles;
    RandomGenerator m_random;
    float m_time = 0;
    float m_emissionDebt = 0;
    bool m_isPlaying = false;
    bool m_isPaused = false;
    int m_changeCount = 0;
};
