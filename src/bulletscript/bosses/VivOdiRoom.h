#pragma once
#include "bulletscript/Bullet.h"

class RoomHandler;
class VivOdiController;

// What the dragon's patterns know of the dragon and of its room.
namespace VivOdiRoom {
// Both null where something else fires the pattern.
VivOdiController* DragonOf(const Orvik::BulletScript::Bullet& pattern);
RoomHandler* RoomOf(const Orvik::BulletScript::Bullet& pattern);
// The lower left one of the room, from which places in it are measured.
Vector2 CornerOf(const Orvik::BulletScript::Bullet& pattern);

// Columns and rows of a square grid: each is taken once, in another order each time.
struct ScatteredCells {
    std::vector<int> columns, rows;

    void Shuffle(int count);
    // A random point of the cell, whose size is given, from the grid's corner.
    Vector2 RandomPointIn(int index, Vector2 cellSize) const;
};

// Sways between both sides at once smoothly and evenly, beginning in the middle. The period counts sways a second.
float Wiggle(int tick, float magnitude, float period);
}  // namespace VivOdiRoom
