#pragma once
#include "run/MidGamePlayerData.h"

// What players have won on the floor of a saved run, but not taken yet, and what they have used up there.
class MidGameFloorData : public Object {
public:
    std::vector<MidGameGunData> guns;
    std::vector<MidGameActiveItemData> activeItems;
    std::vector<MidGamePassiveItemData> otherItems;
    std::vector<std::string> chests;  // as CachedChestData writes them
    std::vector<Vector2> usedUp;      // the places of such things

    // As its template is.
    void AddNew(const PickupObject* item);
    // With the state that it has.
    void Add(PickupObject* item);
    size_t ItemCount() const { return guns.size() + activeItems.size() + otherItems.size(); }
};
