#pragma once
#include "items/PassiveItem.h"

// Makes an item appear in chests from now on.
class ItemBlueprintItem : public PassiveItem {
public:
    std::string HologramIconSpriteName;
};
