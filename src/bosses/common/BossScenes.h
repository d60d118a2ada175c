#pragma once
#include "engine/Core.h"

class RoomHandler;

// Players and bosses don't stumble over the torches of a boss's room.
void LetTorchesPass(RoomHandler* room);

// What the fights with the largest bosses make of their rooms. Nothing changes while the level is loaded or left.
namespace FightView {
// The camera shows the whole room and keeps to it. The focus, the boss's head, may be gone at the end.
void ShowRoom(GameObject* focus, bool value, float zoom = 0.75f);
// Players can't fall into the pits, from which the boss rises.
void BlockPits(const RoomHandler* room, bool value);
}  // namespace FightView
