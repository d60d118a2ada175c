/*
 * Names Projectile as the base of ArcProjectile, and the fields that shape its arc and landing,
 * for the CLASS macro. The methods hand over to NotBuiltYet() and read none of their arguments.
 */
#include "combat/ArcProjectile.h"

CLASS(ArcProjectile, Projectile, startingHeight, startingZSpeed, gravity, destroyOnGroundContact, groundAudioEvent,
      LandingTargetSprite);

// What NotBuiltYet() yields has to convert to a float here and to a Vector2 further down.
float ArcProjectile::GetTimeInFlight() const { return NotBuiltYet(); }
float ArcProjectile::GetRemainingTimeInFlight() const { return NotBuiltYet(); }
void ArcProjectile::AdjustSpeedToHit(Vector2 target) { NotBuiltYet(); }
float ArcProjectile::EstimatedTimeToTarget(Vector2 targetPoint, std::optional<Vector2> overridePos) const {
    return NotBuiltYet();
}
Vector2 ArcProjectile::GetPredictedTargetPosition(Vector2 targetCenter, Vector2 targetVelocity,
                                                  std::optional<Vector2> overridePos,
                                                  std::optional<float> overrideProjectileSpeed) const {
    return NotBuiltYet();
}
void ArcProjectile::WhenStarted() { NotBuiltYet(); }
void ArcProjectile::OnDespawned() { NotBuiltYet(); }
void ArcProjectile::Move() { NotBuiltYet(); }
void ArcProjectile::HandleDestruction(CollisionData* lcr, bool allowActorSpawns, bool allowProjectileSpawns) {
    NotBuiltYet();
}
