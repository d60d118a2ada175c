#pragma once
#include "bulletscript/Bullet.h"

// For patterns that come from all sides.
class FallingRing : public Orvik::BulletScript::Script {
protected:
    // Bullets come up around the player, stand there for a moment, and fall to where he stood. At walls none comes.
    void ShowRing(const std::string& bullet, int count, float distance);
};
