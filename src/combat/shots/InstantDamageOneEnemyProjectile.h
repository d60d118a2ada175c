#pragma once
#include "combat/shots/InstantProjectile.h"

// Hurts one enemy without flying there: the one nearest to where the player aims.
class InstantDamageOneEnemyProjectile : public InstantProjectile {
public:
    bool DoesStickyFriction = false;
    float StickyFrictionDuration = 0.6f;

protected:
    void Move() override;

private:
    AIActor* ChooseEnemy() const;
    void ProcessEnemy(AIActor* enemy);
};
