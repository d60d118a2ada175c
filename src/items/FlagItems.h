#pragma once
#include "items/PassiveItem.h"

// Items that do nothing themselves: others ask whether a player has one.

// Better chests.
class SevenLeafCloverItem : public FlagItem<SevenLeafCloverItem, PassiveItem> {};
// Neither belts nor blows nor ice move its holder.
class HeavyBootsItem : public FlagItem<HeavyBootsItem, PassiveItem> {};
// Curse has its good sides.
class ChamberOfEvilItem : public FlagItem<ChamberOfEvilItem, PassiveItem> {};
// Secret doors show themselves.
class SnitchBrickItem : public FlagItem<SnitchBrickItem, PassiveItem> {};
// Guns show where they aim.
class LaserSightItem : public FlagItem<LaserSightItem, PassiveItem> {};
// Enemies can be touched.
class LiveAmmoItem : public FlagItem<LiveAmmoItem, PassiveItem> {};
// A deadly hit leaves its holder a last chance to kill.
class PoweredByRevengeItem : public FlagItem<PoweredByRevengeItem, PassiveItem> {};
