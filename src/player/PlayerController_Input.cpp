#include "player/PlayerController.h"

PlayerInputState PlayerController::CurrentInputState() const { return NotBuiltYet(); }
bool PlayerController::AcceptingNonMotionInput() const { return NotBuiltYet(); }
void PlayerController::ClearAllInputOverrides() {
    m_disableInput.ClearOverrides();
    m_inputState = PlayerInputState::AllInput;
}

Vector2 PlayerController::NonZeroLastCommandedDirection() const {
    return m_playerCommandedDirection == Vector2() ? m_lastNonzeroCommandedDirection : m_playerCommandedDirection;
}

Vector2 PlayerController::AdjustInputVector(Vector2 rawInput, float cardinalMagnetAngle, float ordinalMagnetAngle) {
    return NotBuiltYet();
}
Vector2 PlayerController::HandlePlayerInput() { return NotBuiltYet(); }
Vector2 PlayerController::HandleBaseAction(Vector2 v) { return NotBuiltYet(); }
void PlayerController::HandleAcceptingNonMotionInputAction(OrvikInput* input) { NotBuiltYet(); }
void PlayerController::RecordStickRollDirection() { NotBuiltYet(); }
void PlayerController::HandleToggleMiniMapAction() { NotBuiltYet(); }
bool PlayerController::IsFunctionKeyCanInteract() const { return NotBuiltYet(); }
