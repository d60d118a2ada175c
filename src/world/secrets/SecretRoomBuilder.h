#pragma once
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"
#include "engine/core/Dictionary.h"

class DungeonData;
class RoomHandler;
class RuntimeExitDefinition;
class spkTileMap;

// Builds what hides a secret room: a ceiling over its cells and walls at its exits, as the floor around has them. By
// default the grid is the current floor's.
struct SecretRoomBuilder {
    using Cells = HashSet<IntVector2>;

    static void BuildRoomCover(RoomHandler* room, spkTileMap* tileMap, DungeonData* dungeonData);
    // Those that the ceiling has to cover.
    static Cells GetRoomCeilingCells(RoomHandler* room);
    // For a mimic the cells of secret rooms count as walls.
    static GameObject* GenerateRoomCeilingMesh(const Cells& cells, const std::string& objectName,
                                               DungeonData* dungeonData = nullptr, bool mimicCheck = false);
    static GameObject* GenerateWallMesh(DungeonDataDirection exitDirection, IntVector2 exitBasePosition,
                                        const std::string& objectName, DungeonData* dungeonData = nullptr,
                                        bool abridged = false);

private:
    // Opens the secret room through which this one is reached; returns the cells that are to be secret again.
    static Cells CorrectForDoubledSecretRoomness(RoomHandler* room, const DungeonData* data);
    static GameObject* GenerateRoomDoorMesh(const RuntimeExitDefinition* exit, const RoomHandler* room,
                                            DungeonData* dungeonData);
};
