#pragma once
#include "items/PassiveItem.h"

// Is used up as it is taken: nobody ever holds it.
class SpentItem : public PassiveItem {
public:
    void Pickup(PlayerController* player) override;
    // Says what a fault that is, and drops it.
    DebrisObject* Drop(PlayerController* player) override;

protected:
    virtual void Spend(PlayerController* player) {}
    virtual std::string_view DropError() const = 0;
};
