#include "engine/audio/Audio.h"
#include "input/OrvikInput.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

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

void PlayerController::QueueSpecificAnimation(const std::string& animationName) {
    m_handlingQueuedAnimation = true;
    spriteAnimator()->AnimationCompleted.Add<&PlayerController::QueuedAnimationComplete>(this);
    spriteAnimator()->Play(animationName);
}

Routine PlayerController::PlayAniToOver(std::string aniName, std::function<void()> over) { return NotBuiltYet(); }

void PlayerController::SetOverridePlayerSwitchState(const std::string& value) {
    m_overridePlayerSwitchState = value;
    Audio::SetSwitch("CHR_Player", value.empty() ? ToText(characterIdentity) : value, gameObject());
}

// --- The pad ---

OrvikInput* PlayerController::OwnInput() const {
    return IsRemotePlayer() ? nullptr : OrvikInput::GetInstanceForPlayer(PlayerIDX);
}

void PlayerController::DoVibration(Vibration::Time time, Vibration::Strength strength) {
    if (OrvikInput* input = OwnInput()) input->DoVibration(time, strength);
}

void PlayerController::DoVibration(float time, Vibration::Strength strength) {
    if (OrvikInput* input = OwnInput()) input->DoVibration(time, strength);
}

void PlayerController::DoVibration(Vibration::Time time, Vibration::Strength largeMotor,
                                   Vibration::Strength smallMotor) {
    if (OrvikInput* input = OwnInput())
        input->DoVibration(time, Vibration::ConvertStrength(largeMotor), Vibration::ConvertStrength(smallMotor));
}

void PlayerController::DoSustainedVibration(Vibration::Strength strength) {
    if (OrvikInput* input = OwnInput()) input->DoSustainedVibration(strength);
}

void PlayerController::DoSustainedVibration(Vibration::Strength largeMotor, Vibration::Strength smallMotor) {
    if (OrvikInput* input = OwnInput())
        input->DoSustainedVibration(Vibration::ConvertStrength(largeMotor), Vibration::ConvertStrength(smallMotor));
}

void PlayerController::DoScreenShakeVibration(float time, float magnitude) {
    if (OrvikInput* input = OwnInput()) input->DoScreenShakeVibration(time, magnitude);
}

Routine PlayerController::HandleForcedMove(Vector2 targetPoint, bool axialX, bool axialY, float initialDelay,
                                           float maximumTime,
                                           std::vector<Ref<SpeculativeRigidbody>> passThroughRigidbodies) {
    return NotBuiltYet();
}
Routine PlayerController::HandleForceWalkInDirectionWhilePaused(DungeonDataDirection direction, float thresholdValue) {
    return NotBuiltYet();
}

void PlayerController::QueuedAnimationComplete(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    animator->AnimationCompleted.Remove<&PlayerController::QueuedAnimationComplete>(this);
    m_handlingQueuedAnimation = false;
}

void PlayerController::ReinitializeMovementRestrictors() {
    auto& restrictor = specRigidbody()->MovementRestrictor;
    restrictor = {};
    restrictor.Add<&PlayerController::RollPitMovementRestrictor>(this);
    if (GameManager::Instance()->CurrentGameType() == GameManager::GameType::COOP_2_PLAYER)
        restrictor.Add<&PlayerController::CameraBoundsMovementRestrictor>(this);
}

void PlayerController::CameraBoundsMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset,
                                                      IntVector2 pixelOffset, bool& validLocation) {
    NotBuiltYet();
}
