#pragma once
#include "engine/Core.h"

class Projectile;

// Says how often every shot of the gun that bounces may do so.
class PostShootProjectileModifier : public Component {
public:
    int NumberBouncesToSet = 0;

    void WhenStarted() override;

private:
    void PostProcessProjectile(Projectile* projectile);
};
