/*
 * Picks an action's clip and art angle afresh for the current facing.
 */
#include "actors/AIAnimatorState.h"

#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

void AIAnimatorState::Update(spkSpriteAnimator* spriteAnimator, float facingDirection) {
    const DirectionalAnimationInfo* info =
        DirectionalAnimation ? DirectionalAnimation->GetInfo(facingDirection, true) : nullptr;
    // An action without a directional animation keeps its clip.
    if (!info) return;
    AnimationClip = spriteAnimator->GetClipByNameVerbose(info->name);
    ArtAngle = info->artAngle;
}
