/*
 * Registers the roll attack with all its settings: the angles, speed and number of bounces, the
 * script for collisions and the particle trail. The five behaviour overrides go to NotBuiltYet.
 */
#include "bosses/DorezAzuvuvUzavaRollBehavior.h"

CLASS(DorezAzuvuvUzavaRollBehavior, BasicAttackBehavior, startingAngles, rollSpeed, numBounces, collisionBulletScript,
      trailParticleSystem);

void DorezAzuvuvUzavaRollBehavior::Start() { NotBuiltYet(); }
void DorezAzuvuvUzavaRollBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult DorezAzuvuvUzavaRollBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult DorezAzuvuvUzavaRollBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void DorezAzuvuvUzavaRollBehavior::EndContinuousUpdate() { NotBuiltYet(); }
