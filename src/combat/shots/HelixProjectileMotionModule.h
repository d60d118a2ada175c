/*
 * Declares a motion module that gives projectiles and beams the same wave. Projectile flight goes
 * through the stored path, which steering and bounces turn alike, while beam bones use only the
 * public settings.
 */
#pragma once
#include "combat/shots/HelixPath.h"
#include "combat/shots/ProjectileAndBeamMotionModule.h"

// Flies in waves.
class HelixProjectileMotionModule : public ProjectileAndBeamMotionModule {
public:
    // Length of half a wave, in units. It is a divisor, so it must not be 0.
    float helixWavelength = 3;
    float helixAmplitude = 1;
    // How fast the wave travels along a beam; projectiles don't use it.
    float helixBeamOffsetPerSecond = 6;
    // Swaps the sides of the wave, on top of the caller's own inversion.
    bool ForceInvert = false;

    void UpdateDataOnBounce(float angleDiff) override { m_path.Turn(angleDiff); }
    void Move(Projectile* source, Transform* projectileTransform, spkBaseSprite* projectileSprite,
              SpeculativeRigidbody* specRigidbody, float& timeElapsed, Vector2& currentDirection, bool inverted,
              bool shouldRotate) override;
    void AdjustRightVector(float angleDiff) override { m_path.Turn(angleDiff); }
    void SentInDirection(const ProjectileData& baseData, Transform* projectileTransform,
                         spkBaseSprite* projectileSprite, SpeculativeRigidbody* specRigidbody, float& timeElapsed,
                         Vector2& currentDirection, bool shouldRotate, Vector2 dirVec, bool resetDistance,
                         bool updateRotation) override;
    Vector2 GetBoneOffset(const BasicBeamControllerBeamBone& bone, BeamController* sourceBeam, bool inverted) override;

private:
    void Begin(const Transform* place, const spkBaseSprite* sprite, Vector2 direction, bool shouldRotate);

    // Holds state of one flight, so two projectiles in the air can't share a module.
    HelixPath m_path;
};
