#include "player/PlayerController.h"

#include "player/PlayerStats.h"

void PlayerController::EachFrame() { NotBuiltYet(); }
void PlayerController::EachFrameLate() { NotBuiltYet(); }
float PlayerController::DustUpMultiplier() const { return stats->MovementSpeed() / m_startingMovementSpeed; }
bool PlayerController::IsFlying() const { return NotBuiltYet(); }
