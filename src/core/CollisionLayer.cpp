#include "core/CollisionLayer.h"

int CollisionMask::GetComplexEnemyVisibilityMask(bool canTargetPlayers, bool canTargetEnemies) {
    if (canTargetPlayers) return canTargetEnemies ? BothEnemyVisibilityMask : StandardEnemyVisibilityMask;
    return canTargetEnemies ? StandardPlayerVisibilityMask : WallOnlyEnemyVisibilityMask;
}
