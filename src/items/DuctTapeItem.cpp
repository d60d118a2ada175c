/*
 * Ties DuctTapeItem to PlayerItem with no fields of its own; both static functions go straight to
 * NotBuiltYet().
 */
#include "items/DuctTapeItem.h"

CLASS(DuctTapeItem, PlayerItem);

void DuctTapeItem::DuctTapeGuns(Gun* mergedGun, Gun* targetGun) { NotBuiltYet(); }
Ref<ProjectileVolleyData> DuctTapeItem::TransferDuctTapeModules(ProjectileVolleyData* source,
                                                                ProjectileVolleyData* target, Gun* targetGun) {
    return NotBuiltYet();
}
