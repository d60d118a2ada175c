#pragma once
#include "engine/Core.h"

class GameActor;
class Projectile;
class ProjectileModule;
class ProjectileVolleyData;

// Fires projectiles without a gun: the extra shots of items and of other projectiles.
namespace VolleyUtility {
void FireVolley(const ProjectileVolleyData* sourceVolley, Vector2 shootPoint, Vector2 aimDirection,
                GameActor* possibleOwner = nullptr, bool treatedAsNonProjectileForChallenge = false);
// The shot can be prepared before the owner's items change it.
void ShootSingleProjectile(ProjectileModule* mod, const ProjectileVolleyData* volley, Vector2 shootPoint,
                           float fireAngle, float chargeTime, GameActor* possibleOwner = nullptr,
                           bool treatedAsNonProjectileForChallenge = false,
                           const std::function<void(Projectile*)>& prepare = {});
// A fresh copy of the projectile.
Projectile* ShootSingleProjectile(Projectile* currentProjectile, Vector2 shootPoint, float fireAngle, bool inverted,
                                  GameActor* possibleOwner = nullptr);
}  // namespace VolleyUtility
