/*
 * Builds small tile maps and checks what comes out of them: stored tiles and flags, blended
 * colors, mesh vertices, colliders, depths and animation. MakeMap gives a plain map of unit tiles,
 * and the second fixture puts such a map on a floor whose cells affect the build. Setting a tile
 * changes only the stored data; meshes and colliders follow at the next build, so a test builds
 * before it looks at them. Vertices count from the corner of their part of the map, not from that
 * of the whole.
 */
#include "dungeon/tiles/spkTileMap.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../render/SpriteKit.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/ColorChannel.h"
#include "dungeon/tiles/SpriteChunk.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "render/SimpleTilesetAnimationSequence.h"
#include "render/TilesetIndexMetadata.h"
#include "run/GameManager.h"
#include "showroom/HandMadeRoom.h"
#include "world/effects/SPKTilemapChunkAnimator.h"
#include "world/effects/TilemapAnimatorTileManager.h"

namespace {
// Of 10 by 10 tiles in parts of 4 by 4, with a layer for each name.
spkTileMap* MakeMap(std::vector<std::string> layerNames = {"Floor"}) {
    auto* map = GameObject::Create("Map")->AddComponent<spkTileMap>();
    map->width = map->height = 10;
    map->partitionSizeX = map->partitionSizeY = 4;
    map->data = New<spkTileMapData>();
    map->data->tileSize = {1, 1, 1};
    for (const std::string& name : layerNames) {
        Ref<LayerInfo> layer = New<LayerInfo>();
        layer->name = name;
        layer->hash = static_cast<int>(map->data->tileMapLayers.size());
        map->data->tileMapLayers.push_back(layer);
    }
    map->spriteCollection = MakeCollection(4);
    for (spkSpriteDefinition& tile : map->spriteCollection->spriteDefinitions) {
        // Each tile becomes a unit square with its corners in the order lower left, lower right,
        // upper left, upper right. The tests rely on that order when they pick vertices by index.
        tile.position0 = {0, 0}, tile.position1 = {1, 0}, tile.position2 = {0, 1}, tile.position3 = {1, 1};
        tile.untrimmedBoundsDataCenter = {0.5f, 0.5f};
    }
    // Off for plain maps; the fixture with a floor turns it on after this first, empty build.
    map->isTombrelTilemap = false;
    map->Build();
    return map;
}

const std::vector<Vertex>& VerticesOf(const spkTileMap* map, int layer, int column = 0, int row = 0) {
    // Column and row count parts of 4 by 4 tiles, so tile (5, 6) is in part (1, 1).
    return map->layers[layer]->GetChunk(column, row)->mesh->Vertices();
}
}  // namespace

TEST(spkTileMapTest, TilesKeepTheirFlagsAndEmptyPartsTakeNoRoom) {
    spkTileMap* map = MakeMap();
    Layer* layer = map->layers[0];
    // Ten tiles in parts of four need three parts each way, the last of them only partly used.
    EXPECT_EQ(layer->chunks.size(), 9u);

    map->SetTileFlags(9, 9, 0, spkTileFlags::FlipX);  // there is none yet
    EXPECT_EQ(layer->NumActiveChunks(), 0);
    map->SetTile(9, 9, 0, 2);
    map->SetTileFlags(9, 9, 0, spkTileFlags::FlipX);
    // Replacing a tile leaves its flags alone, which is why FlipX is still there afterwards.
    map->SetTile(9, 9, 0, 3);
    EXPECT_EQ(map->GetTile(9, 9, 0), 3);
    EXPECT_EQ(map->GetTileFlags(9, 9, 0), spkTileFlags::FlipX);
    EXPECT_EQ(map->GetTileIdAtPosition({9.5f, 9.9f}, 0), 3);
    // The map ends at x = 10, so that position is already outside, while 9.5 is still in column 9.
    EXPECT_EQ(map->GetTileIdAtPosition({10, 9.9f}, 0), -1);
    EXPECT_EQ(map->GetTile(9, 9, 1), -1);
    EXPECT_EQ(map->GetTile(9, 9, -1), -1);

    // The rectangle may reach far beyond the map; what lies inside is deleted, and a part left
    // without tiles is given up.
    map->DeleteSprites(0, 5, 5, 50, 50);
    EXPECT_EQ(map->GetTile(9, 9, 0), -1);
    EXPECT_EQ(layer->NumActiveChunks(), 0);
}

TEST(spkTileMapTest, ColorsFadeFromCornerToCornerAcrossParts) {
    spkTileMap* map = MakeMap();
    // Without a color channel each position is white.
    EXPECT_EQ(map->GetInterpolatedColorAtPosition({1, 1}), Color::White());
    map->CreateColorChannel();
    map->colorChannel->clearColor = Color::Black();
    map->colorChannel->SetColor(4, 4, Color::White());
    // Colors belong to corners, and the one at (4, 4) is shared by four parts, so each of them
    // needs its copy.
    EXPECT_EQ(map->colorChannel->NumActiveChunks(), 4);
    for (Vector2 near : {Vector2(3.75f, 4), Vector2(4.25f, 4), Vector2(4, 4.25f), Vector2(4, 3.75f)})
        EXPECT_NEAR(map->GetInterpolatedColorAtPosition(near).r, 0.75f, 0.01f);
    EXPECT_EQ(map->GetInterpolatedColorAtPosition({-1, 4}), Color::Black());

    map->SetTile(3, 3, 0, 1);
    map->Build();
    // Vertex 3 of tile (3, 3) is its upper right corner, the white (4, 4), and vertex 0 is the
    // black (3, 3).
    EXPECT_EQ(VerticesOf(map, 0)[3].color, Color32(Color::White()));
    EXPECT_EQ(VerticesOf(map, 0)[0].color, Color32(Color::Black()));
    map->colorChannel->Clear(Color::Red());
    map->Build();
    // The corner falls back to the black clearColor set above and does not take the red that was
    // passed to Clear.
    EXPECT_EQ(VerticesOf(map, 0)[3].color, Color32(Color::Black()));
}

TEST(spkTileMapTest, MirroredTilesStillFaceTheCamera) {
    struct Case {
        spkTileFlags flags;
        Vector2 first;  // where the sprite's lower left corner goes
    };
    using enum spkTileFlags;
    for (const Case& c : {Case{None, {0, 0}}, Case{FlipX, {1, 0}}, Case{FlipY, {0, 1}}, Case{FlipX | FlipY, {1, 1}},
                          Case{Rot90, {0, 1}}}) {
        spkTileMap* map = MakeMap();
        map->SetTile(5, 6, 0, 1);
        map->SetTileFlags(5, 6, 0, c.flags);
        map->Build();
        const SpriteChunk* chunk = map->layers[0]->GetChunk(1, 1);
        const std::vector<Vertex>& vertices = chunk->mesh->Vertices();
        // Tile (5, 6) lies at (1, 2) within its part, hence the offset added to the expected
        // corner.
        EXPECT_EQ(Vector2(vertices[0].position), c.first + Vector2(1, 2)) << ToText(c.flags);
        const std::vector<int>& triangle = chunk->mesh->Triangles();
        Vector3 a = vertices[triangle[0]].position, b = vertices[triangle[1]].position,
                d = vertices[triangle[2]].position;
        // Mirroring along one axis alone would reverse the winding of the triangle. The sign must
        // be the same for each case, so the order of the indices has to make up for it.
        EXPECT_LT(Vector3::Cross(b - a, d - a).z, 0) << ToText(c.flags);
    }
}

TEST(spkTileMapTest, RaysHitTheOutlinesOfSolidTiles) {
    spkTileMap* map = MakeMap();
    // The two vertices of a box are its center and half its size, so the first box fills the whole
    // tile.
    auto addBox = [&](int tile, Vector3 center, Vector3 half) {
        map->spriteCollection->spriteDefinitions[tile].colliderType = spkSpriteDefinition::ColliderType::Box;
        map->spriteCollection->spriteDefinitions[tile].colliderVertices = {center, half};
    };
    addBox(1, {0.5f, 0.5f}, {0.5f, 0.5f});
    addBox(2, {0.25f, 0.5f}, {0.25f, 0.5f});  // the left half
    for (IntVector2 cell : {IntVector2(4, 4), IntVector2(5, 4), IntVector2(4, 5)}) map->SetTile(cell.x, cell.y, 0, 1);
    map->SetTile(5, 6, 0, 2);
    // Mirrored, the left half becomes the right one and the solid part runs from x = 5.5 to 6. It
    // does not touch the other tiles, so there are two outlines.
    map->SetTileFlags(5, 6, 0, spkTileFlags::FlipX);
    map->SetTile(0, 0, 0, 3);  // not solid
    map->Build();

    // A reference, so it shows the list as it is after the later build too.
    const std::vector<Ref<EdgeCollider>>& walls = map->layers[0]->GetChunk(1, 1)->edgeColliders;
    ASSERT_EQ(walls.size(), 2u);
    EXPECT_EQ(walls[0]->points.size(), 8u);  // six corners; it begins and ends on a side
    EXPECT_TRUE(map->layers[0]->GetChunk(0, 0)->edgeColliders.empty());
    auto distanceFrom = [](Vector3 place, Vector3 direction) {
        RayHit hit;
        return Colliders::Raycast(Ray(place, direction), 100, &hit) ? hit.distance : -1;
    };
    // The ray along y = 4.5 meets tile (5, 4) at x = 6, three away from 9. One row up only tile
    // (4, 5) is solid, and the ray goes on to x = 5.
    EXPECT_NEAR(distanceFrom({9, 4.5f}, {-1, 0}), 3, 0.001f);
    EXPECT_NEAR(distanceFrom({9, 5.5f}, {-1, 0}), 4, 0.001f);
    EXPECT_NEAR(distanceFrom({0, 6.5f}, {1, 0}), 5.5f, 0.001f);
    EXPECT_EQ(distanceFrom({0, 0.5f}, {1, 0}), -1);

    map->ClearTile(5, 4, 0);
    map->ClearTile(5, 6, 0);
    map->Build();
    RunFrames();
    EXPECT_EQ(walls.size(), 1u);
    // With tile (5, 4) gone, the same ray gets as far as the side of (4, 4) at x = 5.
    EXPECT_NEAR(distanceFrom({9, 4.5f}, {-1, 0}), 4, 0.001f);
    EXPECT_EQ(distanceFrom({0, 6.5f}, {1, 0}), -1);
}

// A floor whose cells are given, with a map of these layers.
class spkTileMapOnFloorTest : public testing::Test {
protected:
    spkTileMap* MakeFloor(const CellRows& rows, std::vector<std::string> layers) {
        GameManager::EnsureExistence();
        Dungeon* dungeon = GameObject::Create("Dungeon")->AddComponent<Dungeon>();
        floor = dungeon->data = GridOf(rows);
        for (auto& column : floor->cellData)
            for (CellData* cell : column) cell->distanceFromNearestRoom = 0;
        spkTileMap* map = MakeMap(std::move(layers));
        map->isTombrelTilemap = true;
        floor->tilemap = map;
        return map;
    }

    Ref<DungeonData> floor;
};

TEST_F(spkTileMapOnFloorTest, WallsStandUpAndFloorsLieDown) {
    spkTileMap* map = MakeFloor({"#####",  //
                                 "#####",  //
                                 "#####",  //
                                 "#oo.#",  //
                                 "#oo.#",  //
                                 "#####"},
                                {"Floor", "Collision Layer", "Pit Layer", "AOandShadows"});
    enum { Floor, Walls, Pits, Shadows };
    struct Case {
        int x, y, layer;
        float bottom, top;  // depth of the edges
    };
    // Depth is larger the farther back a point lies. On the floor it equals y, so tile (3, 1) goes
    // from 1 to 2, while on a wall it shrinks towards the top, 4 to 3 and then 3 to 2, and the two
    // halves meet.
    const Case cases[] = {
        {3, 1, Floor, 1, 2},          // deeper the further up
        {3, 3, Walls, 4, 3},          // the lower half of a wall's face
        {3, 4, Walls, 3, 2},          // the upper one goes on from there
        {2, 1, Pits, 3, 2},           // hangs down from the edge
        {1, 1, Shadows, 3.5f, 4.5f},  // behind what stands in the pit
        {3, 1, Shadows, 2, 3},
    };
    for (const Case& c : cases) {
        map->SetTile(c.x, c.y, c.layer, 1);
        map->Build();
        const SpriteChunk* chunk = map->layers[c.layer]->GetChunk(0, c.y / 4);
        const std::vector<Vertex>& vertices = chunk->mesh->Vertices();
        // Vertex depths are relative to the part's object, so its own z has to be added.
        float base = chunk->gameObject->transform()->LocalPosition().z;
        EXPECT_NEAR(base + vertices[0].position.z, c.bottom, 0.001f) << c.x << ", " << c.y << " on " << c.layer;
        EXPECT_NEAR(base + vertices[2].position.z, c.top, 0.001f) << c.x << ", " << c.y << " on " << c.layer;
        // Removed again, so that vertex 0 in the next round belongs to the next case.
        map->ClearTile(c.x, c.y, c.layer);
    }
}

TEST_F(spkTileMapOnFloorTest, RoomsHaveTheirShareAndFarPartsAreNotDrawn) {
    spkTileMap* map = MakeFloor(CellRows(10, ".........."), {"Floor"});
    // Tiles of such a layer that lie in a room's cells go into a mesh under that room instead of
    // the part's mesh.
    map->data->tileMapLayers[0]->overrideChunkable = true;
    Ref<RoomHandler> room = New<RoomHandler>(New<CellArea>(IntVector2(1, 1), IntVector2(2, 2), 0));
    room->area = New<CellArea>(IntVector2(1, 1), IntVector2(2, 2), 0);
    room->hierarchyParent = GameObject::Create("Room")->transform();
    room->rawRoomCells.Add(IntVector2(1, 1));  // no other cell of its rectangle
    floor->rooms = {room};
    for (int x = 0; x < 10; ++x)
        for (int y = 0; y < 10; ++y) {
            map->SetTile(x, y, 0, 1);
            // Columns 8 and 9, which make up the third part, are too far from a room at 16 and are
            // not drawn.
            if (x >= 8) (*floor)[{x, y}]->distanceFromNearestRoom = 16;
        }
    for (int i = 0; i < 2; ++i) {  // a second build replaces what the first one made
        map->ForceBuild();
        RunFrames();
        EXPECT_EQ(room->hierarchyParent->ChildCount(), 1);
        EXPECT_EQ(map->layers[0]->roomChunks[0]->mesh->Vertices().size(), 4u);
        // Part (0, 0) has 16 tiles and has given one to the room, which leaves 15 with four
        // vertices each.
        EXPECT_EQ(VerticesOf(map, 0).size(), 4u * 15);
        EXPECT_EQ(VerticesOf(map, 0, 1).size(), 4u * 16);
        EXPECT_EQ(VerticesOf(map, 0, 2).size(), 0u);
    }
}

TEST_F(spkTileMapOnFloorTest, AnimatedTilesMoveInMeshesOfTheirOwn) {
    spkTileMap* map = MakeFloor(CellRows(10, ".........."), {"Floor"});
    spkSpriteCollectionData& tiles = *map->spriteCollection.Get();
    tiles.spriteDefinitions[1].metadata = New<TilesetIndexMetadata>();
    tiles.spriteDefinitions[1].metadata->usesAnimSequence = true;
    Ref<SimpleTilesetAnimationSequence> sequence = New<SimpleTilesetAnimationSequence>();
    sequence->entries = {{1, 0.1f}, {2, 0.2f}};
    // The two lists belong together by index: the sprite id at one place uses the sequence at the
    // same place of the other.
    tiles.SpriteIDsWithAnimationSequences = {1};
    tiles.SpriteDefinedAnimationSequences = {sequence};
    map->SetTile(2, 2, 0, 1);
    map->SetTile(3, 2, 0, 0);
    // Two builds must still leave a single animated tile at (2, 2), which the size below checks.
    for (int i = 0; i < 2; ++i) map->ForceBuild();
    RunFrames();
    // Only the still tile (3, 2) is in the part's mesh; the animated one has been left to its
    // animator.
    EXPECT_EQ(VerticesOf(map, 0).size(), 4u);
    const auto& animated = SPKTilemapChunkAnimator::PositionToAnimatorMap[{2, 2}];
    ASSERT_EQ(animated.size(), 1u);
    EXPECT_EQ(animated[0]->CurrentFrame(), 0);
    RunFrames(8);
    EXPECT_EQ(animated[0]->CurrentFrame(), 1);
    const SPKTilemapChunkAnimator* animator = animated[0]->animator;
    // The mesh stays and only its texture coordinates change, here to those of the sequence's
    // second entry, sprite 2.
    EXPECT_EQ(animator->GetComponent<MeshRenderer>()->mesh->Vertices()[0].uv, tiles.spriteDefinitions[2].uvs[0]);
    // One round takes 0.1 + 0.2 = 0.3 seconds; these frames lead past its end, and the sequence
    // starts again.
    RunFrames(11);
    EXPECT_EQ(animated[0]->CurrentFrame(), 0);
}
