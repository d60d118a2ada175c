#pragma once

class RoomHandler;

// A fight that somebody calls into a room that has none of its own, or is won already.
namespace ExtraFight {
// Until all are beaten.
void ShutIn(RoomHandler* room);
}  // namespace ExtraFight
