/*
 * Describes the dragon's gun attack in two steps: RECORD lists the members of one shot, and CLASS
 * lists the behavior's fields, among them attacks, a vector of those shots. A member added to the
 * shot struct has to be added to RECORD too if it is to be listed.
 */
#include "bosses/VivOdiGlockBehavior.h"

RECORD(VivOdiGlockBehaviorGlockAttack, preDelay, dir, bulletScript);
CLASS(VivOdiGlockBehavior, BasicAttackBehavior, shootPoint, mavroAnimation, aiAnimator, attacks);

std::string VivOdiGlockBehavior::AdditionalContrastParameter() const { return NotBuiltYet(); }
void VivOdiGlockBehavior::Start() { NotBuiltYet(); }
void VivOdiGlockBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult VivOdiGlockBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult VivOdiGlockBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void VivOdiGlockBehavior::EndContinuousUpdate() { NotBuiltYet(); }
