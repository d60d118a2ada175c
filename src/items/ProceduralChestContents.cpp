/*
 * Picks a chest item by weight, from a value the caller has drawn.
 */
#include "items/ProceduralChestContents.h"

#include "items/PickupObject.h"

RECORD(ProceduralChestItem, item, chance);
CLASS(ProceduralChestContents, Asset, items);

PickupObject* ProceduralChestContents::GetItem(float val) const {
    float sum = 0, total = 0;
    for (const ProceduralChestItem& entry : items) sum += entry.chance;
    for (const ProceduralChestItem& entry : items) {
        total += entry.chance;
        // With chances 1 and 3 the running shares are 0.25 and 1, so 0.2 gives the first item and
        // 0.5 the second.
        if (total / sum > val) return entry.item;
    }
    // Reached with a value of 1, which no share exceeds, or when the chances add up to zero.
    return items.empty() ? nullptr : items.back().item.Get();
}
