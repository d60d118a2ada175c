/*
 * Chooses the layers that end an enemy's sight by whom it may target.
 */
#include "core/CollisionLayer.h"

int CollisionMask::GetComplexEnemyVisibilityMask(bool canTargetPlayers, bool canTargetEnemies) {
    // Also when it may target neither.
    if (!canTargetEnemies) return StandardEnemyVisibilityMask;
    return canTargetPlayers ? BothEnemyVisibilityMask : StandardPlayerVisibilityMask;
}
