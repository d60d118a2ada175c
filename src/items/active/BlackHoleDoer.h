/*
 * Declares a spawned object that draws actors, shots and debris towards itself through three
 * phases, Intro, Core and Outro, with a step method for each. The public fields are tuning values
 * with defaults, and the private ones hold the current phase, its timer and what has gathered
 * along the way. Shots and enemies go through methods that answer with a bool, whereas other
 * bodies and debris are just pulled.
 */
#pragma once
#include "items/active/SpawnObjectItem.h"

class AIActor;
class DebrisObject;
class Material;
class Projectile;
// The fixed underlying type is what lets HellSynergy be held by value and start at zero without
// the list of names.
enum class CustomSynergyType : int;

ENUM(BlackHoleDoerBlackHoleIntroStyle, Gradual = 0, Instant = 1);
ENUM(BlackHoleDoerBlackHoleOutroStyle, FadeAway = 0, Nova = 1);

// Pulls in everything around it. Times are seconds.
class BlackHoleDoer : public SpawnObjectItem {
public:
    using BlackHoleIntroStyle = BlackHoleDoerBlackHoleIntroStyle;
    using BlackHoleOutroStyle = BlackHoleDoerBlackHoleOutroStyle;

    BlackHoleIntroStyle introStyle = BlackHoleIntroStyle::Gradual;
    // With the defaults the three durations add up to 0.5 + 5 + 0.5 = 6 seconds.
    float introDuration = 0.5f;
    float coreDuration = 5;
    float damageRadius = 0.5f;
    float radius = 15;
    float gravitationalForce = 10;
    float gravitationalForceActors = 50;
    bool destroysBullets = true;
    float damageToEnemiesPerSecond = 30;
    BlackHoleOutroStyle outroStyle = BlackHoleOutroStyle::FadeAway;
    float outroDuration = 0.5f;
    float distortStrength = 0.01f;
    float distortTimeScale = 0.5f;
    float distortRadiusFactor = 1;
    bool HasHellSynergy = false;
    CustomSynergyType HellSynergy{};
    Ref<GameObject> HellSynergyVFX;
    Ref<GameObject> OuterLimitsVFX;
    Ref<GameObject> OuterLimitsDamageVFX;

    void WhenStarted() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    enum class Phase { Intro, Core, Outro };

    void ShowDistortion();
    void OpenPortal();
    Routine HoldPortalOpen(Ref<Renderer> portal);
    void BeginPhase(Phase phase);
    void StepIntro();
    void StepCore();
    void StepOutro();
    Vector2 AccelerationAt(Vector2 place, float force) const;
    void Pull(SpeculativeRigidbody* body);
    bool SwallowOrPull(Projectile* projectile, float squareDistance);
    bool HurtOrPull(const AIActor* enemy) const;
    void Pull(DebrisObject* debris) const;
    void BurstOuterLimits();

    Phase m_currentPhase = Phase::Intro;
    bool m_currentPhaseInitiated = false;
    float m_currentPhaseTimer = 0;
    // Kept squared so that it can be held against squared distances without a root: a radius of 15
    // gives 225.
    float m_radiusSquared = 0;
    bool m_cachedOuterLimitsSynergy = false;
    int m_planetsEaten = 0;  // shots that would have circled their owner
    float m_elapsed = 0;
    float m_fadeStartDistortStrength = 0;
    Ref<Material> m_distortMaterial;
};
