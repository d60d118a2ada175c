/*
 * Names the item's ten fields for CLASS: an added module, copies of the first or of each module,
 * and two flags for modifiers. The methods hand over to NotBuiltYet().
 */
#include "items/GunVolleyModificationItem.h"

CLASS(GunVolleyModificationItem, PassiveItem, AddsModule, ModuleToAdd, DuplicatesOfBaseModule, DuplicateAngleOffset,
      DuplicateAngleBaseOffset, DuplicatesOfEachModule, EachModuleOffsetAngle, EachSingleModuleMinAngleVariance,
      AddsHelixModifier, AddsOrbitModifier);

void GunVolleyModificationItem::ModifyVolley(ProjectileVolleyData* volleyToModify) { NotBuiltYet(); }
// The last three parameters bear the names of fields and hide them. Being static, the function has
// no item to read from, so the caller passes the numbers.
void GunVolleyModificationItem::AddDuplicateOfBaseModule(ProjectileVolleyData* volleyToModify, PlayerController* Owner,
                                                         int DuplicatesOfBaseModule, float DuplicateAngleOffset,
                                                         float DuplicateAngleBaseOffset) {
    NotBuiltYet();
}
void GunVolleyModificationItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* GunVolleyModificationItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void GunVolleyModificationItem::WhenDestroyed() { NotBuiltYet(); }
