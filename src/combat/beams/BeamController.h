#pragma once
#include "core/OrvikBehaviour.h"

class Gun;
class PlayerController;

// A ray that stays out, damages what it touches each frame, and follows its origin and direction. It sits on the object
// of a projectile, whose numbers count by the second.
class BeamController : public OrvikBehaviour {
public:
    bool knocksShooterBack = false;
    float knockbackStrength = 10;
    bool usesChargeDelay = false;
    float chargeDelay = 0;  // seconds before it does damage
    float statusEffectChance = 1;
    float statusEffectAccumulateMultiplier = 1;

    Ref<GameActor> Owner;
    Ref<::Gun> Gun;
    bool HitsPlayers = false, HitsEnemies = false;
    Vector2 Origin;
    Vector2 Direction;
    float DamageModifier = 0;  // added to the damage
    bool IsReflectedBeam = false;

    // Bodies that it never hits, or not for some seconds.
    std::vector<Ref<SpeculativeRigidbody>> IgnoreRigidbodes;
    std::vector<std::pair<Ref<SpeculativeRigidbody>, float>> TimedIgnoreRigidbodies;

    // What the owner's items grant from one chance tick to the next.
    float ChanceBasedHomingRadius = 0;
    float ChanceBasedHomingAngularVelocity = 0;
    bool ChanceBasedShadowBullet = false;

    // Whether it costs ammunition now.
    virtual bool ShouldUseAmmo() const = 0;
    // Moves the start after the shooter has moved.
    virtual void LateUpdatePosition(Vector3 origin) = 0;
    // Lets go of it; it may take a while to end.
    virtual void CeaseAttack() = 0;
    // Removes it at once.
    virtual void DestroyBeam() = 0;
    virtual void AdjustPlayerBeamTint(Color targetTintColor, int priority, float lerpTime = 0) = 0;

    // Fires the template's beam from the player for a time, without a gun.
    static BeamController* FreeFireBeam(Projectile* projectileToSpawn, PlayerController* source, float targetAngle,
                                        float duration, bool skipChargeTime = false);

protected:
    // To be called once a frame. Whether the items were asked again.
    bool HandleChanceTick();
    // All bodies that casts leave out, the owner's among them; good until the next call.
    const std::vector<SpeculativeRigidbody*>& GetIgnoreRigidbodies();

    float m_chanceTick = -1000;  // seconds to the next one; a new beam has them in every frame

private:
    static FreeRoutine HandleFiringBeam(Ref<BeamController> beam, Ref<PlayerController> source, float duration);

    std::vector<SpeculativeRigidbody*> m_ignoreRigidbodiesList;
};
