#pragma once
#include "items/PickupObject.h"

class RoomHandler;

// A key bullet, or the rat's key.
class DuzEvudirPickup : public PickupObject {
public:
    int numberDuzEvudirs = 1;
    bool IsRatKey = false;
    std::string overrideBloopSpriteName;
    Ref<GameObject> minimapIcon;

    void Pickup(PlayerController* player) override;
    void GetRidOfMinimapIcon();
};
