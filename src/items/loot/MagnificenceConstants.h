#pragma once
#include "items/PickupObject.h"

// Magnificence is the worth of what players have found. The more of it there is, the less likely are more good things.
struct MagnificenceConstants {
    using ItemQuality = PickupObjectItemQuality;

    static constexpr float COMMON_MAGNFIICENCE_ADJUSTMENT = 0;
    static constexpr float A_MAGNIFICENCE_ADJUSTMENT = 1;
    static constexpr float S_MAGNIFICENCE_ADJUSTMENT = 1;

    // What an item adds when it is picked up.
    static float AdjustmentOf(ItemQuality quality);
    // The target, or instead of the two best ones a D, C or B by their chances.
    static ItemQuality ModifyQualityByMagnificence(ItemQuality targetQuality, float CurrentMagnificence, float dChance,
                                                   float cChance, float bChance);
};
