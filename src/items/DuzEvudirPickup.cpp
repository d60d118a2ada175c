/*
 * Names the pickup's four fields for CLASS; both methods hand over to NotBuiltYet().
 */
#include "items/DuzEvudirPickup.h"

CLASS(DuzEvudirPickup, PickupObject, numberDuzEvudirs, IsRatKey, overrideBloopSpriteName, minimapIcon);

void DuzEvudirPickup::Pickup(PlayerController* player) { NotBuiltYet(); }
void DuzEvudirPickup::GetRidOfMinimapIcon() { NotBuiltYet(); }
