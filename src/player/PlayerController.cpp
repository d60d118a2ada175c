#include "player/PlayerController.h"

CLASS(PlayerController, GameActor);

Gun* PlayerController::CurrentGun() const { return NotBuiltYet(); }
Transform* PlayerController::GunPivot() const { return NotBuiltYet(); }
bool PlayerController::SpriteFlipped() const { return NotBuiltYet(); }
Vector3 PlayerController::SpriteDimensions() const { return NotBuiltYet(); }
