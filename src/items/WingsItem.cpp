/*
 * Names the wings item and its fields to the CLASS macro. The base given there is PassiveItem,
 * although the class reaches it by way of FlagItem.
 */
#include "items/WingsItem.h"

CLASS(WingsItem, PassiveItem, prefabToAttachToPlayer, animPrefix, usesCardinalAnimations, GoopsOnRoll, RollGoop,
      RollGoopRadius, DoesRadialBurstOnBrindlecrest, RadialBurstOnBrindlecrest, IsCatThrone, CatThroneCharmGuids,
      RadialBurstCooldown, CatCharmEffect);

void WingsItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* WingsItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void WingsItem::EachFrame() { NotBuiltYet(); }
void WingsItem::WhenDestroyed() { NotBuiltYet(); }
