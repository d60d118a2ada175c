#pragma once
#include "items/PassiveItem.h"

// Lets its holder end a reload early with the right timing, and rewards it.
class CogOfBattleItem : public FlagItem<CogOfBattleItem, PassiveItem> {
public:
    float DamageMultiplier = 1.25f;

    // Of the item made last.
    static inline float ACTIVE_RELOAD_DAMAGE_MULTIPLIER = 1.25f;

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
    void WhenCreated() override;
};
