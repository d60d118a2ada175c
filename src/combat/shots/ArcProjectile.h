/*
 * Declares a shot whose height is simulated apart from its way over the ground, with the time and
 * place of landing worked out from the same values. The public fields set up the arc, and the
 * private ones hold its present state and the marker.
 */
#pragma once
#include "combat/shots/Projectile.h"

// Rises and falls while it flies along the ground. Heights are in units, upward is positive.
class ArcProjectile : public Projectile {
public:
    float startingHeight = 1;
    float startingZSpeed = 0;
    // Added to the vertical speed over time, so a negative value pulls down. The flight time
    // divides by it, so it must not be zero.
    float gravity = -10;
    bool destroyOnGroundContact = true;
    std::string groundAudioEvent;
    Ref<GameObject> LandingTargetSprite;

    // Fires at each ground contact, before the sound and before the shot is destroyed or bounces.
    Event<void()> OnGrounded;

    float GetTimeInFlight() const;
    float GetRemainingTimeInFlight() const;
    // Lands as far away as the target is.
    void AdjustSpeedToHit(Vector2 target);
    float EstimatedTimeToTarget(Vector2 targetPoint, std::optional<Vector2> overridePos = {}) const override;
    Vector2 GetPredictedTargetPosition(Vector2 targetCenter, Vector2 targetVelocity,
                                       std::optional<Vector2> overridePos = {},
                                       std::optional<float> overrideProjectileSpeed = {}) const override;
    void WhenStarted() override;
    void OnDespawned() override;

protected:
    void Move() override;
    void HandleDestruction(CollisionData* lcr, bool allowActorSpawns = true,
                           bool allowProjectileSpawns = true) override;

private:
    float TimeToGround(float height, float zSpeed) const;
    Vector2 LandingPlace(float time) const;
    void UpdateTargetPosition(bool useStartPosition);
    void RemoveLandingTarget();

    float m_currentHeight = 0;
    float m_zSpeed = 0;
    Ref<GameObject> m_landingTarget;
    // Where the marker is drawn; in flight it trails behind the computed landing place.
    Vector2 m_targetLandPosition;
};
