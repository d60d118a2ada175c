#pragma once
#include "items/PassiveItem.h"

// Reveals the floor, and is gone.
class TombrelMapItem : public PassiveItem {
public:
    void Pickup(PlayerController* player) override;
};
