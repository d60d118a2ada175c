#include "combat/Projectile.h"

#include "actors/GameActor.h"
#include "bulletscript/BulletScriptBehavior.h"

CLASS(Projectile, OrvikBehaviour, shouldRotate, ForceBlackBullet);

float Projectile::LocalDeltaTime() const { return NotBuiltYet(); }
void Projectile::BecomeBlackBullet() { NotBuiltYet(); }
