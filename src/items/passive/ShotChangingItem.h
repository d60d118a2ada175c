#pragma once
#include "items/PassiveItem.h"

class BeamController;

// The base of items that change every shot of their holder.
class ShotChangingItem : public PassiveItem {
public:
    void EnableEffect(PlayerController* player) override;

protected:
    // While the item is held.
    virtual void ChangeProjectile(Projectile* projectile) = 0;
    virtual void ChangeBeam(BeamController* beam) {}

private:
    void PostProcessProjectile(Projectile* projectile, float effectChanceScale) { ChangeProjectile(projectile); }
    // A beam hits with the projectile that it carries.
    void PostProcessBeam(BeamController* beam);
};
