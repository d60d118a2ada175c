#include "ai/CompanionFollowPlayerBehavior.h"

CLASS(CompanionFollowPlayerBehavior, MovementBehaviorBase, PathInterval, DisableInCombat, IdealRadius, CatchUpRadius,
      CatchUpAccelTime, CatchUpSpeed, CatchUpMaxSpeed, CatchUpAnimation, CatchUpOutAnimation, IdleAnimations,
      CanRollOverPits, RollAnimation);

void CompanionFollowPlayerBehavior::Start() { NotBuiltYet(); }
void CompanionFollowPlayerBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult CompanionFollowPlayerBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult CompanionFollowPlayerBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void CompanionFollowPlayerBehavior::EndContinuousUpdate() { NotBuiltYet(); }
void CompanionFollowPlayerBehavior::CatchUpMovementModifier(Vector2& voluntaryVelocity, Vector2& involuntaryVelocity) {
    NotBuiltYet();
}
