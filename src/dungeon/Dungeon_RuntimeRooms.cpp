#include "dungeon/Dungeon.h"

std::vector<RoomHandler*> Dungeon::AddRuntimeRoomCluster(std::span<PrototypeDungeonRoom* const> prototypes,
                                                         std::span<const IntVector2> basePositions,
                                                         const std::function<void(RoomHandler*)>& postProcessCellData,
                                                         DungeonDataLightGenerationStyle lightStyle) {
    return NotBuiltYet();
}

RoomHandler* Dungeon::AddRuntimeRoom(PrototypeDungeonRoom* prototype,
                                     const std::function<void(RoomHandler*)>& postProcessCellData,
                                     DungeonDataLightGenerationStyle lightStyle) {
    return NotBuiltYet();
}

RoomHandler* Dungeon::AddRuntimeRoom(IntVector2 dimensions, GameObject* roomPrefab) { return NotBuiltYet(); }

RoomHandler* Dungeon::RuntimeDuplicateChunk(IntVector2 basePosition, IntVector2 dimensions, int tilemapExpansion,
                                            RoomHandler* sourceRoom, bool ignoreOtherRoomCells) {
    return NotBuiltYet();
}
