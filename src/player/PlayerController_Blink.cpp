#include "player/PlayerController.h"

void PlayerController::BlinkToPoint(Vector2 targetPoint) { NotBuiltYet(); }
bool PlayerController::CanBlinkToPoint(Vector2 point, Vector2 centerOffset) const { return NotBuiltYet(); }
void PlayerController::UpdateBlinkShadow(Vector2 delta, bool canWarpDirectly) { NotBuiltYet(); }
void PlayerController::ClearBlinkShadow() { NotBuiltYet(); }
Routine PlayerController::HandleBlinkBrindlecrest() { return NotBuiltYet(); }
void PlayerController::EndBlinkDodge() { NotBuiltYet(); }
Routine PlayerController::DestroyEnemyBulletsInCircleForDuration(Vector2 center, float radius, float duration) {
    return NotBuiltYet();
}
