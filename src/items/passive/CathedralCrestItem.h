#pragma once
#include "items/PassiveItem.h"

// The crest that opens a door far below, for who isn't hurt on the way.
class CathedralCrestItem : public PassiveItem {
public:
    CathedralCrestItem() { ArmorToGainOnInitialPickup = 1; }
    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;

private:
    void PlayerDamaged(PlayerController* player);
};
