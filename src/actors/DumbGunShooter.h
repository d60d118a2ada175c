#pragma once
#include "actors/GameActor.h"

class GunInventory;

// A prop that fires one gun for ever, to the right.
class DumbGunShooter : public GameActor {
public:
    Ref<Gun> gunToUse;
    float continueShootTime = 0;  // of a burst; single shots unless positive
    float shootPauseTime = 0;
    // Of the gun's usual spread.
    bool overridesInaccuracy = true;
    float inaccuracyFraction = 0;

    Gun* CurrentGun() const override;
    Transform* GunPivot() const override { return transform(); }
    bool SpriteFlipped() const override { return false; }
    Vector3 SpriteDimensions() const override { return {1, 1, 1}; }

    void WhenStarted() override;
    void WhenEnabled() override;

private:
    Routine Shoot();

    Ref<GunInventory> m_inventory;
};
