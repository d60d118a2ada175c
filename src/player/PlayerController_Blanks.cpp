#include "player/PlayerController.h"

void PlayerController::SetBlanks(int value) { NotBuiltYet(); }
void PlayerController::DoConsumableBlank() { NotBuiltYet(); }
void PlayerController::ForceConsumableBlank() { NotBuiltYet(); }
void PlayerController::ForceBlank(float overrideRadius, float overrideTimeAtMaxRadius, bool silent, bool breaksWalls,
                                  std::optional<Vector2> overrideCenter, bool breaksObjects, float overrideForce) {
    NotBuiltYet();
}
void PlayerController::HandleBlankAction() { NotBuiltYet(); }
