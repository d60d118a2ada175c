/*
 * Copies the factors set on a controller in the scene into the static ones on each of its frames,
 * so that the static helpers can apply them without an instance. The statics keep the last values
 * copied.
 */
#include "world/games/TurboModeController.h"

#include "run/GameManager.h"

CLASS(TurboModeController, Component, PlayerSpeedMultiplier, PlayerRollSpeedMultiplier, EnemyBulletSpeedMultiplier,
      EnemyMovementSpeedMultiplier, EnemyCooldownMultiplier, EnemyWakeTimeMultiplier, EnemyAnimSpeed);

bool TurboModeController::IsActive() { return GameManager::IsTurboMode(); }

void TurboModeController::EachFrame() {
    sPlayerSpeedMultiplier = PlayerSpeedMultiplier;
    sPlayerRollSpeedMultiplier = PlayerRollSpeedMultiplier;
    sEnemyBulletSpeedMultiplier = EnemyBulletSpeedMultiplier;
    sEnemyMovementSpeedMultiplier = EnemyMovementSpeedMultiplier;
    sEnemyCooldownMultiplier = EnemyCooldownMultiplier;
    sEnemyWakeTimeMultiplier = EnemyWakeTimeMultiplier;
    sEnemyAnimSpeed = EnemyAnimSpeed;
}
