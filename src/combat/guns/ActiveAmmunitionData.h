#pragma once
#include "engine/Core.h"

class Gun;
class Projectile;

// Ammunition that an item loads into a gun for some shots.
class ActiveAmmunitionData : public Object {
public:
    int ShotsRemaining = 0;
    float DamageModifier = 1;
    float SpeedModifier = 1;
    float RangeModifier = 1;
    Event<void(Projectile* projectile, Gun* gun)> OnAmmoModification;

    void HandleAmmunition(Projectile* p, Gun* g);
};
