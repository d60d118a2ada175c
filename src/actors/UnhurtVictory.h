#pragma once

class RoomHandler;

// Somebody here fought, and nobody was hit. Online a ghost only looks on, and doesn't know of his partner's wounds.
bool IsWonUnhurt(const RoomHandler& room);
