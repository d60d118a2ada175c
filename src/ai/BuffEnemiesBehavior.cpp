#include "ai/BuffEnemiesBehavior.h"

CLASS(BuffEnemiesBehavior, BasicAttackBehavior, SearchInterval, EnemiesToBuff, UsesBuffEffect, buffEffect, JamEnemies,
      SmallJamEffect, LargeJamEffect, BuffAnimation, BuffVfx);

void BuffEnemiesBehavior::Start() { NotBuiltYet(); }
void BuffEnemiesBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult BuffEnemiesBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult BuffEnemiesBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void BuffEnemiesBehavior::EndContinuousUpdate() { NotBuiltYet(); }
void BuffEnemiesBehavior::OnActorPreDeath() { NotBuiltYet(); }
void BuffEnemiesBehavior::BuffEnemy(AIActor* enemy) { NotBuiltYet(); }
void BuffEnemiesBehavior::UnbuffEnemy(AIActor* enemy) { NotBuiltYet(); }
bool BuffEnemiesBehavior::IsGoodBuffTarget(const AIActor* enemy) const { return NotBuiltYet(); }
