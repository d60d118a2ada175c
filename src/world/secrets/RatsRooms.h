#pragma once
#include "engine/Core.h"

class RoomHandler;

// Where the rat's mazes lead. Null when the floor lacks such a room.
namespace RatsRooms {
RoomHandler* FindTrap();
// So many steps from the boss, towards the entrance.
RoomHandler* FindBeforeBoss(int steps);
std::optional<Vector2> CenterOf(const RoomHandler* room);
}  // namespace RatsRooms
