/*
 * Defines the builder's three static functions. The struct has no fields, so room, cells, exit and
 * dungeon data come in as arguments, and the ceiling and wall functions have a GameObject pointer
 * as their return type.
 */
#include "world/SecretRoomBuilder.h"

void SecretRoomBuilder::BuildRoomCover(RoomHandler* room, spkTileMap* tileMap, DungeonData* dungeonData) {
    NotBuiltYet();
}
GameObject* SecretRoomBuilder::GenerateRoomCeilingMesh(const HashSet<IntVector2>& cells, const std::string& objectName,
                                                       DungeonData* dungeonData, bool mimicCheck) {
    return NotBuiltYet();
}
GameObject* SecretRoomBuilder::GenerateWallMesh(DungeonDataDirection exitDirection, IntVector2 exitBasePosition,
                                                const std::string& objectName, DungeonData* dungeonData,
                                                bool abridged) {
    return NotBuiltYet();
}
