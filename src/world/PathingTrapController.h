/*
 * Adds the settings of a moving trap to TrapController. Enemies have their own damage and
 * knockback values, and the bloody, directional and shadow animation names each come with a switch
 * of their own.
 */
#pragma once
#include "world/TrapController.h"

class spkSpriteAnimator;

// A trap that runs along a path of its room and hurts what it meets.
class PathingTrapController : public TrapController {
public:
    float damage = 0;
    bool ignoreInvulnerabilityFrames = false;
    float knockbackStrength = 0;
    bool hitsEnemies = false;
    float enemyDamage = 0;
    float enemyKnockbackStrength = 0;
    bool usesBloodyAnimation = false;
    // Empty until set; usesBloodyAnimation is its switch.
    std::string bloodyAnimation;
    bool usesDirectionalAnimations = false;
    std::string northAnimation;
    std::string eastAnimation;
    std::string southAnimation;
    std::string westAnimation;
    bool usesDirectionalShadowAnimations = false;
    Ref<spkSpriteAnimator> shadowAnimator;
    std::string northShadowAnimation;
    std::string eastShadowAnimation;
    std::string southShadowAnimation;
    std::string westShadowAnimation;
    // The one switch here that starts out true.
    bool pauseAnimationOnRest = true;
    Ref<Transform> Sparks_A;
    Ref<Transform> Sparks_B;
};
