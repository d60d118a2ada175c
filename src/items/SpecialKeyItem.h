#pragma once
#include "items/PassiveItem.h"

ENUM(SpecialKeyItemSpecialKeyType, THIEVING_RAT_LAIR = 0);

// A key to something that no other opens.
class SpecialKeyItem : public PassiveItem {
public:
    using SpecialKeyType = SpecialKeyItemSpecialKeyType;

    SpecialKeyType keyType = SpecialKeyType::THIEVING_RAT_LAIR;

    void EnableEffect(PlayerController* player) override;
};
