#pragma once
#include "items/FloorThings.h"

class DebrisObject;
class MidGameFloorData;

// What players have won on a floor or laid down there, but not taken yet: a saved run keeps it for them.
namespace WaitingItems {
void Collect(MidGameFloorData& floor, const FloorThings& things, FloorThings::Whose whose);
// Where the players arrive.
void LayDown(const MidGameFloorData& floor);
// One thing, by its number. Null for what there is no more. The rat leaves it alone, as it does what a fallen partner
// has dropped.
DebrisObject* LayOne(int id, Vector2 at);
}  // namespace WaitingItems
