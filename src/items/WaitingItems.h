#pragma once

class FloorThings;
class MidGameFloorData;

// What players have won on a floor or laid down there, but not taken yet: a saved run keeps it for them.
namespace WaitingItems {
void Collect(MidGameFloorData& floor, const FloorThings& things);
// Where the players arrive.
void LayDown(const MidGameFloorData& floor);
}  // namespace WaitingItems
