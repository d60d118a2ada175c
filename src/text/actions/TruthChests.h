#pragma once
#include "engine/Core.h"

class Chest;
class RoomHandler;

// The chests that somebody in their room speaks about, and opens for those who listen.
namespace TruthChests {
std::vector<Chest*> In(const RoomHandler* room);
// Their locks come off after a time.
void Open(const RoomHandler* room, float lockDelay = 0);
}  // namespace TruthChests
