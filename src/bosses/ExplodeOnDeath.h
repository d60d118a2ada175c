#pragma once
#include "bosses/OnDeathBehavior.h"

class ExplosionData;

class ExplodeOnDeath : public OnDeathBehavior {
public:
    Ref<ExplosionData> explosionData;
    bool immuneToIBombApp = false;

    // A line of further explosions, towards the target or away from it.
    bool LinearChainExplosion = false;
    float ChainDuration = 1;
    float ChainDistance = 10;
    int ChainNumExplosions = 5;
    bool ChainIsReversed = false;
    Ref<GameObject> ChainTargetSprite;
    Ref<ExplosionData> LinearChainExplosionData;

protected:
    void OnTrigger(Vector2 dirVec) override;
};
