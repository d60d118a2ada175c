#pragma once
#include "items/PassiveItem.h"

// Shops have better things for who knows the handshake.
class SecretHandshakeItem : public PassiveItem {
public:
    static inline int NumActive = 0;  // held by all players
    // For draws from a shop's table: better things weigh more while anybody has it.
    static std::function<float(GameObject* object, float weight)> ShopWeights();

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
};
