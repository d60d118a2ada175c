#pragma once
#include "bulletscript/Bullet.h"

class RoomHandler;

// What patterns that fill a whole room know of it.
namespace PatternRoom {
// Null where nobody in a room fires the pattern.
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
}  // namespace PatternRoom
