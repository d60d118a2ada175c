/*
 * Declares a projectile with a gravity of its own, whose height follows from a timer and isn't
 * stored.
 */
#pragma once
#include "combat/shots/Projectile.h"

// Falls down and becomes an enemy.
class SpawningProjectile : public Projectile {
public:
    float startingHeight = 1;
    float gravity = -10;
    std::string enemyGuid;

    void WhenStarted() override;

protected:
    void Move() override;

private:
    void BecomeEnemy();

    float m_kinematicTimer = 0;
};
