/*
 * Changes how a rectangle of dungeon cells looks and flags the cells in and around it against
 * further decoration. The rectangle comes from the placed position and size, and in Rigidbody mode
 * a second one comes from the body once the object starts. Both go through DoFloorOverride, which
 * asks FindTile for a tile that suits the current tileset and lets ForEachCell visit the cells.
 * The results are kept in the visual data of the dungeon's cells, not in this object.
 */
#include "core/OrvikBehaviour.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

ENUM(FloorTypeOverrideDoerOverrideMode, Placeable = 10, Rigidbody = 20);

// Makes the floor around itself another one, and keeps other decoration off it.
class FloorTypeOverrideDoer : public OrvikBehaviour, public IPlaceConfigurable {
public:
    using OverrideMode = FloorTypeOverrideDoerOverrideMode;

    OverrideMode overrideMode = OverrideMode::Placeable;  // Rigidbody: also the floor below the body
    int xStartOffset = 0;                                 // in cells
    int yStartOffset = 0;
    int width = 1;
    int height = 1;
    bool overrideCellFloorType = false;
    CellVisualDataCellFloorType cellFloorType = CellVisualDataCellFloorType::Carpet;
    bool overrideTileIndex = false;
    std::vector<GlobalDungeonDataValidTilesets> TilesetsToOverrideFloorTile;
    std::vector<int> OverrideFloorTiles;  // for each of them
    bool preventsOtherFloorDecoration = true;
    bool allowWallDecorationTho = false;

    // This runs in both modes, so a Rigidbody one treats two areas.
    void ConfigureOnPlacement(RoomHandler*) override {
        const IntVector2 start =
            IntXY(transform()->Position(), VectorConversions::Floor) + IntVector2(xStartOffset, yStartOffset);
        // Both corners are inclusive, hence the minus one: a start of (10, 5) with width 3 and
        // height 2 ends at (12, 6).
        DoFloorOverride(start, start + IntVector2(width - 1, height - 1));
    }

    void WhenStarted() override {
        if (overrideMode != OverrideMode::Rigidbody) return;
        // The body's edges are rounded to whole cells, and its top right edge is one past the last
        // cell. A body from (4, 4) to (7, 6) covers cells (4, 4) to (6, 5).
        DoFloorOverride(ToIntVector2(specRigidbody()->UnitBottomLeft(), VectorConversions::Round),
                        ToIntVector2(specRigidbody()->UnitTopRight(), VectorConversions::Round) - IntVector2::One());
    }

private:
    // Walks an inclusive rectangle and hands each cell's visual data to the action by reference,
    // so changes stick. Positions without a cell are skipped, which lets a caller reach past the
    // edge of the map.
    template <class Action>
    static void ForEachCell(IntVector2 lowerLeft, IntVector2 upperRight, const Action& action) {
        const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
        for (int x = lowerLeft.x; x <= upperRight.x; ++x)
            for (int y = lowerLeft.y; y <= upperRight.y; ++y)
                if (CellData* cell = floor.GetCellSafe(x, y)) action(cell->cellVisualData);
    }

    void DoFloorOverride(IntVector2 lowerLeft, IntVector2 upperRight) const {
        // The tileset is the same for the whole area, so one lookup serves all its cells.
        const std::optional<int> tile = FindTile();
        ForEachCell(lowerLeft, upperRight, [&](CellVisualData& looks) {
            if (overrideCellFloorType) looks.floorType = cellFloorType;
            // Without a tile the cell keeps the index it had, though its floor type may have
            // changed just above.
            if (!tile) return;
            looks.UsesCustomIndexOverride01 = true;
            looks.CustomIndexOverride01 = *tile;
            looks.CustomIndexOverride01Layer = GlobalDungeonData::patternLayerIndex;
        });
        if (!preventsOtherFloorDecoration) return;
        // The flags reach one cell further on each side than the new floor, so a 3 by 2 area
        // blocks 5 by 4 cells. Wall stamps are left as they were, not cleared, when they are
        // allowed.
        ForEachCell(lowerLeft - IntVector2::One(), upperRight + IntVector2::One(), [&](CellVisualData& looks) {
            looks.floorTileOverridden = looks.preventFloorStamping = looks.containsObjectSpaceStamp = true;
            if (!allowWallDecorationTho) looks.containsWallSpaceStamp = true;
        });
    }

    // The two lists are matched by position, and the first entry for a tileset wins.
    std::optional<int> FindTile() const {
        const auto tileset = GameManager::Instance()->Dungeon()->tileIndices.tilesetId;
        const auto found = std::ranges::find(TilesetsToOverrideFloorTile, tileset);
        // A tileset that isn't listed gives an index equal to the list's size, which the check
        // below turns away. Taking the shorter list also covers uneven ones: with three tilesets
        // and two tiles, the third tileset gets no tile.
        const size_t index = static_cast<size_t>(found - TilesetsToOverrideFloorTile.begin());
        if (!overrideTileIndex || index >= std::min(TilesetsToOverrideFloorTile.size(), OverrideFloorTiles.size()))
            return std::nullopt;
        return OverrideFloorTiles[index];
    }
};
CLASS(FloorTypeOverrideDoer, OrvikBehaviour, overrideMode, xStartOffset, yStartOffset, width, height,
      overrideCellFloorType, cellFloorType, overrideTileIndex, TilesetsToOverrideFloorTile, OverrideFloorTiles,
      preventsOtherFloorDecoration, allowWallDecorationTho);
