#include "player/PlayerController.h"

void PlayerController::ForceMoveToPoint(Vector2 targetPosition, float initialDelay, float maximumTime) {
    NotBuiltYet();
}
void PlayerController::ForceMoveInDirectionUntilThreshold(
    Vector2 direction, float axialThreshold, float initialDelay, float maximumTime,
    const std::vector<SpeculativeRigidbody*>& passThroughRigidbodies) {
    NotBuiltYet();
}
void PlayerController::ForceWalkInDirectionWhilePaused(DungeonDataDirection direction, float thresholdValue) {
    NotBuiltYet();
}
void PlayerController::ForceStaticFaceDirection(Vector2 direction) { NotBuiltYet(); }
void PlayerController::ForceIdleFacePoint(Vector2 direction, bool quadrantize) { NotBuiltYet(); }
void PlayerController::QueueSpecificAnimation(const std::string& animationName) { NotBuiltYet(); }
Routine PlayerController::PlayAniToOver(std::string aniName, std::function<void()> over) { return NotBuiltYet(); }
void PlayerController::SetOverridePlayerSwitchState(const std::string& value) { NotBuiltYet(); }
void PlayerController::DoVibration(Vibration::Time time, Vibration::Strength strength) { NotBuiltYet(); }
void PlayerController::DoVibration(float time, Vibration::Strength strength) { NotBuiltYet(); }
void PlayerController::DoVibration(Vibration::Time time, Vibration::Strength largeMotor,
                                   Vibration::Strength smallMotor) {
    NotBuiltYet();
}
void PlayerController::DoSustainedVibration(Vibration::Strength strength) { NotBuiltYet(); }
void PlayerController::DoSustainedVibration(Vibration::Strength largeMotor, Vibration::Strength smallMotor) {
    NotBuiltYet();
}
void PlayerController::DoScreenShakeVibration(float time, float magnitude) { NotBuiltYet(); }
Routine PlayerController::HandleForcedMove(Vector2 targetPoint, bool axialX, bool axialY, float initialDelay,
                                           float maximumTime,
                                           std::vector<Ref<SpeculativeRigidbody>> passThroughRigidbodies) {
    return NotBuiltYet();
}
Routine PlayerController::HandleForceWalkInDirectionWhilePaused(DungeonDataDirection direction, float thresholdValue) {
    return NotBuiltYet();
}
void PlayerController::QueuedAnimationComplete(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    NotBuiltYet();
}
void PlayerController::ReinitializeMovementRestrictors() { NotBuiltYet(); }
void PlayerController::CameraBoundsMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset,
                                                      IntVector2 pixelOffset, bool& validLocation) {
    NotBuiltYet();
}
