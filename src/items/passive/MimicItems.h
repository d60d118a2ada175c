#pragma once
#include "items/PassiveItem.h"

// Chests are all mimics, but open.
class MimicToothNecklaceItem : public FlagItem<MimicToothNecklaceItem, PassiveItem> {
public:
    void EnableEffect(PlayerController* player) override;
};

// Chests are no mimics any more.
class MimicRingItem : public FlagItem<MimicRingItem, PassiveItem> {
public:
    void EnableEffect(PlayerController* player) override;
};
