/*
 * Names seven marker items for CLASS, with PassiveItem as base although they derive through
 * FlagItem.
 */
#include "items/FlagItems.h"

CLASS(LiveAmmoItem, PassiveItem);
CLASS(PoweredByRevengeItem, PassiveItem);

CLASS(SevenLeafCloverItem, PassiveItem);
CLASS(HeavyBootsItem, PassiveItem);
CLASS(ChamberOfEvilItem, PassiveItem);
CLASS(SnitchBrickItem, PassiveItem);
CLASS(LaserSightItem, PassiveItem);
