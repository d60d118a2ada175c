/*
 * Moves a shot along the ground while a separate height and vertical speed run beside it, and
 * marks the spot where it will come down. Move advances the height, deals with ground contact and
 * then lets UpdateTargetPosition pull the marker along. TimeToGround supplies the flight time,
 * which LandingPlace turns into a point. The marker is made in WhenStarted, and both destruction
 * and despawning remove it.
 */
#include "combat/shots/ArcProjectile.h"

#include "combat/shots/LandingMarker.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"

CLASS(ArcProjectile, Projectile, startingHeight, startingZSpeed, gravity, destroyOnGroundContact, groundAudioEvent,
      LandingTargetSprite);

// --- Its way ---

void ArcProjectile::WhenStarted() {
    Projectile::WhenStarted();
    m_currentHeight = startingHeight;
    m_zSpeed = startingZSpeed;
    if (m_landingTarget) return;
    // LandingPlace subtracts m_currentHeight, so the height has to be set before this.
    m_targetLandPosition = LandingPlace(GetTimeInFlight());
    m_landingTarget = ShowLandingMarker(LandingTargetSprite, m_targetLandPosition, GetTimeInFlight());
}

void ArcProjectile::Move() {
    float dt = LocalDeltaTime();
    if (angularVelocity != 0) {
        Vector2 center = sprite()->WorldCenter();
        transform()->Rotate(0, 0, angularVelocity * dt);
        // Turning can shift the sprite's centre; moving back by that shift makes the shot spin
        // about its middle.
        transform()->SetPosition(transform()->Position() + ToVector3ZUp(center - sprite()->WorldCenter()));
    }
    m_zSpeed += dt * gravity;
    float height = m_currentHeight + m_zSpeed * dt;
    if (height < 0) {
        OnGrounded();
        if (!groundAudioEvent.empty()) Audio::Post(groundAudioEvent, gameObject());
        if (destroyOnGroundContact) {
            DieInAir();
        } else {
            // A bounce loses no speed and starts from the last height above ground: at height 0.1,
            // speed -5 and a step of 0.05, the -0.15 is dropped for 0.1 + 0.25 = 0.35.
            m_zSpeed = -m_zSpeed;
            height = m_currentHeight + m_zSpeed * dt;
        }
    }
    m_currentHeight = height;
    specRigidbody()->Velocity = Direction * Speed + Vector2(0, m_zSpeed);
    LastVelocity = Direction;
    UpdateTargetPosition(false);
}

void ArcProjectile::HandleDestruction(CollisionData* lcr, bool allowActorSpawns, bool allowProjectileSpawns) {
    RemoveLandingTarget();
    Projectile::HandleDestruction(lcr, allowActorSpawns, allowProjectileSpawns);
}
void ArcProjectile::OnDespawned() {
    RemoveLandingTarget();
    Projectile::OnDespawned();
}

// --- Where it lands ---

float ArcProjectile::TimeToGround(float height, float zSpeed) const {
    // Solves height + zSpeed * t + gravity * t * t / 2 = 0, so gravity must not be zero. Height 1,
    // speed 0 and gravity -10 give a root of about 4.47 and a time of about 0.45.
    float root = std::sqrt(zSpeed * zSpeed - 2 * gravity * height), time = (zSpeed + root) / -gravity;
    return time < 0 ? (root - zSpeed) / gravity : time;
}
float ArcProjectile::GetTimeInFlight() const { return TimeToGround(startingHeight, startingZSpeed); }
float ArcProjectile::GetRemainingTimeInFlight() const { return TimeToGround(m_currentHeight, m_zSpeed); }
float ArcProjectile::EstimatedTimeToTarget(Vector2, std::optional<Vector2>) const { return GetTimeInFlight(); }
Vector2 ArcProjectile::GetPredictedTargetPosition(Vector2 targetCenter, Vector2 targetVelocity,
                                                  std::optional<Vector2> overridePos, std::optional<float>) const {
    return OrvikMathCollege::GetPredictedPosition(targetCenter, targetVelocity,
                                                  EstimatedTimeToTarget(targetCenter, overridePos));
}

void ArcProjectile::AdjustSpeedToHit(Vector2 target) {
    // Only the speed is fitted, not the direction, so the shot must already point at the target.
    baseData.speed = Vector2::Distance(target, transform()->Position()) / GetTimeInFlight();
    UpdateSpeed();
    UpdateTargetPosition(true);
}

Vector2 ArcProjectile::LandingPlace(float time) const {
    // The transform's y contains the height, which is taken off again to get the point on the
    // ground.
    return Vector2(transform()->Position()) + Direction * (Speed * time) - Vector2(0, m_currentHeight);
}

void ArcProjectile::UpdateTargetPosition(bool useStartPosition) {
    constexpr float kFollowing = 4;
    if (!m_landingTarget) return;
    Vector2 aim = LandingPlace(useStartPosition ? GetTimeInFlight() : GetRemainingTimeInFlight());
    // At the start the marker jumps to its place; later it closes a part of the gap each frame,
    // about 0.067 of it at 60 frames a second.
    float part = useStartPosition ? 1 : Mathf::Clamp01(OrvikTime::DeltaTime() * kFollowing);
    m_targetLandPosition = Vector2::Lerp(m_targetLandPosition, aim, part);
    m_landingTarget->transform()->SetPosition(m_targetLandPosition);
    if (auto* marker = m_landingTarget->GetComponentInChildren<spkBaseSprite>()) marker->UpdateZDepth();
}

void ArcProjectile::RemoveLandingTarget() {
    if (m_landingTarget) SpawnManager::Despawn(m_landingTarget);
    m_landingTarget = nullptr;
}
