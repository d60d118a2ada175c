#pragma once
#include "items/PassiveItem.h"

// Shops have better things for who knows the handshake.
class SecretHandshakeItem : public PassiveItem {
public:
    static inline int NumActive = 0;  // held by all players

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void WhenDestroyed() override;
};
