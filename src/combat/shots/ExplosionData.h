#pragma once
#include "engine/Core.h"
#include "view/ScreenShakeSettings.h"

class GameActorFreezeEffect;
class SpeculativeRigidbody;

// What an explosion does. Who holds one may change it for all others that do. Radii are in units, times in seconds.
class ExplosionData : public Object {
public:
    bool useDefaultExplosion = false;
    bool doDamage = true;
    bool forceUseThisRadius = false;
    float damageRadius = 4.5f;
    float damageToPlayer = 0.5f;
    float damage = 25;
    bool breakSecretWalls = false;
    float secretWallsRadius = 4.5f;
    bool forcePreventSecretWallDamage = false;
    bool doDestroyProjectiles = true;
    bool doForce = true;
    float pushRadius = 6;
    float force = 100;
    float debrisForce = 50;
    bool preventPlayerForce = false;
    float explosionDelay = 0.1f;
    bool usesComprehensiveDelay = false;
    float comprehensiveDelay = 0;
    Ref<GameObject> effect;
    bool doScreenShake = true;
    ScreenShakeSettings ss;
    bool doStickyFriction = true;
    bool doExplosionRing = true;
    bool isFreezeExplosion = false;
    float freezeRadius = 5;
    Ref<GameActorFreezeEffect> freezeEffect;
    bool playDefaultSFX = true;
    bool IsChandelierExplosion = false;
    bool rotateEffectToNormal = false;
    std::vector<Ref<SpeculativeRigidbody>> ignoreList;
    Ref<const Object> attacker;  // of the next explosion: from whom some things are safe
    Ref<GameObject> overrideRangeIndicatorEffect;

    // The effect may say how far it reaches.
    float GetDefinedDamageRadius() const;
    // All but the delays and the exceptions; the list of bodies to ignore begins anew.
    void CopyFrom(const ExplosionData* source);
};
