#pragma once
#include "items/PassiveItem.h"

// Items that do nothing themselves: others know them by their class.

// Announces what is yet to come; never found by chance.
class ContentTeaserItem : public PassiveItem {};
// Stands in for one missing part of any synergy.
class SynergyCompletionItem : public PassiveItem {};
// To be brought to the blacksmith.
class AncientPrimerItem : public PassiveItem {};
class AstralSlugItem : public PassiveItem {};
class ObsidianShellItem : public PassiveItem {};

// More chests, and better ones.
class AmazingChestAheadItem : public FlagItem<AmazingChestAheadItem, PassiveItem> {
public:
    static inline float ChestIncrementMultiplier = 1.5f;
};

ENUM(SpecialKeyItemSpecialKeyType, THIEVING_RAT_LAIR = 0);

// A key to something that no other opens.
class SpecialKeyItem : public PassiveItem {
public:
    using SpecialKeyType = SpecialKeyItemSpecialKeyType;

    SpecialKeyType keyType = SpecialKeyType::THIEVING_RAT_LAIR;

    void EnableEffect(PlayerController* player) override;
};
