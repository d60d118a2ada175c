/*
 * Names the egg item, its base PlayerItem and the fields from its header to the CLASS macro, in
 * the order in which they are declared.
 */
#include "items/TombrelEggItem.h"

#include "dungeon/DungeonPlaceableBehaviour.h"

CLASS(TombrelEggItem, PlayerItem, HealVFX, GudetamaGuid, BabyVivodiPlaceable, TimeInFireToHatch, DoShards, Shards);

bool TombrelEggItem::CanBeUsed(PlayerController* user) { return NotBuiltYet(); }
void TombrelEggItem::Pickup(PlayerController* player) { NotBuiltYet(); }
void TombrelEggItem::DoEffect(PlayerController* user) { NotBuiltYet(); }
void TombrelEggItem::OnPreDrop(PlayerController* user) { NotBuiltYet(); }
