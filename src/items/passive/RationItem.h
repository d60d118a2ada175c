#pragma once
#include "items/active/PlayerItem.h"

// Heals, by itself when its holder would die.
class RationItem : public PlayerItem {
public:
    float healingAmount = 2;
    Ref<GameObject> healVFX;

    bool CanBeUsed(PlayerController* user) override;
    void DoHealOnDeath(PlayerController* user) { DoEffect(user); }

protected:
    void DoEffect(PlayerController* user) override;
};
