#pragma once
#include "engine/Core.h"

class PrototypeDungeonRoom;
enum class CellVisualDataCellFloorType : int;
enum class GlobalDungeonDataValidTilesets : int;

// Tiles from which one is chosen.
struct PrototypeIndexOverrideData {
    std::vector<int> indices;

    bool operator==(const PrototypeIndexOverrideData&) const = default;
};

// How an authored cell differs from its room in looks.
struct PrototypeDungeonRoomCellAppearance {
    int overrideDungeonMaterialIndex = -1;  // among the floor's materials; -1 for the room's
    bool IsPhantomCarpet = false;
    bool ForceDisallowGoop = false;
    CellVisualDataCellFloorType OverrideFloorType{};  // Stone overrides nothing

    // Floor tiles, by the bit of the tileset; the global ones where a tileset has none of its own.
    PrototypeIndexOverrideData globalOverrideIndices;
    std::vector<PrototypeIndexOverrideData> m_overrideIndices;

    bool HasChanges() const;

    // Null when the room overrides no tiles of that tileset.
    const std::vector<int>* GetOverridesForTilemap(const PrototypeDungeonRoom* sourceRoom,
                                                   GlobalDungeonDataValidTilesets tileset) const;
    // Apart from the global ones.
    bool HasAnyOverride() const;
    void SetAllOverridesForTilemap(GlobalDungeonDataValidTilesets tileset, std::vector<int> overrides);
    void ClearOverrideForTilemap(GlobalDungeonDataValidTilesets tileset);
    void ClearAllOverrideData();

    bool operator==(const PrototypeDungeonRoomCellAppearance&) const = default;
};
