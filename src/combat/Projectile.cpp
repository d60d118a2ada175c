/*
 * Registers the projectile's settings and supplies its clock, its centre and its exit from the
 * global projectile list. Time follows the owner: the shot of an AIActor runs on that enemy's
 * clock, and otherwise the time scale comes from the trap that owns it or from the game. The
 * subclasses for homing missiles, sharks and room-wide damage build on this class by overriding
 * steps such as Move. On destruction the projectile signs off from StaticReferenceManager before
 * the base class has its turn.
 */
#include "combat/Projectile.h"

#include "actors/AIActor.h"
#include "actors/CoreDamageTypes.h"
#include "core/OrvikTime.h"
#include "core/StaticReferenceManager.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/ProjectileTrapController.h"

// The list runs from movement and collision through damage and status effects to hit effects,
// trails and sounds. State of a single flight, such as Owner, IsBlackBullet and orvikBulletScript,
// is left out.
CLASS(Projectile, OrvikBehaviour, baseData, BulletScriptSettings, shouldRotate, shouldFlipHorizontally,
      shouldFlipVertically, angularVelocity, angularVelocityVariance, PenetratesInternalWalls, collidesWithPlayer,
      collidesWithEnemies, collidesWithProjectiles, collidesOnlyWithPlayerProjectiles, projectileHitHealth,
      allowSelfShooting, pierceMinorBreakables, isFakeBullet, damageTypes, ignoreDamageCaps, BossDamageMultiplier,
      BlackPhantomDamageMultiplier, DelayedDamageToExploders, HasFixedKnockbackDirection, FixedKnockbackDirection,
      AppliesKnockbackToPlayer, PlayerKnockbackForce, AppliesPoison, PoisonApplyChance, healthEffect,
      AppliesSpeedModifier, SpeedApplyChance, speedEffect, AppliesCharm, CharmApplyChance, charmEffect, AppliesFreeze,
      FreezeApplyChance, freezeEffect, AppliesFire, FireApplyChance, fireEffect, AppliesStun, StunApplyChance,
      AppliedStunDuration, AppliesBleed, BleedApplyChance, bleedEffect, AppliesCheese, CheeseApplyChance, cheeseEffect,
      statusEffectsToApply, CanTransmogrify, ChanceToTransmogrify, TransmogrifyTargetGuids, persistTime,
      spawnEnemyGuidOnDeath, IsRadialBurstLimited, MaxRadialBurstLimit, AdditionalBurstLimits, hitEffects,
      CenterTilemapHitEffectsByProjectileVelocity, wallDecals, damagesWalls, HasDefaultTint, DefaultTintColor,
      CanBecomeBlackBullet, neverMaskThis, TrailRenderer, CustomTrailRenderer, ParticleTrail, objectImpactEventName,
      enemyImpactEventName, onDestroyEventName, additionalStartEventName, AdditionalScaleMultiplier);

void Projectile::SetBaseEnemyBulletSpeedMultiplier(float value) {
    s_baseEnemyBulletSpeedMultiplier = value;
    // Has to come after the assignment; the other way round, the update would run with the old
    // base value.
    UpdateEnemyBulletSpeedMultiplier();
}

// The owner is looked up on each call, so a change of owner shows at the next step. An owner that
// isn't an AIActor, such as a player, leads to the game's own delta time. TrapOwner plays no part
// here, though it does in LocalTimeScale.
float Projectile::LocalDeltaTime() const {
    AIActor* enemy = As<AIActor>(m_owner);
    return enemy ? enemy->LocalDeltaTime() : OrvikTime::DeltaTime();
}

// Asks the owning enemy first, then the trap, then the global time scale. The first one found is
// returned as it is and not multiplied by the others: an enemy at 0.5 gives 0.5 even if TrapOwner
// is set and stands at 1.
float Projectile::LocalTimeScale() const {
    if (AIActor* enemy = As<AIActor>(m_owner)) return enemy->LocalTimeScale;
    return TrapOwner ? TrapOwner->LocalTimeScale : Time::TimeScale();
}

// Also works for a projectile without a rigidbody. The fallback is the transform's position cut
// down to two dimensions, which need not be the middle of the collider, so the two answers can
// differ.
Vector2 Projectile::SafeCenter() const {
    return specRigidbody() ? specRigidbody()->UnitCenter() : Vector2(transform()->Position());
}

void Projectile::RemoveBulletScriptControl() { NotBuiltYet(); }
void Projectile::SendInDirection(Vector2 dirVec, bool resetDistance, bool updateRotation) { NotBuiltYet(); }
void Projectile::Ramp(float startHeightOffset, float duration) { NotBuiltYet(); }
void Projectile::IgnoreTileCollisionsFor(float time) { NotBuiltYet(); }
float Projectile::EstimatedTimeToTarget(Vector2 targetPoint, std::optional<Vector2> overridePos) const {
    return NotBuiltYet();
}
Vector2 Projectile::GetPredictedTargetPosition(Vector2 targetCenter, Vector2 targetVelocity,
                                               std::optional<Vector2> overridePos,
                                               std::optional<float> overrideProjectileSpeed) const {
    return NotBuiltYet();
}
void Projectile::UpdateEnemyBulletSpeedMultiplier() { NotBuiltYet(); }
void Projectile::SetOwner(GameActor* value) { NotBuiltYet(); }
void Projectile::SetOwnerSafe(GameActor* newOwner, const std::string& newOwnerName) { NotBuiltYet(); }
void Projectile::SetShooter(SpeculativeRigidbody* value) { NotBuiltYet(); }
// RobotechProjectile overrides this, so a change of shooter on a missile lands there instead.
void Projectile::SetNewShooter(SpeculativeRigidbody* newShooter) { NotBuiltYet(); }
bool Projectile::CanKillBosses() const { return NotBuiltYet(); }
void Projectile::RemovePlayerOnlyModifiers() { NotBuiltYet(); }
void Projectile::UpdateCollisionMask() { NotBuiltYet(); }
void Projectile::ForceCollision(SpeculativeRigidbody* otherRigidbody, const LinearCastResult& lcr) { NotBuiltYet(); }
void Projectile::BeamCollision(Projectile* currentProjectile) { NotBuiltYet(); }
// killedTarget is a reference here but a plain value in HandleKnockback, so a caller that passes
// the result on has to handle the damage first.
Projectile::HandleDamageResult Projectile::HandleDamage(SpeculativeRigidbody* rigidbody,
                                                        PixelCollider* hitPixelCollider, bool& killedTarget,
                                                        PlayerController* player, bool alreadyPlayerDelayed) {
    return NotBuiltYet();
}
void Projectile::HandleKnockback(SpeculativeRigidbody* rigidbody, PlayerController* player, bool killedTarget,
                                 bool alreadyPlayerDelayed) {
    NotBuiltYet();
}
bool Projectile::CanBeKilledByExplosions() const { return NotBuiltYet(); }
bool Projectile::CanBeCaught() const { return NotBuiltYet(); }
void Projectile::DieInAir(bool suppressInAirEffects, bool allowActorSpawns, bool allowProjectileSpawns,
                          bool killedEarly) {
    NotBuiltYet();
}
DebrisObject* Projectile::BecomeDebris(Vector3 force, float height) { return NotBuiltYet(); }
int Projectile::GetRadialBurstLimit(PlayerController* source) const { return NotBuiltYet(); }
void Projectile::SetForceBlackBullet(bool value) { NotBuiltYet(); }
void Projectile::BecomeBlackBullet() { NotBuiltYet(); }
void Projectile::ReturnFromBlackBullet() { NotBuiltYet(); }
Renderer* Projectile::GetRender() { return NotBuiltYet(); }
void Projectile::AdjustPlayerProjectileTint(Color targetTintColor, int priority, float lerpTime) { NotBuiltYet(); }
void Projectile::ChangeTintColorShader(float time, Color color) { NotBuiltYet(); }
void Projectile::ChangeColor(float time, Color color) { NotBuiltYet(); }
void Projectile::MakeLookLikeEnemyBullet(bool applyScaleChanges) { NotBuiltYet(); }
void Projectile::RuntimeUpdateScale(float multiplier) { NotBuiltYet(); }
void Projectile::CacheLayer(int targetLayer) { NotBuiltYet(); }
void Projectile::DecacheLayer() { NotBuiltYet(); }
void Projectile::HandlePassthroughHitEffects(Vector3 point) { NotBuiltYet(); }
void Projectile::Reawaken() { NotBuiltYet(); }
void Projectile::WhenCreated() { NotBuiltYet(); }
// RobotechProjectile and SharkProjectile override this, so for them it runs only if their own
// version calls it by name.
void Projectile::WhenStarted() { NotBuiltYet(); }
void Projectile::EachFrame() { NotBuiltYet(); }
void Projectile::WhenDisabled() { NotBuiltYet(); }
// Leaves the global list first, so that the list no longer holds this projectile while the base
// class cleans up.
void Projectile::WhenDestroyed() {
    StaticReferenceManager::RemoveProjectile(this);
    // The override takes the place of the base version, so that one has to be called by name;
    // without this line the cleanup in OrvikBehaviour would be skipped.
    OrvikBehaviour::WhenDestroyed();
}
void Projectile::OnSpawned() { NotBuiltYet(); }
void Projectile::OnDespawned() { NotBuiltYet(); }
// The movement step that InstantlyDamageAllProjectile, RobotechProjectile and SharkProjectile
// replace with their own. A change here reaches them only where they call it.
void Projectile::Move() { NotBuiltYet(); }
void Projectile::HandleRange() { NotBuiltYet(); }
void Projectile::DoModifyVelocity() { NotBuiltYet(); }
void Projectile::OnPreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myCollider,
                                SpeculativeRigidbody* otherRigidbody, PixelCollider* otherCollider) {
    NotBuiltYet();
}
void Projectile::OnPreTileCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                                    PhysicsEngineTile* tile, PixelCollider* tilePixelCollider) {
    NotBuiltYet();
}
void Projectile::OnRigidbodyCollision(CollisionData* rigidbodyCollision) { NotBuiltYet(); }
void Projectile::OnTileCollision(CollisionData* tileCollision) { NotBuiltYet(); }
void Projectile::HandleNormalProjectileDeath(CollisionData* lcr, bool allowProjectileSpawns) { NotBuiltYet(); }
void Projectile::HandleDestruction(CollisionData* lcr, bool allowActorSpawns, bool allowProjectileSpawns) {
    NotBuiltYet();
}
void Projectile::HandleHitEffectsMidair(bool killedEarly) { NotBuiltYet(); }
// SharkProjectile has its own version of this, so the signatures must be changed together.
void Projectile::HandleHitEffectsEnemy(SpeculativeRigidbody* rigidbody, CollisionData* lcr,
                                       bool playProjectileDeathVfx) {
    NotBuiltYet();
}
