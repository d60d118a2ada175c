#pragma once
#include "combat/shots/InstantProjectile.h"

// Hurts all enemies of the room at once, and throws bullets back that can bounce.
class InstantlyDamageAllProjectile : public InstantProjectile {
public:
    // Each enemy becomes slower and recovers; the modifier is the speed of its time.
    bool DoesRadialSlow = false;
    float RadialSlowInTime = 0;
    float RadialSlowHoldTime = 1;
    float RadialSlowOutTime = 0.5f;
    float RadialSlowTimeModifier = 0.25f;

protected:
    void Move() override;

private:
    void ProcessEnemy(AIActor* enemy) const;
    void RepelProjectiles() const;
};
