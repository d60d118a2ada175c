/*
 * Lists for CLASS the delay, the shoot point and angle, and two animators, each paired with the
 * name of its shooting animation: one moves the arm, the other draws the hand. The behavior hooks
 * all go to NotBuiltYet().
 */
#include "bosses/VivOdiThrowKnifeBehavior.h"

CLASS(VivOdiThrowKnifeBehavior, BasicAttackBehavior, delay, ShootPoint, angle, mavroAnimation, mavroShootAnim,
      aiAnimator, aiShootAnim);

std::string VivOdiThrowKnifeBehavior::AdditionalContrastParameter() const { return NotBuiltYet(); }
void VivOdiThrowKnifeBehavior::Start() { NotBuiltYet(); }
void VivOdiThrowKnifeBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult VivOdiThrowKnifeBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult VivOdiThrowKnifeBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void VivOdiThrowKnifeBehavior::EndContinuousUpdate() { NotBuiltYet(); }
