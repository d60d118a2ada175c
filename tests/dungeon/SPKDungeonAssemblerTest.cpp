/*
 * Chooses tiles for whole floors drawn as text and compares them by sprite name, layer by layer.
 * Build makes the floor, lends it the castle's tile sets, fits a tile map to its size and lets the
 * assembler fill in each cell; the tests then look up tiles, clear a cell, apply stamps or resize
 * the map. Floor, map and assembler are shared through the fixture, so a test has to call Build
 * before it uses the first two.
 */
#include "dungeon/tiles/SPKDungeonAssembler.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/tiles/ColorChannel.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/StampData.h"
#include "dungeon/tiles/spkTileMap.h"
#include "render/spkSpriteCollectionData.h"
#include "run/DungeonDatabase.h"
#include "run/GameManager.h"
#include "showroom/HandMadeRoom.h"

using Layers = GlobalDungeonData;

// Builds floors with the tiles of the castle.
class SPKDungeonAssemblerTest : public testing::Test {
protected:
    void Build(const CellRows& rows) {
        auto* room = GameObject::Create("Room")->AddComponent<HandMadeRoom>();
        room->rows = rows;
        room->Build();
        floor = GameManager::Instance()->Dungeon();
        const Dungeon* castle = DungeonDatabase::GetOrLoadByName("Base_Castle");
        floor->tileIndices = castle->tileIndices;
        floor->roomMaterialDefinitions = castle->roomMaterialDefinitions;
        // The flag is cleared on each cell before any tile is chosen, so that no cell is left out
        // of the drawing.
        for (const auto& column : floor->data->cellData)
            for (CellData* cell : column) cell->cellVisualData.precludeAllTileDrawing = false;
        map = GameObject::Create("TileMap")->AddComponent<spkTileMap>();
        map->data = castle->gameObject()->GetComponentInChildren<spkTileMap>(true)->data;
        map->spriteCollection = floor->tileIndices.dungeonCollection;
        map->Build();
        // The map takes on the size of the floor before the loop below, which sets tiles at the
        // floor's own coordinates.
        SPKDungeonAssembler::RuntimeResizeTileMap(map, floor->Width(), floor->Height(), 32, 32);
        // The assembler needs the tile indices before it can choose for any cell, and they are the
        // castle's only since the assignment above.
        assembler->Initialize(&floor->tileIndices);
        for (int x = 0; x < floor->Width(); ++x)
            for (int y = 0; y < floor->Height(); ++y) assembler->BuildTileIndicesForCell(floor, map, x, y);
    }
    // Without the number of the variant; empty for none. Rows count from the north, as they are written.
    std::string TileAt(int x, int row, int layer) const {
        // Row 0 is the northernmost and so has the highest y: in a floor of 15 rows, row 4 is y =
        // 10.
        int tile = map->GetTile(x, floor->Height() - 1 - row, layer);
        if (tile < 0) return "";
        std::string name = map->spriteCollection->spriteDefinitions[tile].name;
        // A name that ends in a digit loses everything from its last underscore on, so "floor_2"
        // would give "floor". Names such as "face_lower_left" stay whole.
        return std::isdigit(name.back()) ? name.substr(0, name.rfind('_')) : name;
    }

    Dungeon* floor;
    spkTileMap* map;
    Ref<SPKDungeonAssembler> assembler = New<SPKDungeonAssembler>();
};

TEST_F(SPKDungeonAssemblerTest, DrawsWallsFloorsAndPits) {
    Build({"################",  //
           "################",  //
           "################",  //
           "################",  //
           "####........####",  //
           "####........####",  //
           "####..##....####",  //
           "####..##.oo.####",  //
           "####..##.oo.####",  //
           "####.....oo.####",  //
           "####........####",  //
           "################",  //
           "################",  //
           "################",  //
           "################"});
    struct Case {
        int x, row, layer;
        const char* tile;
    };
    // A wall shows its face in the two rows next to the floor below it and its ceiling from the
    // third row up. The pillar stands in rows 6 to 8, so rows 8 and 7 are the lower and upper face
    // and row 6 is ceiling. The northern wall ends at row 3, which puts its ceiling at row 1.
    for (const Case& each : {
             Case{8, 5, Layers::floorLayerIndex, "floor"},
             // Above the northern wall begins the ceiling.
             Case{8, 1, Layers::borderLayerIndex, "ceiling_bottom"},
             Case{8, 3, Layers::borderLayerIndex, ""},
             // The others show their tops, the southern one upon the last row of the floor.
             Case{3, 6, Layers::borderLayerIndex, "ceiling_right"},
             Case{12, 6, Layers::borderLayerIndex, "ceiling_left"},
             Case{8, 10, Layers::borderLayerIndex, "ceiling_top"},
             Case{8, 12, Layers::borderLayerIndex, "ceiling_center"},
             Case{3, 10, Layers::borderLayerIndex, "ceiling_topRightNub"},
             // A pillar.
             Case{6, 8, Layers::collisionLayerIndex, "face_lower_left"},
             Case{7, 7, Layers::collisionLayerIndex, "face_upper_right"},
             Case{6, 6, Layers::borderLayerIndex, "ceiling_bottomLeft"},
             // The wall of a pit, and what lies around it.
             Case{9, 7, Layers::pitLayerIndex, "pit_topLeft"},
             Case{9, 8, Layers::pitLayerIndex, "pit_topCenterLeft"},
             Case{10, 9, Layers::pitLayerIndex, "pit_bottomRight"},
             Case{9, 6, Layers::patternLayerIndex, "kerb_bottom"},
         })
        EXPECT_EQ(TileAt(each.x, each.row, each.layer), each.tile) << each.x << ", " << each.row;
    // The wall shows its face, in which there may be a niche.
    EXPECT_THAT(TileAt(8, 3, Layers::collisionLayerIndex), testing::AnyOf("face_lower", "face_niche_foot"));
    // The niche is one of several variants, so either name will do; its foot and its top match the
    // lower and the upper half of the face.
    EXPECT_THAT(TileAt(8, 2, Layers::collisionLayerIndex), testing::AnyOf("face_upper", "face_niche_top"));

    // Shadows fall from the northern wall and the western one.
    int shadow = map->GetTile(4, floor->Height() - 1 - 4, Layers::shadowLayerIndex);
    // Row 4, column 4 is the north-western corner of the floor, with wall above it and to its
    // left, and so gets the tile for both sides.
    EXPECT_EQ(shadow, floor->tileIndices.aoTileIndices.AOFloorWallUpAndLeft);

    // With 15 rows, y = 9 is row 5, the cell whose floor tile was checked above, so there was
    // something to clear.
    assembler->ClearTileIndicesForCell(floor, map, 8, 9);
    for (int layer = 0; layer < std::ssize(map->layers); ++layer) EXPECT_EQ(map->GetTile(8, 9, layer), -1);
}

TEST_F(SPKDungeonAssemblerTest, StampsNeedFreeCells) {
    Build(CellRows(12, std::string(12, '.')));
    auto stamp = New<TileStampData>();
    stamp->width = stamp->height = 2;
    stamp->stampTileIndices = {1, 2, 3, 4};
    auto tileAt = [&](int x, int y) { return map->GetTile(x, y, Layers::objectStampLayerIndex); };
    floor->data->GetCellSafe(6, 6)->cellVisualData.containsObjectSpaceStamp = true;
    // The stamp would cover x and y from 5 to 6 and so the taken cell (6, 6). Nothing at all is
    // set then, not even on the free cell (5, 5).
    assembler->ApplyStampGeneric(5, 5, stamp, floor, map);
    EXPECT_EQ(tileAt(5, 5), -1);
    assembler->ApplyStampGeneric(4, 4, stamp, floor, map);
    // The tiles are listed from the upper row down: 1 and 2 go to y = 5, 3 and 4 to y = 4.
    EXPECT_EQ(tileAt(4, 5), 1);
    EXPECT_EQ(tileAt(5, 4), 4);

    // A wall that refuses decoration still carries its lamps.
    auto lamp = New<LightStampData>();
    lamp->occupySpace = DungeonTileStampDataStampSpace::WALL_SPACE;
    lamp->objectReference = GameObject::Create("Lamp");
    CellVisualData& wall = floor->data->GetCellSafe(8, 8)->cellVisualData;
    wall.containsWallSpaceStamp = wall.facewallGridPreventsWallSpaceStamp = true;
    EXPECT_FALSE(SPKDungeonAssembler::ApplyObjectStamp(8, 8, lamp, floor, map));
    // Cell and lamp are the same as in the refused call; only the trailing arguments let it
    // through.
    EXPECT_TRUE(SPKDungeonAssembler::ApplyObjectStamp(8, 8, lamp, floor, map, false, true));
}

TEST_F(SPKDungeonAssemblerTest, ResizedMapsKeepWhatFits) {
    Build(CellRows(10, std::string(10, '.')));
    int tile = map->GetTile(4, 4, Layers::floorLayerIndex);
    map->CreateColorChannel();
    map->colorChannel->SetTileColorOverride(5, 9, Color::Red());
    // The map gets narrower, 10 to 6, and taller, 10 to 14. Partitions shrink from 32 to 8, so a
    // cell at y = 9 now belongs to the second one and has to be looked up anew.
    SPKDungeonAssembler::RuntimeResizeTileMap(map, 6, 14, 8, 8);
    int place;
    const ColorChannel::Chunk* colors = map->colorChannel->FindChunkAndCoordinate(5, 9, place);
    EXPECT_EQ(colors->colorOverrides.at(place)[3], Color32(Color::Red()));
    EXPECT_EQ(map->GetTile(4, 4, Layers::floorLayerIndex), tile);
    // Row 12 lies beyond the old height of 10, so there is no tile to carry over.
    EXPECT_EQ(map->GetTile(4, 12, Layers::floorLayerIndex), -1);
    EXPECT_EQ(map->width, 6);
}
