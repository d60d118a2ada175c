#pragma once
#include "items/PassiveItem.h"

// Chests are no mimics any more.
class MimicRingItem : public FlagItem<MimicRingItem, PassiveItem> {
public:
    void EnableEffect(PlayerController* player) override;
};
