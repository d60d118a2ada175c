#pragma once
#include "items/PassiveItem.h"

// Broken chests give items after all.
class ChestBrokenImprovementItem : public FlagItem<ChestBrokenImprovementItem, PassiveItem> {
public:
    float ChanceForPickupQuality = 0;
    float ChanceForMinusOneQuality = 0.5f;
    float ChanceForEqualQuality = 0.45f;
    float ChanceForPlusOneQuality = 0.05f;

    // As parts of their sum, of the item taken last.
    static inline float PickupQualChance = 0;
    static inline float MinusOneQualChance = 0.5f;
    static inline float EqualQualChance = 0.45f;
    static inline float PlusQualChance = 0.05f;

    void EnableEffect(PlayerController* player) override;
};
