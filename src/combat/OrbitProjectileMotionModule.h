/*
 * Declares a motion module that serves projectiles and beams from one set of orbit settings.
 * Projectiles go through SentInDirection and Move, while a beam has its own radius, a pair of
 * calls for its registration and its end, and an offset for each bone. A counter of active beams
 * is shared by all instances.
 */
#pragma once
#include "combat/ProjectileAndBeamMotionModule.h"

// Circles the shooter. A beam lies around its owner.
class OrbitProjectileMotionModule : public ProjectileAndBeamMotionModule {
public:
    float MinRadius = 2;
    // The default span is 2 to 5; nothing in the class declaration keeps MinRadius below
    // MaxRadius.
    float MaxRadius = 5;
    float CustomSpawnVFXElapsed = -1;
    bool HasSpawnVFX = false;
    Ref<GameObject> SpawnVFX;
    bool ForceInvert = false;
    int OrbitGroup = -1;
    float lifespan = -1;
    bool usesAlternateOrbitTarget = false;
    Ref<SpeculativeRigidbody> alternateOrbitTarget;
    bool StackHelix = false;

    // How many fly in a group, and beams in all.
    static int GetOrbitersInGroup(int group);
    // An inline static has one copy in the whole program, however many files include this header,
    // so a change made through one module is seen by the others.
    static inline int ActiveBeams = 0;

    // Starts at 2.75, which lies within the default span from MinRadius to MaxRadius, but nothing
    // ties it to them: the setter takes any value.
    float BeamOrbitRadius() const { return m_beamOrbitRadius; }
    void SetBeamOrbitRadius(float value) { m_beamOrbitRadius = value; }
    void RegisterAsBeam(BeamController* beam);
    void BeamDestroyed();

    void UpdateDataOnBounce(float angleDiff) override;
    void Move(Projectile* source, Transform* projectileTransform, spkBaseSprite* projectileSprite,
              SpeculativeRigidbody* specRigidbody, float& timeElapsed, Vector2& currentDirection, bool inverted,
              bool shouldRotate) override;
    void AdjustRightVector(float angleDiff) override;
    void SentInDirection(const ProjectileData& baseData, Transform* projectileTransform,
                         spkBaseSprite* projectileSprite, SpeculativeRigidbody* specRigidbody, float& timeElapsed,
                         Vector2& currentDirection, bool shouldRotate, Vector2 dirVec, bool resetDistance,
                         bool updateRotation) override;
    Vector2 GetBoneOffset(const BasicBeamControllerBeamBone& bone, BeamController* sourceBeam, bool inverted) override;

private:
    float m_beamOrbitRadius = 2.75f;
};
