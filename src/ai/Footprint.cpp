#include "ai/Footprint.h"

#include "dungeon/Dungeon.h"
#include "dungeon/DungeonData.h"
#include "run/GameManager.h"

bool Footprint::HasTopWall(IntVector2 corner, IntVector2 size) {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    return IsAny(corner, size, [&](int x, int y) { return floor.isTopWall(x, y); });
}
