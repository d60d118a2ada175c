#pragma once
#include "combat/shots/Projectile.h"

// Follows the aim of its player.
class InputGuidedProjectile : public Projectile {
public:
    float trackingSpeed = 45;  // degrees a second
    float dumbfireTime = 0;    // seconds before it follows

    // Where its player wants a shot to fly that is at this place.
    static Vector2 WantedDirection(const PlayerController& shooter, Vector2 place);

protected:
    void Move() override;

private:
    float m_dumbfireTimer = 0;
};
