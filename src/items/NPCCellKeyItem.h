#pragma once
#include "items/PickupObject.h"

// The key to a caged character's cell.
class NPCCellKeyItem : public PickupObject {
public:
    Ref<GameObject> minimapIcon;

    bool IsBeingDestroyed = false;  // while it falls into a pit

    void Pickup(PlayerController* player) override;
    // Its carrier has put it down: it can be taken again.
    void DropLogic();
    void RegisterMinimapIcon();
    void GetRidOfMinimapIcon();
};
