/*
 * Hands CLASS the item's settings: how long it lasts, the module it adds, and the duplicates with
 * their angle and synergies.
 */
#include "items/ActiveGunVolleyModificationItem.h"

#include "items/CustomSynergyType.h"
CLASS(ActiveGunVolleyModificationItem, PlayerItem, duration, AddsModule, ModuleToAdd, DuplicatesOfBaseModule,
      DuplicateAngleOffset, SynergiesToIncrementDuplicates);

void ActiveGunVolleyModificationItem::ModifyVolley(ProjectileVolleyData* volleyToModify) { NotBuiltYet(); }
