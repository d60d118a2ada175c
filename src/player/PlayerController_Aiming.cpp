#include "player/PlayerController.h"

Vector3 PlayerController::DetermineAimPointInWorld() { return NotBuiltYet(); }
void PlayerController::HandleGunRotation(Vector2 aimPoint) { NotBuiltYet(); }
bool PlayerController::IsPushAutoAim() const { return NotBuiltYet(); }
void PlayerController::SetHighAccuracyAimMode(bool value) {
    if (value != m_highAccuracyAimMode) m_previousAimVector = {};
    m_highAccuracyAimMode = value;
}
