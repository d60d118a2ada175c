#include "core/CollisionLayer.h"

using enum CollisionLayer;
using CollisionMask::LayerToMask;

int CollisionMask::GetComplexEnemyVisibilityMask(bool canTargetPlayers, bool canTargetEnemies) {
    if (canTargetPlayers) return canTargetEnemies ? BothEnemyVisibilityMask : StandardEnemyVisibilityMask;
    return canTargetEnemies ? StandardPlayerVisibilityMask : WallOnlyEnemyVisibilityMask;
}

namespace {
// By layer, in their order.
constexpr int kCollisionMatrix[] = {
    LayerToMask(EnemyHitBox, EnemyCollider, Projectile, Pickup, Trap),
    LayerToMask(EnemyHitBox, EnemyCollider, LowObstacle, HighObstacle, PlayerBlocker, MovingPlatform),
    LayerToMask(PlayerHitBox, PlayerCollider, Projectile, Trap),
    LayerToMask(PlayerHitBox, PlayerCollider, LowObstacle, HighObstacle, EnemyBlocker, MovingPlatform),
    LayerToMask(PlayerHitBox, EnemyHitBox, HighObstacle, BulletBlocker, BulletBreakable, EnemyBulletBlocker),
    LayerToMask(PlayerCollider, EnemyCollider, LowObstacle, HighObstacle),
    LayerToMask(PlayerCollider, EnemyCollider, Projectile, LowObstacle, HighObstacle),
    LayerToMask(PlayerHitBox, MovingPlatform),
    LayerToMask(Projectile),
    LayerToMask(EnemyCollider),
    LayerToMask(PlayerCollider),
    LayerToMask(PlayerCollider, EnemyCollider, Pickup),
    LayerToMask(Projectile),
    CollisionMask::None,
    CollisionMask::None,
    LayerToMask(Projectile),
    LayerToMask(PlayerHitBox, EnemyHitBox),
};
}  // namespace

int CollisionLayerMatrix::GetMask(CollisionLayer layer) { return kCollisionMatrix[static_cast<int>(layer)]; }

bool CollisionLayerMatrix::CanCollide(CollisionLayer a, CollisionLayer b) { return (GetMask(a) & LayerToMask(b)) != 0; }
