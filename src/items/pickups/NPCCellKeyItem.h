/*
 * Declares a carried pickup with its own icon and sound that also looks for a taker each frame.
 */
#pragma once
#include "items/pickups/CarriedPickup.h"

// The key to a caged character's cell.
class NPCCellKeyItem : public CarriedPickup {
public:
    Ref<GameObject> minimapIcon;

    void Pickup(PlayerController* player) override;
    // Still bound by the base's conditions: nothing is shown while the key is carried.
    void RegisterMinimapIcon() { ShowMapIcon(); }
    void GetRidOfMinimapIcon() { HideMapIcon(); }

    void EachFrame() override;

protected:
    std::string PickupSound() const override { return "Play_OBJ_goldkey_pickup_01"; }
    GameObject* MapIconPrefab() const override;
};
