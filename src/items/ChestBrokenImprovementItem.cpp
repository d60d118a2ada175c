/*
 * Registers a passive item with one pickup-quality chance and three quality-step chances.
 */
#include "items/ChestBrokenImprovementItem.h"

CLASS(ChestBrokenImprovementItem, PassiveItem, ChanceForPickupQuality, ChanceForMinusOneQuality, ChanceForEqualQuality,
      ChanceForPlusOneQuality);

void ChestBrokenImprovementItem::Pickup(PlayerController* player) { NotBuiltYet(); }
