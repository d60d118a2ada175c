#pragma once
#include "items/PassiveItem.h"

class Gun;
class ProjectileModule;

// Guns fire the shots of their holder's other guns now and then.
class ProjectileRandomizerItem : public PassiveItem {
public:
    float OverallChanceToTakeEffect = 0.5f;
    float BeamShootDuration = 3;  // seconds

    // How much a gun counts in the choice: by its ammunition, of which good guns have less to give.
    static float GetQualityModifiedAmmo(const Gun& gun);
    // A shot of any of the player's guns, or the fallback, which counts as much as so much ammunition.
    static Projectile* GetRandomizerProjectileFromPlayer(PlayerController* player, Projectile* fallbackProjectile,
                                                         int fallbackAmmo);

    void EnableEffect(PlayerController* player) override;

private:
    static Gun* ChooseGun(const PlayerController& player, int fallbackAmmo);
    static Projectile* ShotOf(ProjectileModule* module, Projectile* fallback);
    Projectile* HandlePreFireProjectileModification(Gun* sourceGun, Projectile* sourceProjectile);
};
