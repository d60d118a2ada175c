/*
 * Lists the fields of an item that only holds settings for blanks and does nothing itself.
 */
#include "items/passive/BlankModificationItem.h"

CLASS(BlankModificationItem, PassiveItem, BlankForceMultiplier, BlankStunTime, MakeBlankDealDamage, BlankDamageRadius,
      BlankDamage, BlankFireChance, BlankFireEffect, BlankPoisonChance, BlankPoisonEffect, BlankFreezeChance,
      BlankFreezeEffect, RegainAmmoFraction, BlankReflectsEnemyBullets);
