/*
 * Lists the player and enemy tuning fields in CLASS; IsActive() and EachFrame() go to
 * NotBuiltYet().
 */
#include "world/TurboModeController.h"

CLASS(TurboModeController, Component, PlayerSpeedMultiplier, PlayerRollSpeedMultiplier, EnemyBulletSpeedMultiplier,
      EnemyMovementSpeedMultiplier, EnemyCooldownMultiplier, EnemyWakeTimeMultiplier, EnemyAnimSpeed);

bool TurboModeController::IsActive() { return NotBuiltYet(); }
void TurboModeController::EachFrame() { NotBuiltYet(); }
