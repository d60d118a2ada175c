#include "player/PlayerController.h"

void PlayerController::SetIsOnFire(bool value) { NotBuiltYet(); }
void PlayerController::IncreaseFire(float amount) { NotBuiltYet(); }
void PlayerController::IncreasePoison(float amount) { NotBuiltYet(); }
void PlayerController::TriggerHighStress(float duration) { NotBuiltYet(); }
