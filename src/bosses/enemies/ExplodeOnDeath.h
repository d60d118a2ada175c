#pragma once
#include "bosses/common/OnDeathBehavior.h"

class ExplosionData;

// Explodes when its enemy dies.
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

private:
    // Of the further explosions. What lies in a wall or behind one gives way to the last place before it.
    std::vector<Vector2> ChainPlaces() const;
    float ChainTime(int index) const;
    // Goes on without the enemy.
    void StartChain() const;
    static FreeRoutine ExplodeChain(Ref<ExplosionData> explosion, std::vector<Vector2> places, std::vector<float> times,
                                    std::vector<Ref<GameObject>> targets);
    std::vector<Ref<GameObject>> ShowChainTargets(const std::vector<Vector2>& places) const;
};
