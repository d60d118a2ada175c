#pragma once
#include "engine/Core.h"

// The role of a room on its floor, and the kinds of rooms within each role.
ENUM(PrototypeDungeonRoomRoomCategory, CONNECTOR = 0, HUB = 1, NORMAL = 2, BOSS = 3, REWARD = 4, SPECIAL = 5,
     SECRET = 6, ENTRANCE = 7, EXIT = 8);
ENUM(PrototypeDungeonRoomRoomNormalSubCategory, COMBAT = 0, TRAP = 1);
ENUM(PrototypeDungeonRoomRoomBossSubCategory, FLOOR_BOSS = 0, MINI_BOSS = 1);
ENUM(PrototypeDungeonRoomRoomSpecialSubCategory, UNSPECIFIED_SPECIAL = 0, STANDARD_SHOP = 1, WEIRD_SHOP = 2,
     MAIN_STORY = 3, NPC_STORY = 4, CATACOMBS_BRIDGE_ROOM = 5);
ENUM(PrototypeDungeonRoomRoomSecretSubCategory, UNSPECIFIED_SECRET = 0);
