#pragma once
#include "items/PassiveItem.h"

// Opens the way to its holder's past. It is seen as it is, not in the game's pixels, and no map shows it.
class BulletThatCanUndoThePast : public PassiveItem {
public:
    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void WhenStarted() override;
    void EachFrame() override;
};
