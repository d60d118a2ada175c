/*
 * Emits particles through shared systems, one slot for each kind, which are made from templates
 * when first needed. The burst methods draw places and velocities and pass each particle to
 * DoSingleParticle, which finds or makes the system. EmitFromRegion starts a routine that calls
 * the bursts over several frames. CleanupOnSceneTransition empties the slots, after which the next
 * particle makes a new system.
 */
#include "world/effects/GlobalSparksDoer.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/effects/EmbersController.h"
#include "world/effects/RedMatterParticleController.h"

RECORD(GlobalSparksModule, sparksType, RatePerSecond);

// Indexed by SparksType, so the order must follow the enum and the count must match s_systems:
// EMBERS_SWIRLING is 4 and finds the fifth, EmberSystem.
static constexpr std::array kTemplates = {
    "Global VFX/SparkSystem",           "Global VFX/PhantomSystem", "Global VFX/ChaffSystem",
    "Global VFX/SparklesSystem",        "Global VFX/EmberSystem",   "Global VFX/GlobalFireSystem",
    "Global VFX/DarkMagicSystem",       "Global VFX/BloodSystem",   "Global VFX/GlobalGreenFireSystem",
    "Global VFX/GlobalRedMatterSystem",
};

// Makes a new system even if the slot is filled, and overwrites the slot; DoSingleParticle and
// GetEmbersController look there first. A missing template leaves null in it, so the next particle
// tries to load again.
ParticleSystem* GlobalSparksDoer::InitializeParticles(SparksType targetType) {
    auto index = static_cast<size_t>(targetType);
    GameObject* original = OrvikResources::Load(kTemplates[index]);
    return s_systems[index] = original ? GameObject::Instantiate(original)->GetComponent<ParticleSystem>() : nullptr;
}

// Once the slots are empty, GetRedMatterController gives null until red matter is emitted again,
// while GetEmbersController makes a new system.
void GlobalSparksDoer::CleanupOnSceneTransition() { s_systems.fill(nullptr); }

EmbersController* GlobalSparksDoer::GetEmbersController() {
    if (!EmberParticles) InitializeParticles(SparksType::EMBERS_SWIRLING);
    return EmberParticles ? EmberParticles->GetComponent<EmbersController>() : nullptr;
}

RedMatterParticleController* GlobalSparksDoer::GetRedMatterController() {
    const Ref<ParticleSystem>& system = s_systems[static_cast<size_t>(SparksType::RED_MATTER)];
    return system ? system->GetComponent<RedMatterParticleController>() : nullptr;
}

void GlobalSparksDoer::DoSingleParticle(Vector3 position, Vector3 direction, std::optional<float> startSize,
                                        std::optional<float> startLifetime, std::optional<Color> startColor,
                                        SparksType systemType) {
    ParticleSystem* system = s_systems[static_cast<size_t>(systemType)];
    if (!system) system = InitializeParticles(systemType);
    if (!system) return;
    Particle particle = system->NewParticle();
    particle.position = position;
    particle.velocity = direction;
    if (startSize) particle.startSize = *startSize;
    // Both are set, since the remaining time would otherwise still count down from the system's
    // own lifetime.
    if (startLifetime) particle.startLifetime = particle.remainingLifetime = *startLifetime;
    if (startColor) particle.startColor = *startColor;
    particle.randomSeed = static_cast<uint32_t>(Random::Range(1, 1000));
    system->Emit(particle);
}

// --- Bursts ---

static Vector3 DrawInBox(Vector3 min, Vector3 max) {
    // Each axis is drawn on its own, so corners that share a coordinate give a flat box, and equal
    // corners a single point.
    float x = Random::Range(min.x, max.x), y = Random::Range(min.y, max.y);
    return {x, y, Random::Range(min.z, max.z)};
}

// Along the direction, turned by up to the variance.
static Vector3 DrawVelocity(Vector3 direction, float angleVariance, float leastSpeed, float mostSpeed) {
    // The turn is around z alone, so the z part of the direction is kept. A least speed below zero
    // can send a particle backward.
    Quaternion turn = Quaternion::AroundZ(Random::Range(-angleVariance, angleVariance));
    return turn * (direction.Normalized() * Random::Range(leastSpeed, mostSpeed));
}

void GlobalSparksDoer::DoRandomParticleBurst(int num, Vector3 minPosition, Vector3 maxPosition, Vector3 direction,
                                             float angleVariance, float magnitudeVariance,
                                             std::optional<float> startSize, std::optional<float> startLifetime,
                                             std::optional<Color> startColor, SparksType systemType) {
    // The direction's length is the middle of the speed range: a length of 4 with a variance of 1
    // gives 3 to 5.
    float speed = direction.Magnitude();
    for (int i = 0; i < num; ++i) {
        Vector3 position = DrawInBox(minPosition, maxPosition);
        Vector3 velocity = DrawVelocity(direction, angleVariance, speed - magnitudeVariance, speed + magnitudeVariance);
        DoSingleParticle(position, velocity, startSize, startLifetime, startColor, systemType);
    }
}

void GlobalSparksDoer::DoLinearParticleBurst(int num, Vector3 minPosition, Vector3 maxPosition, float angleVariance,
                                             float baseMagnitude, float magnitudeVariance,
                                             std::optional<float> startSize, std::optional<float> startLifetime,
                                             std::optional<Color> startColor, SparksType systemType) {
    for (int i = 0; i < num; ++i) {
        // Evenly spaced, the last one at maxPosition and none at the start of the line: four
        // particles stand at 1/4, 1/2, 3/4 and 1 of the way.
        Vector3 position = Vector3::Lerp(minPosition, maxPosition, static_cast<float>(i + 1) / static_cast<float>(num));
        Vector2 direction = Random::InsideUnitCircle();
        Vector3 velocity =
            DrawVelocity(direction, angleVariance, baseMagnitude - magnitudeVariance, 1 + magnitudeVariance);
        DoSingleParticle(position, velocity, startSize, startLifetime, startColor, systemType);
    }
}

void GlobalSparksDoer::DoRadialParticleBurst(int num, Vector3 minPosition, Vector3 maxPosition, float angleVariance,
                                             float baseMagnitude, float magnitudeVariance,
                                             std::optional<float> startSize, std::optional<float> startLifetime,
                                             std::optional<Color> startColor, SparksType systemType) {
    Vector3 center = (minPosition + maxPosition) / 2;
    for (int i = 0; i < num; ++i) {
        Vector3 position = DrawInBox(minPosition, maxPosition), offset = position - center;
        Vector3 velocity = DrawVelocity(offset, angleVariance, baseMagnitude - magnitudeVariance,
                                        offset.Magnitude() + magnitudeVariance);
        DoSingleParticle(position, velocity, startSize, startLifetime, startColor, systemType);
    }
}

// --- Over time ---

struct GlobalSparksDoer::Region {
    // Keeps copies of EmitFromRegion's arguments, as the routine needs them after that call has
    // returned.
    EmitRegionStyle style;
    float numPerSecond, duration;
    Vector3 min, max, direction;
    float angleVariance, magnitudeVariance;
    std::optional<float> startSize, startLifetime;
    std::optional<Color> startColor;
    SparksType type;

    void Emit(int count) const {
        // A radial burst takes just the length of the direction, as its base magnitude; its
        // particles get their headings from where they start.
        if (style == EmitRegionStyle::RADIAL)
            DoRadialParticleBurst(count, min, max, angleVariance, direction.Magnitude(), magnitudeVariance, startSize,
                                  startLifetime, startColor, type);
        else
            DoRandomParticleBurst(count, min, max, direction, angleVariance, magnitudeVariance, startSize,
                                  startLifetime, startColor, type);
    }
};

void GlobalSparksDoer::EmitFromRegion(EmitRegionStyle emitStyle, float numPerSecond, float duration,
                                      Vector3 minPosition, Vector3 maxPosition, Vector3 direction, float angleVariance,
                                      float magnitudeVariance, std::optional<float> startSize,
                                      std::optional<float> startLifetime, std::optional<Color> startColor,
                                      SparksType systemType) {
    // Somebody who outlives the caller.
    Component* runner = GameManager::Instance()->Dungeon();
    if (!runner) runner = GameManager::Instance();
    runner->StartRoutine(
        HandleEmitFromRegion({emitStyle, numPerSecond, duration, minPosition, maxPosition, direction, angleVariance,
                              magnitudeVariance, startSize, startLifetime, startColor, systemType}));
}

// Taken by value, so the coroutine's frame holds the region; a reference would dangle once the
// temporary of the call is gone.
FreeRoutine GlobalSparksDoer::HandleEmitFromRegion(Region region) {
    float due = 0;
    co_await Over(region.duration, [&] {
        // The fraction is carried from frame to frame. At 30 a second and frames of 0.05 seconds
        // this adds 1.5: the first frame emits 1 and keeps 0.5, the second emits 2 and keeps
        // nothing.
        due += region.numPerSecond * OrvikTime::DeltaTime();
        if (due > 1) region.Emit(Mathf::FloorToInt(due));
        due -= std::floor(due);
    });
}
