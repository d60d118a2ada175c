#pragma once
#include "actors/DirectionalAnimation.h"

class spkSpriteAnimationClip;
class spkSpriteAnimator;

enum class AIAnimatorStateEndType : int { UntilCancelled = 0, UntilFinished = 1, Duration = 2, DurationOrFinished = 3 };

// An action animation on its way, as it was asked for.
struct AIAnimatorState {
    using StateEndType = AIAnimatorStateEndType;

    std::string Name;
    Ref<::DirectionalAnimation> DirectionalAnimation;  // null when a plain clip was asked for
    Ref<spkSpriteAnimationClip> AnimationClip;
    StateEndType EndType = StateEndType::UntilCancelled;
    float Timer = 0;             // seconds left
    float WarpClipDuration = 0;  // above 0, the time that the whole clip takes
    float ArtAngle = 0;
    bool SuppressHitStates = false;
    std::string OverrideHitStateName;

    // Takes the clip for the facing.
    void Update(spkSpriteAnimator* spriteAnimator, float facingDirection);
};
