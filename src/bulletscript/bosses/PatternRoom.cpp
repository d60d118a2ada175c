/*
 * Finds the room a pattern is fired in, and spreads points over a grid so that no two share a
 * column or a row.
 */
#include "bulletscript/bosses/PatternRoom.h"

#include <numeric>

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "core/OrvikUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"

using Orvik::BulletScript::Bullet;

RoomHandler* PatternRoom::RoomOf(const Bullet& pattern) {
    const AIBulletBank* bank = pattern.BulletBank();
    return bank && bank->aiActor() ? bank->aiActor()->parentRoom.Get() : nullptr;
}

// Without a room this is the zero vector, so places are then measured from the origin.
Vector2 PatternRoom::CornerOf(const Bullet& pattern) {
    const RoomHandler* room = RoomOf(pattern);
    return room ? room->area->UnitBottomLeft() : Vector2();
}

// The count matters on the first call alone; later calls reshuffle the lists that are there.
void PatternRoom::ScatteredCells::Shuffle(int count) {
    for (std::vector<int>* order : {&columns, &rows}) {
        if (order->empty()) {
            order->resize(count);
            std::iota(order->begin(), order->end(), 0);
        }
        OrvikUtility::RandomizeList(*order);
    }
}

// The index must be below that count. In cells of 2 by 3, column 4 and row 1 give an x from 8 to
// 10 and a y from 3 to 6.
Vector2 PatternRoom::ScatteredCells::RandomPointIn(int index, Vector2 cellSize) const {
    const float x = Random::Value(), y = Random::Value();
    return {cellSize.x * (x + columns[index]), cellSize.y * (y + rows[index])};
}
