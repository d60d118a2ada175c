#pragma once

class AIActor;

// What enemies share that grab players.
namespace EnemyGrip {
// Clears the bullets around the enemy, so that nobody is hit while it happens.
void ForceBlank(const AIActor& enemy, float radius = 5, float timeAtMaxRadius = 0.65f);
}  // namespace EnemyGrip
