#pragma once
#include "items/SpentItem.h"

// Reveals the floor, and is gone.
class TombrelMapItem : public SpentItem {
protected:
    void Spend(PlayerController* player) override;
    std::string_view DropError() const override { return "IT SHOULD BE IMPOSSIBLE TO DROP MAPS."; }
};
