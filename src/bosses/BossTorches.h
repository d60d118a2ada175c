#pragma once

class RoomHandler;

// Players and bosses don't stumble over the torches of a boss's room.
void LetTorchesPass(RoomHandler* room);
