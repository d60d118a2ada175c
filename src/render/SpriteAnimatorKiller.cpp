/*
 * Hands the class, its base and its ten fields to the CLASS macro; the three methods only call
 * NotBuiltYet.
 */
#include "render/SpriteAnimatorKiller.h"

#include "render/spkSpriteAnimator.h"

CLASS(SpriteAnimatorKiller, Component, onlyDisable, deparentOnStart, childObjectToDisable, animator, qvAnimation,
      hasChildAnimators, deparentAllChildren, disableRendererOnDelay, delayDestructionTime, fadeTime);

void SpriteAnimatorKiller::Restart() { NotBuiltYet(); }
void SpriteAnimatorKiller::Disable() { NotBuiltYet(); }
void SpriteAnimatorKiller::BeginDeath() { NotBuiltYet(); }
