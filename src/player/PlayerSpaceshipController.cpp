#include "player/PlayerSpaceshipController.h"

CLASS(PlayerSpaceshipController, PlayerController, PaletteTex, LaserShootPoints, TimefallCorpseLibrary, LaserACooldown,
      MissileCooldown);

void PlayerSpaceshipController::ResurrectFromBossKill() { NotBuiltYet(); }
void PlayerSpaceshipController::Die(Vector2 finalDamageDirection) { NotBuiltYet(); }
std::string PlayerSpaceshipController::GetBaseAnimationName(Vector2 v, float gunAngle, bool invertThresholds,
                                                            bool forceTwoHands) {
    return NotBuiltYet();
}
void PlayerSpaceshipController::WhenStarted() { NotBuiltYet(); }
void PlayerSpaceshipController::EachFrame() { NotBuiltYet(); }
Vector2 PlayerSpaceshipController::HandlePlayerInput() { return NotBuiltYet(); }
void PlayerSpaceshipController::PlayBrindlecrestAnimation(Vector2 direction) { NotBuiltYet(); }
