#pragma once
#include <array>

#include "engine/core/Enum.h"

// What a pixel collider is to the others; each sits on exactly one layer.
ENUM(CollisionLayer, PlayerHitBox = 0, PlayerCollider = 1, EnemyHitBox = 2, EnemyCollider = 3, Projectile = 4,
     LowObstacle = 5, HighObstacle = 6, Pickup = 7, BulletBlocker = 8, EnemyBlocker = 9, PlayerBlocker = 10,
     MovingPlatform = 11, BulletBreakable = 12, BeamBlocker = 13, TileBlocker = 14, EnemyBulletBlocker = 15, Trap = 16);

// Sets of layers: bit n stands for layer n.
namespace CollisionMask {
template <class... Layers>
constexpr int LayerToMask(Layers... layers) {
    return ((1 << static_cast<int>(layers)) | ...);
}

constexpr int None = 0;
constexpr int All = 0x7fffffff;
// What ends the sight of those who look for enemies, for players, for both, or only for walls.
constexpr int StandardPlayerVisibilityMask = LayerToMask(CollisionLayer::EnemyHitBox, CollisionLayer::EnemyCollider,
                                                         CollisionLayer::HighObstacle, CollisionLayer::BulletBlocker);
constexpr int StandardEnemyVisibilityMask =
    LayerToMask(CollisionLayer::PlayerHitBox, CollisionLayer::PlayerCollider, CollisionLayer::HighObstacle,
                CollisionLayer::BulletBlocker, CollisionLayer::EnemyBulletBlocker);
constexpr int BothEnemyVisibilityMask = StandardPlayerVisibilityMask | StandardEnemyVisibilityMask;
constexpr int WallOnlyEnemyVisibilityMask = LayerToMask(CollisionLayer::HighObstacle, CollisionLayer::BulletBlocker);

int GetComplexEnemyVisibilityMask(bool canTargetPlayers, bool canTargetEnemies);
}  // namespace CollisionMask

// Which layers touch which.
namespace CollisionLayerMatrix {
using enum CollisionLayer;
using CollisionMask::LayerToMask;

// By layer, in their order.
constexpr std::array kMasks = {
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

constexpr int GetMask(CollisionLayer layer) { return kMasks[static_cast<int>(layer)]; }
constexpr bool CanCollide(CollisionLayer a, CollisionLayer b) { return (GetMask(a) & LayerToMask(b)) != 0; }
}  // namespace CollisionLayerMatrix
