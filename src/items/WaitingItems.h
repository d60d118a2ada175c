#pragma once
#include "items/FloorThings.h"

class MidGameFloorData;
class PickupObject;

// What players have won on a floor or laid down there, but not taken yet: a saved run keeps it for them.
namespace WaitingItems {
void Collect(MidGameFloorData& floor, const FloorThings& things, FloorThings::Whose whose);
// Where the players arrive.
void LayDown(const MidGameFloorData& floor);
// The only thing that is kept there, as it was left. Null for what there is no more.
PickupObject* LayOne(const MidGameFloorData& kept, Vector2 at);
}  // namespace WaitingItems
