/*
 * Registers the slam attack with its trap count and its animation as the listed fields. The slam
 * and the four behaviour overrides each consist of a call to NotBuiltYet.
 */
#include "bosses/BossFinalBulletVazerSlamBehavior.h"

CLASS(BossFinalBulletVazerSlamBehavior, BasicAttackBehavior, numTraps, anim);

void BossFinalBulletVazerSlamBehavior::Slam() { NotBuiltYet(); }
void BossFinalBulletVazerSlamBehavior::Start() { NotBuiltYet(); }
BehaviorResult BossFinalBulletVazerSlamBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult BossFinalBulletVazerSlamBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void BossFinalBulletVazerSlamBehavior::EndContinuousUpdate() { NotBuiltYet(); }
