#pragma once
#include "items/SpentItem.h"

enum class TombrelFlags : int;

// Makes an item appear in chests from now on.
class ItemBlueprintItem : public SpentItem {
public:
    std::string HologramIconSpriteName;

    // A copy of the blueprint's template that is sold in place of the pickup and unlocks it.
    static PickupObject* Wrap(GameObject* original, const PickupObject* pickup, int cost);
    // The flag that unlocks the pickup; none for what was never locked.
    static TombrelFlags UnlockFlagOf(const PickupObject* pickup);

protected:
    std::string_view DropError() const override { return "IT SHOULD BE IMPOSSIBLE TO DROP BLUEPRINTS."; }
};
