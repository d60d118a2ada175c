#pragma once
#include "engine/core/Asset.h"

class PickupObject;

struct ProceduralChestItem {
    Ref<PickupObject> item;
    float chance = 0;
};

// A short list of what may be in a chest.
class ProceduralChestContents : public Asset {
public:
    std::vector<ProceduralChestItem> items;

    // For a value from 0 to 1. Null without items.
    PickupObject* GetItem(float val) const;
};
