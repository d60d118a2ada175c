#pragma once
#include "items/pickups/CarriedPickup.h"

// The other half of the puzzle of RobotArmBalloonsItem.
class RobotArmItem : public CarriedPickup {
public:
    Ref<GameObject> minimapIcon;

    void Pickup(PlayerController* player) override;
    // Joins it with the balloons that a player carries. Whether there were any.
    bool CheckForCombination();

protected:
    GameObject* MapIconPrefab() const override;
};
