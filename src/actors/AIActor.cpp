#include "actors/AIActor.h"

CLASS(AIActor, GameActor);

float AIActor::LocalDeltaTime() const { return NotBuiltYet(); }
Gun* AIActor::CurrentGun() const { return NotBuiltYet(); }
Transform* AIActor::GunPivot() const { return NotBuiltYet(); }
bool AIActor::SpriteFlipped() const { return NotBuiltYet(); }
Vector3 AIActor::SpriteDimensions() const { return NotBuiltYet(); }
