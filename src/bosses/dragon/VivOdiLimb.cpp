/*
 * Drives an arm's clip and its hand's sprite animation as one, and skips whichever is missing.
 */
#include "bosses/dragon/VivOdiLimb.h"

#include "actors/AIAnimator.h"
#include "bosses/dragon/VivOdiArmController.h"
#include "engine/anim/EngineAnimation.h"

void VivOdiLimb::Play(const std::string& armClip, const std::string& handAnimation) const {
    if (arm) arm->Play(armClip);
    if (hand) hand->PlayUntilCancelled(handAnimation);
}

bool VivOdiLimb::IsPlaying(const std::string& armClip, const std::string& handAnimation) const {
    // The slower of the two decides: the limb counts as playing until both have ended.
    return (arm && arm->IsPlaying(armClip)) || (hand && hand->IsPlaying(handAnimation));
}

VivOdiArmController* VivOdiLimb::Rest(const std::string& lastArmClip) const {
    constexpr float kEnd = 1000;
    if (hand) hand->EndAnimation();
    if (!arm) return nullptr;
    arm->Stop();
    // Sampling far past the end puts the joints in the final pose, provided the clip does not loop
    // and is shorter than 1000 seconds.
    if (const AnimationClip* clip = arm->GetClip(lastArmClip)) clip->Sample(arm->gameObject(), kEnd);
    return arm->GetComponent<VivOdiArmController>();
}
