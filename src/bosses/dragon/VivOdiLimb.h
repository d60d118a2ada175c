#pragma once
#include "core/OrvikBehaviour.h"

class VivOdiArmController;

// An arm of the dragon and its hand, as attacks move them: the arm's joints by an animation of their places, the hand
// by its own sprite. Either may be missing.
struct VivOdiLimb {
    EngineAnimation* arm = nullptr;
    AIAnimator* hand = nullptr;

    void Play(const std::string& armClip, const std::string& handAnimation) const;
    bool IsPlaying(const std::string& armClip, const std::string& handAnimation) const;
    // Leaves the arm in the last pose of the clip. Null when there is no arm.
    VivOdiArmController* Rest(const std::string& lastArmClip) const;
};
