#pragma once
#include "dungeon/prototypes/SecretRoomExitData.h"

class CellData;
class RoomHandler;
class TilesetIndexMetadata;
enum class TilesetIndexMetadataTilesetFlagType : int;

// What secret rooms share with the floor around them.
struct SecretRoomUtility {
    using TileList = std::vector<std::pair<int, TilesetIndexMetadata*>>;

    // The floor's tiles, by what they can be used for.
    static inline std::map<TilesetIndexMetadataTilesetFlagType, TileList> metadataLookupTableRef;
    static inline bool FloorHasComplexPuzzle = false;
    static void ClearPerLevelData() { FloorHasComplexPuzzle = false; }

    // A tile that suits the material; always the same for the same cell, unless forcedRand (0 to 1) is given.
    static int GetIndexFromTupleArray(const CellData* current, const TileList& list, int roomTypeIndex,
                                      float forcedRand = -1);
    static std::vector<SecretRoomExitData> BuildRoomExitColliders(RoomHandler* room);
};
