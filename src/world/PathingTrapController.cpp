/*
 * Ties the trap to TrapController and lists its fields by name: the damage and knockback values,
 * the animation names and the two sparks transforms.
 */
#include "world/PathingTrapController.h"

CLASS(PathingTrapController, TrapController, damage, ignoreInvulnerabilityFrames, knockbackStrength, hitsEnemies,
      enemyDamage, enemyKnockbackStrength, usesBloodyAnimation, bloodyAnimation, usesDirectionalAnimations,
      northAnimation, eastAnimation, southAnimation, westAnimation, usesDirectionalShadowAnimations, shadowAnimator,
      northShadowAnimation, eastShadowAnimation, southShadowAnimation, westShadowAnimation, pauseAnimationOnRest,
      Sparks_A, Sparks_B);
