#pragma once
#include "core/OrvikBehaviour.h"

// The base of deaths in which a boss stands still and bursts, first in small explosions and then in big ones.
class BurstingDeath : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> explosionVfx;
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;
    std::vector<Ref<GameObject>> bigExplosionVfx;
    float bigExplosionMidDelay = 0.3f;
    int bigExplosionCount = 10;

    void WhenStarted() override;

protected:
    // The boss has stopped.
    virtual void BeginDeath() = 0;
    // All explosions, somewhere on its body and up to so much higher. Ends early when the boss is gone.
    static FreeRoutine Burst(Ref<BurstingDeath> self, float height, float spread = 0);
    void StandStill();

private:
    void HandlePreDeath(Vector2 direction);
};
