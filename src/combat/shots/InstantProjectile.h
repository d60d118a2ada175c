#pragma once
#include "combat/shots/Projectile.h"

// Strikes where it appears, and is gone.
class InstantProjectile : public Projectile {
public:
    bool DoesWhiteFlash = false;
    bool DoesCameraFlash = false;
    bool DoesAmbientVFX = false;  // around the place, for a time
    float AmbientVFXTime = 0;
    Ref<GameObject> AmbientVFX;
    float minTimeBetweenAmbientVFX = 0.1f;
    Ref<GameObject> DamagedEnemyVFX;

protected:
    void ShowStrike(Color flash);
    void Hurt(AIActor* enemy) const;
    void ShowDamage(AIActor* enemy) const;

private:
    static FreeRoutine HandleAmbientSpawnTime(Ref<GameObject> effect, Vector2 centerPoint, float remainingTime,
                                              float interval);
};
