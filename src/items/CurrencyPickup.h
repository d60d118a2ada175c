#pragma once
#include "items/PickupObject.h"

// A coin.
class CurrencyPickup : public PickupObject {
public:
    int currencyValue = 1;
    std::string overrideBloopSpriteName;
    bool IsMetaCurrency = false;

    bool PreventPickup = false;  // while it flies from a hand

    void Pickup(PlayerController* player) override;
    // It can no longer be taken.
    void ForceSetPickedUp() { m_hasBeenPickedUp = true; }

private:
    bool m_hasBeenPickedUp = false;
};
