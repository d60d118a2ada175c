/*
 * Hands the CLASS macro the type's base and both fields.
 */
#include "items/loot/LootModData.h"

CLASS(LootModData, Object, AssociatedPickupId, DropRateMultiplier);
