/*
 * Turns the four weights set on the item into shares of their sum and keeps them in static fields,
 * which a breaking chest compares with a random draw.
 */
#include "items/loot/ChestBrokenImprovementItem.h"

CLASS(ChestBrokenImprovementItem, PassiveItem, ChanceForPickupQuality, ChanceForMinusOneQuality, ChanceForEqualQuality,
      ChanceForPlusOneQuality);

void ChestBrokenImprovementItem::EnableEffect(PlayerController*) {
    float sum = ChanceForPickupQuality + ChanceForMinusOneQuality + ChanceForEqualQuality + ChanceForPlusOneQuality;
    // Nothing can be divided by a sum of zero, so the shares from before stay in force.
    if (sum <= 0) return;
    PickupQualChance = ChanceForPickupQuality / sum;
    MinusOneQualChance = ChanceForMinusOneQuality / sum;
    EqualQualChance = ChanceForEqualQuality / sum;
    PlusQualChance = ChanceForPlusOneQuality / sum;
}
