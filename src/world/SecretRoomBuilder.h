#pragma once
#include "core/IntVector2.h"
#include "dungeon/DungeonDataDirection.h"
#include "engine/core/Dictionary.h"

class DungeonData;
class RoomHandler;
class spkTileMap;

// Builds what hides a secret room: a ceiling over its cells and walls at its exits, as the floor around has them. By
// default the grid is the current floor's.
struct SecretRoomBuilder {
    static void BuildRoomCover(RoomHandler* room, spkTileMap* tileMap, DungeonData* dungeonData);
    static GameObject* GenerateRoomCeilingMesh(const HashSet<IntVector2>& cells, const std::string& objectName,
                                               DungeonData* dungeonData = nullptr, bool mimicCheck = false);
    static GameObject* GenerateWallMesh(DungeonDataDirection exitDirection, IntVector2 exitBasePosition,
                                        const std::string& objectName, DungeonData* dungeonData = nullptr,
                                        bool abridged = false);
};
