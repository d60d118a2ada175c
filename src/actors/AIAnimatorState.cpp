#include "actors/AIAnimatorState.h"

void AIAnimatorState::Update(spkSpriteAnimator* spriteAnimator, float facingDirection) { NotBuiltYet(); }
