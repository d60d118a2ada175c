/*
 * Declares a component that lays circles of goop of one definition around a chosen centre. The
 * public fields are its settings: where the centre lies, when circles come and how large they are.
 * GoopItUp is the public way to ask for a circle, while the private handlers have the signatures
 * for animation events, death, collisions and landing debris. The timers and the last position are
 * state kept for each object.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class DeadlyDeadlyGoopManager;
class GoopDefinition;
class spkSpriteAnimationClip;
struct CollisionData;

ENUM(GoopDoerPositionSource, SpriteCenter = 0, GroundCenter = 1, HitBoxCenter = 2, SpecifyObject = 3);
ENUM(GoopDoerUpdateTiming, Always = 0, IfMoving = 1, TriggerOnly = 2);

// Leaves goop where its object goes, or when something happens to it.
class GoopDoer : public OrvikBehaviour {
public:
    using PositionSource = GoopDoerPositionSource;
    using UpdateTiming = GoopDoerUpdateTiming;

    Ref<GoopDefinition> goopDefinition;
    PositionSource positionSource = PositionSource::SpriteCenter;
    Ref<GameObject> goopCenter;
    UpdateTiming updateTiming = UpdateTiming::Always;
    // The default of 0.05 asks for 20 circles a second.
    float updateFrequency = 0.05f;  // seconds from one circle to the next
    bool isTimed = false;           // each circle grows over goopTime
    float goopTime = 1;
    bool updateOnPreDeath = false;
    bool updateOnDeath = false;
    bool updateOnAnimFrames = false;
    bool updateOnCollision = false;
    bool updateOnGrounded = false;
    bool updateOnDestroy = false;
    float defaultGoopRadius = 1;
    bool suppressSplashes = false;
    bool goopSizeVaries = false;
    float varyCycleTime = 1;
    float radiusMin = 0.5f;
    float radiusMax = 1;
    bool goopSizeRandom = false;
    bool UsesDispersalParticles = false;
    float DispersalDensity = 3;
    float DispersalMinCoherency = 0.2f;
    float DispersalMaxCoherency = 1;
    Ref<GameObject> DispersalParticleSystemPrefab;

    // One circle now.
    void GoopItUp();

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frameNum);
    void HandleDeath(Vector2 finalDamageDirection);
    void HandleCollision(CollisionData* collisionData);
    void HandleDebrisGrounded(DebrisObject* landed);
    // This and the two methods below are const, so they can't advance the timers or the last
    // position; that is left to their callers.
    bool ShouldUpdate() const;
    // None when the hit box is switched off.
    std::optional<Vector2> FindCenter() const;
    float DrawRadius() const;
    void DoDispersalParticles(Vector2 posStart, float radius);

    Ref<DeadlyDeadlyGoopManager> m_gooper;
    Ref<ParticleSystem> m_dispersalParticles;
    float m_updateTimer = 0;
    Vector2 m_lastGoopPosition;
    // Starts at 10 rather than 0, so that a fresh object doesn't look as if it had just laid goop.
    float m_timeSinceLastGoop = 10;
};
