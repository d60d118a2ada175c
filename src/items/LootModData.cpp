/*
 * Names the class to CLASS, with Object as its base.
 */
#include "items/LootModData.h"

CLASS(LootModData, Object, AssociatedPickupId, DropRateMultiplier);
