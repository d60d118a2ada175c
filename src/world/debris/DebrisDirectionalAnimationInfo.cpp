/*
 * Picks one of four clip names by the cardinal direction of a vector, handed out by reference;
 * whatever is not north, east or west falls down.
 */
#include "world/debris/DebrisDirectionalAnimationInfo.h"

#include "dungeon/cells/DungeonData.h"

RECORD(DebrisDirectionalAnimationInfo, fallUp, fallRight, fallDown, fallLeft);

const std::string& DebrisDirectionalAnimationInfo::GetAnimationForVector(Vector2 dir) const {
    switch (DungeonData::GetCardinalFromVector2(dir)) {
        case DungeonData::Direction::NORTH: return fallUp;
        case DungeonData::Direction::EAST: return fallRight;
        case DungeonData::Direction::WEST: return fallLeft;
        default: return fallDown;
    }
}
