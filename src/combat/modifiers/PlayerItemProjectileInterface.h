#pragma once
#include "engine/Core.h"

class PlayerController;
class Projectile;

// What an item fires for a player.
struct PlayerItemProjectileInterface {
    bool UseCurrentGunProjectile = true;
    Ref<Projectile> SpecifiedProjectile;

    // Null when there is none.
    Projectile* GetProjectile(PlayerController* targetPlayer) const;
};
