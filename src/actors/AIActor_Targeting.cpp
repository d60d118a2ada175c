#include "actors/AIActor.h"

// A new choice of targets begins.
void AIActor::SetCanTargetPlayers(bool value) {
    PlayerTarget = nullptr;
    m_canTargetPlayers = value;
}

void AIActor::SetCanTargetEnemies(bool value) {
    PlayerTarget = nullptr;
    m_canTargetEnemies = value;
}

bool AIActor::OverrideHitEnemies() const { return NotBuiltYet(); }
void AIActor::SetOverrideHitEnemies(bool value) { NotBuiltYet(); }
bool AIActor::IsWorthShootingAt() const { return m_isWorthShootingAt.value_or(!IsHarmlessEnemy); }
SpeculativeRigidbody* AIActor::TargetRigidbody() const { return NotBuiltYet(); }
Vector2 AIActor::TargetVelocity() const { return NotBuiltYet(); }
float AIActor::DistanceToTarget() const { return NotBuiltYet(); }
bool AIActor::HasLineOfSightToTarget() const { return NotBuiltYet(); }
bool AIActor::HasLineOfSightToTargetFromPosition(Vector2 hypotheticalPosition) const { return NotBuiltYet(); }
bool AIActor::HasLineOfSightToRigidbody(const SpeculativeRigidbody* targetRigidbody) const { return NotBuiltYet(); }
float AIActor::DesiredCombatDistance() const { return NotBuiltYet(); }
