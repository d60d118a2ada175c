/*
 * A plain value that pairs a room category and its subcategories with a maximum count; DungeonFlow
 * keeps a list of them.
 */
#pragma once
#include "dungeon/PrototypeDungeonRoomRoomCategory.h"

// How many rooms of one kind a floor may have.
struct DungeonFlowSubtypeRestriction {
    PrototypeDungeonRoomRoomCategory baseCategoryRestriction = PrototypeDungeonRoomRoomCategory::NORMAL;
    // The empty braces set this and the next three to the enum's zero value, so a new record never
    // starts with random memory.
    PrototypeDungeonRoomRoomNormalSubCategory normalSubcategoryRestriction{};
    PrototypeDungeonRoomRoomBossSubCategory bossSubcategoryRestriction{};
    PrototypeDungeonRoomRoomSpecialSubCategory specialSubcategoryRestriction{};
    PrototypeDungeonRoomRoomSecretSubCategory secretSubcategoryRestriction{};
    int maximumRoomsOfSubtype = 1;
};
