#pragma once
#include "engine/Core.h"

class EmbersController;
class ParticleSystem;
class RedMatterParticleController;

ENUM(GlobalSparksDoerSparksType, SPARKS_ADDITIVE_DEFAULT = 0, BLACK_PHANTOM_SMOKE = 1, FLOATY_CHAFF = 2,
     SOLID_SPARKLES = 3, EMBERS_SWIRLING = 4, STRAIGHT_UP_FIRE = 5, DARK_MAGICKS = 6, BLOODY_BLOOD = 7,
     STRAIGHT_UP_GREEN_FIRE = 8, RED_MATTER = 9);
ENUM(GlobalSparksDoerEmitRegionStyle, RANDOM = 0, RADIAL = 1);

// Emits particles of some kind, all of which one particle system shows. They start in a box, and fly as fast as the
// direction is long or the magnitude says. What isn't given is as the system has it. Angles are degrees.
struct GlobalSparksDoer {
    using SparksType = GlobalSparksDoerSparksType;
    using EmitRegionStyle = GlobalSparksDoerEmitRegionStyle;

    static void DoSingleParticle(Vector3 position, Vector3 direction, std::optional<float> startSize = {},
                                 std::optional<float> startLifetime = {}, std::optional<Color> startColor = {},
                                 SparksType systemType = SparksType::SPARKS_ADDITIVE_DEFAULT);
    static void DoRandomParticleBurst(int num, Vector3 minPosition, Vector3 maxPosition, Vector3 direction,
                                      float angleVariance, float magnitudeVariance, std::optional<float> startSize = {},
                                      std::optional<float> startLifetime = {}, std::optional<Color> startColor = {},
                                      SparksType systemType = SparksType::SPARKS_ADDITIVE_DEFAULT);
    // Along the line from the least to the greatest position.
    static void DoLinearParticleBurst(int num, Vector3 minPosition, Vector3 maxPosition, float angleVariance,
                                      float baseMagnitude, float magnitudeVariance, std::optional<float> startSize = {},
                                      std::optional<float> startLifetime = {}, std::optional<Color> startColor = {},
                                      SparksType systemType = SparksType::SPARKS_ADDITIVE_DEFAULT);
    // Outward from the middle.
    static void DoRadialParticleBurst(int num, Vector3 minPosition, Vector3 maxPosition, float angleVariance,
                                      float baseMagnitude, float magnitudeVariance, std::optional<float> startSize = {},
                                      std::optional<float> startLifetime = {}, std::optional<Color> startColor = {},
                                      SparksType systemType = SparksType::SPARKS_ADDITIVE_DEFAULT);
    // For so many seconds.
    static void EmitFromRegion(EmitRegionStyle emitStyle, float numPerSecond, float duration, Vector3 minPosition,
                               Vector3 maxPosition, Vector3 direction, float angleVariance, float magnitudeVariance,
                               std::optional<float> startSize = {}, std::optional<float> startLifetime = {},
                               std::optional<Color> startColor = {},
                               SparksType systemType = SparksType::SPARKS_ADDITIVE_DEFAULT);

    static EmbersController* GetEmbersController();
    // Null while there is no red matter.
    static RedMatterParticleController* GetRedMatterController();
    static void CleanupOnSceneTransition();
    // Makes the system of a kind, which the first particle does too. Null without its template.
    static ParticleSystem* InitializeParticles(SparksType targetType);

private:
    struct Region;
    static FreeRoutine HandleEmitFromRegion(Region region);

    static inline std::array<Ref<ParticleSystem>, 10> s_systems;  // by SparksType

public:
    static inline Ref<ParticleSystem>& EmberParticles = s_systems[static_cast<size_t>(SparksType::EMBERS_SWIRLING)];
};

// Sparks that somebody gives off all the time.
struct GlobalSparksModule {
    GlobalSparksDoerSparksType sparksType = GlobalSparksDoerSparksType::SPARKS_ADDITIVE_DEFAULT;
    float RatePerSecond = 10;
};
