#include "player/PlayerController.h"

bool PlayerController::ArmorlessAnimations() const { return NotBuiltYet(); }
bool PlayerController::UseArmorlessAnim() const { return NotBuiltYet(); }
bool PlayerController::IsBackfacing() const { return NotBuiltYet(); }
std::string PlayerController::GetBaseAnimationName(Vector2 v, float gunAngle, bool invertThresholds,
                                                   bool forceTwoHands) {
    return NotBuiltYet();
}
std::string PlayerController::GetBaseAnimationSuffix(bool useCardinal) const { return NotBuiltYet(); }
int PlayerController::GetMirrorSpriteID() { return NotBuiltYet(); }
void PlayerController::ResetOverrideAnimationLibrary() { NotBuiltYet(); }
void PlayerController::HandleAnimationsV2(Vector2 lastNoZeroV, Vector2 lastCommandedDirection, float gunAngle) {
    NotBuiltYet();
}
void PlayerController::HandleFlipping(float gunAngle) { NotBuiltYet(); }
void PlayerController::HandleAnimations(Vector2 v, float gunAngle) { NotBuiltYet(); }
void PlayerController::AnimationCompleteDelegate(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    NotBuiltYet();
}
void PlayerController::HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame) {
    NotBuiltYet();
}
void PlayerController::HandleAttachedSpriteDepth(float gunAngle) { NotBuiltYet(); }
