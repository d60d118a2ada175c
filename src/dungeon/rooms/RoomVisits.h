#pragma once

class PlayerController;
class RoomHandler;

// Each may have come there alone.
bool IsBlackMarket(const RoomHandler* room);
// What waits in a room, such as a fight, begins with those who play on. A ghost only looks on until one of them is
// there.
bool OnlyLooksOn(const PlayerController& player, const RoomHandler& room);
