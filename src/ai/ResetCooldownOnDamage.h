#pragma once
#include "engine/Core.h"

// Which waits end when the creature is hurt.
class ResetCooldownOnDamage : public Object {
public:
    bool Cooldown = true;
    bool AttackCooldown = false;
    bool GlobalCooldown = false;
    bool GroupCooldown = false;
    float ResetCooldown = 0;  // how long until that may happen again
};
