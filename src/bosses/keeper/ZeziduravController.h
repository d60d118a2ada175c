/*
 * Declares the boss controller that attack code drives from outside: the beam goes through
 * precharge, charge, fire and stop, and its angle can be changed in between. Two flags tell the
 * stages apart, one covering the charge as well and one only the firing. The tentacle calls take
 * an optional list and share the same way of choosing from it.
 */
#pragma once
#include "core/OrvikBehaviour.h"
#include "world/effects/VFXPool.h"

class BasicBeamController;
class ProjectileModule;
class ZeziduravTentacleController;
// With a fixed underlying type these enums can be passed by value here without their full
// definitions.
enum class CoreDamageTypes : int;
enum class DamageCategory : int;

// The one-eyed boss: its eye fires a beam, its tentacles hold guns.
class ZeziduravController : public OrvikBehaviour {
public:
    using Tentacles = std::vector<Ref<ZeziduravTentacleController>>;

    Ref<spkBaseSprite> eyeSprite;
    Ref<spkBaseSprite> pupilSprite;
    Ref<Transform> beamTransform;
    VFXPool chargeUpVfx;
    VFXPool chargeDownVfx;
    // Supplies the projectile that is copied as the beam, its damage, and the pause between hits
    // on enemies.
    Ref<ProjectileModule> beamModule;
    // The beam begins on an ellipse round the eye.
    Vector2 firingEllipseCenter;
    float firingEllipseA = 0;
    float firingEllipseB = 0;
    // Multiplies the maximum health, only in the room for two.
    float GlitchWorldHealthModifier = 1;

    // The beam, in the order of its steps.
    void PrechargeFiringLaser();
    void ChargeFiringLaser(float time);
    void StartFiringLaser(float laserAngle);
    void StopFiringLaser();
    bool LaserActive() const { return m_laserActive; }
    bool FiringLaser() const { return m_firingLaser; }
    float LaserAngle() const { return m_laserAngle; }
    void SetLaserAngle(float angle);
    BasicBeamController* LaserBeam() const { return m_laserBeam; }
    Vector2 LaserFiringCenter() const;

    // Without a list, all tentacles.
    void StartFiringTentacles(const Tentacles& tentacles = {});
    void SingleFireTentacle(const Tentacles& tentacles = {}, std::optional<float> angleOffset = {});
    void StopFiringTentacles(const Tentacles& tentacles = {});

    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    void BecomeGlitched();
    float Facing() const;
    bool IsFacingUp() const;
    void UpdatePupil();
    void UpdateEyeOverlay();

    Vector2 LaserOrigin() const;
    float RampHeight() const;
    void CreateBeam();
    Routine FireBeam();
    void HandleBeamHit(SpeculativeRigidbody* hitRigidbody, Vector2 direction);

    // Returns a reference to its argument or to the member, so the result must not be kept longer
    // than the list passed in.
    const Tentacles& OrAll(const Tentacles& tentacles) const { return tentacles.empty() ? m_tentacles : tentacles; }
    ZeziduravTentacleController* ChooseReadyTentacle(const Tentacles& tentacles) const;
    void HandleDamaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                       Vector2 damageDirection);

    Tentacles m_tentacles;
    float m_enemyHitTimer = 0;  // until the beam hurts enemies again
    // True from the precharge until the stop; m_firingLaser is true only while the beam is out.
    bool m_laserActive = false;
    bool m_firingLaser = false;
    // In degrees. It sets the beam's direction and also its starting point on the ellipse.
    float m_laserAngle = 0;
    // Empty between shots. It can also be destroyed from elsewhere, so it is checked before use.
    Ref<BasicBeamController> m_laserBeam;
};
