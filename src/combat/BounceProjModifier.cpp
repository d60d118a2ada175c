/*
 * Names OrvikBehaviour as the base, and the settings of a bounce, for the CLASS macro: how many
 * there are, what each costs and what it may bounce off. The methods hand over to NotBuiltYet().
 */
#include "combat/BounceProjModifier.h"

#include "core/CollisionLayer.h"
CLASS(BounceProjModifier, OrvikBehaviour, numberOfBounces, chanceToDieOnBounce, percentVelocityToLoseOnBounce,
      damageMultiplierOnBounce, usesAdditionalScreenShake, additionalScreenShake, useLayerLimit, layerLimit,
      ExplodeOnEnemyBounce, removeBulletScriptControl, suppressHitEffectsOnBounce, onlyBounceOffTiles,
      bouncesTrackEnemies, bounceTrackRadius, TrackEnemyChance);

void BounceProjModifier::HandleChanceToDie() { NotBuiltYet(); }
Vector2 BounceProjModifier::AdjustBounceVector(Projectile* source, Vector2 inVec, SpeculativeRigidbody* hitRigidbody) {
    return NotBuiltYet();
}
void BounceProjModifier::Bounce(Projectile* p, Vector2 bouncePos, SpeculativeRigidbody* otherRigidbody) {
    NotBuiltYet();
}
// Differs from the overload above in taking no place for the bounce.
void BounceProjModifier::Bounce(Projectile* p, SpeculativeRigidbody* otherRigidbody) { NotBuiltYet(); }
