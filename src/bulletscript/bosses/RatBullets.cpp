/*
 * Takes away, step by step, what can stop a projectile: each wider function calls the narrower one
 * first, so a change to PassObstacles reaches all three. They need a projectile with a rigid body.
 */
#include "bulletscript/bosses/RatBullets.h"

#include "combat/shots/Projectile.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"

void RatBullets::PassObstacles(Projectile& projectile) {
    projectile.specRigidbody()->AddCollisionLayerIgnoreOverride(
        CollisionMask::LayerToMask(CollisionLayer::HighObstacle, CollisionLayer::LowObstacle));
}

void RatBullets::PassWalls(Projectile& projectile) {
    PassObstacles(projectile);
    projectile.specRigidbody()->CollideWithTileMap = false;
}

void RatBullets::PassAll(Projectile& projectile) {
    PassWalls(projectile);
    projectile.BulletScriptSettings.surviveRigidbodyCollisions = true;
}
