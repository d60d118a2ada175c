#pragma once
#include "core/OrvikBehaviour.h"
#include "world/effects/VFXPool.h"

class BasicBeamController;
class BodyPartController;
class ProjectileModule;
enum class CoreDamageTypes : int;
enum class DamageCategory : int;

// One laser of an enemy. An attack starts it, turns it while it fires, and stops it; the beam fades by itself.
class AIBeamShooter : public OrvikBehaviour {
public:
    std::string shootAnim;            // held while firing
    Ref<AIAnimator> specifyAnimator;  // of a body part, in place of the actor's own
    VFXPool chargeVfx;
    // The beam, by itself or as a gun's module has it.
    Ref<Projectile> beamProjectile;
    Ref<ProjectileModule> beamModule;
    bool TurnDuringDissipation = true;
    bool PreventBeamContinuation = false;

    // Where it comes from: a point that moves on an ellipse with the angle, and its height.
    Ref<Transform> beamTransform;
    Vector2 firingEllipseCenter;
    float firingEllipseA = 0;
    float firingEllipseB = 0;
    float eyeballFudgeAngle = 0;
    float heightOffset = 1.9f;
    float northAngleTolerance = 90;
    float northRampHeight = 0;
    float otherRampHeight = 5;

    float MaxBeamLength = 0;  // none unless positive
    bool IgnoreAiActorPlayerChecks = false;

    // Angles are degrees.
    void StartFiringLaser(float laserAngle);
    void StopFiringLaser();
    bool IsFiringLaser() const { return m_firingLaser; }
    float LaserAngle() const { return m_laserAngle; }
    void SetLaserAngle(float angle);
    // Null while none is out.
    BasicBeamController* LaserBeam() const { return m_laserBeam; }
    Vector2 LaserFiringCenter() const;
    Vector2 GetTrueLaserOrigin() const;
    AIAnimator* CurrentAiAnimator() const;

    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    float RampHeight() const;
    void CreateBeam(const Projectile& prefab);
    Routine FireBeam(Ref<Projectile> prefab);
    void HandleDamaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                       Vector2 damageDirection);

    bool m_firingLaser = false;
    float m_laserAngle = 0;
    Ref<BasicBeamController> m_laserBeam;
    Ref<BodyPartController> m_bodyPart;  // whose animator was specified
};
