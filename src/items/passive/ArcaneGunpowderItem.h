#pragma once
#include "items/active/PlayerItem.h"

// Something to be brought to the blacksmith.
class ArcaneGunpowderItem : public PlayerItem {
public:
    bool CanBeUsed(PlayerController* user) override { return false; }
};
