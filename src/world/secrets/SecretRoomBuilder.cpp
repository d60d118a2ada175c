/*
 * Hides a secret room behind meshes made of the floor's own tiles, one over its cells and one
 * across each exit to be shut. BuildRoomCover leads: it gathers the cells, builds ceiling and
 * walls, hands them to a SecretRoomManager and chooses how the room is revealed. Ceiling and walls
 * both go through TileMesh, which collects quads by sub-mesh and makes one object of them. The
 * ceiling's border depends on the isSecretRoomCell flags of the grid; for a room reached through
 * another secret one, some are cleared first and must be set again at the end.
 */
#include "world/secrets/SecretRoomBuilder.h"

#include "core/GameObjectExtensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/SecretRoomUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/tiles/BuilderUtil.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/TileIndexGrid.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "render/TilesetIndexMetadata.h"
#include "render/spkSpriteCollectionData.h"
#include "run/GameManager.h"
#include "world/secrets/SecretRoomDoorBeer.h"
#include "world/secrets/SecretRoomManager.h"

using enum DungeonDataDirection;

static Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }

// --- Tiles ---

namespace {

// How far in front of its cell a tile stands, and whether it leans away from the viewer like a wall.
struct TileDepth {
    // Added to the row of the cell to make z; the smaller z is nearer to the viewer.
    float offset;
    bool isTilted = false;
};

// Tiles of the floor, put together to one object.
class TileMesh {
public:
    // Each sub-mesh has one triangle list and one material, so both arrays share a fixed size and
    // a sub-mesh index must stay below it.
    explicit TileMesh(int subMeshCount) : m_triangles(subMeshCount), m_materials(subMeshCount) {}

    void Add(int subMesh, IntVector2 cell, int rawTile, TileDepth depth, Color top = Color::Black(),
             Color bottom = Color::Black());
    // At its lowest corner, or the whole cell there.
    GameObject* Build(const std::string& name, bool atWholeCell);

    // Colors are gathered either way; this only decides whether Build hands them to the mesh.
    bool UsesColors = true;

private:
    std::vector<Vector3> m_positions;
    std::vector<Vector2> m_uvs;
    std::vector<Color32> m_colors;
    std::vector<std::vector<int>> m_triangles;
    std::vector<Ref<Material>> m_materials;
};

void TileMesh::Add(int subMesh, IntVector2 cell, int rawTile, TileDepth depth, Color top, Color bottom) {
    const auto& sprites = Floor().tileIndices.dungeonCollection->inst()->spriteDefinitions;
    const int tile = BuilderUtil::GetTileFromRawTile(rawTile);
    // An index outside the collection adds nothing, so callers needn't test what an index list
    // gives them.
    if (tile < 0 || tile >= std::ssize(sprites)) return;
    const spkSpriteDefinition& sprite = sprites[tile];
    // The last tile added decides the material of its whole sub-mesh, so tiles with different
    // materials need different sub-meshes.
    m_materials[subMesh] = sprite.materialInst ? sprite.materialInst : sprite.material;
    // Taken before the corners go in, as it shifts the quad's indices past the vertices already
    // there. With four corners to a tile, the third tile starts at 8.
    const int first = static_cast<int>(m_positions.size());
    // Tilted and flat tiles differ in the sign of corner.y. In row 3 with an offset of 1.6, a
    // tilted tile one cell high goes from z 4.6 at its foot to 3.6 at its top, a flat one from 4.6
    // to 5.6.
    for (Vector3 corner : sprite.ConstructExpensivePositions())
        m_positions.emplace_back(cell.x + corner.x, cell.y + corner.y,
                                 cell.y + depth.offset + (depth.isTilted ? -corner.y : corner.y));
    m_uvs.insert(m_uvs.end(), sprite.uvs.begin(), sprite.uvs.begin() + 4);
    // Corners, UVs and colors are matched by position, so they must keep one order: the two lower
    // corners come first.
    for (Color color : {bottom, bottom, top, top}) m_colors.emplace_back(color);
    for (int index : spkSpriteDefinition::indices) m_triangles[subMesh].push_back(first + index);
}

GameObject* TileMesh::Build(const std::string& name, bool atWholeCell) {
    // Starting from the first vertex and not from zero keeps the minimum right for tiles far from
    // the origin. Without tiles the object lands at zero.
    Vector3 corner = m_positions.empty() ? Vector3() : m_positions[0];
    for (Vector3 position : m_positions)
        corner = {std::min(corner.x, position.x), std::min(corner.y, position.y), std::min(corner.z, position.z)};
    // Rounding moves the object but not the picture: a lowest z of 5.55 puts the object at 5 and
    // leaves 0.55 in the vertices.
    if (atWholeCell) corner = {std::floor(corner.x), std::floor(corner.y), std::floor(corner.z)};
    // This changes the gathered vertices themselves, so a TileMesh is good for one Build.
    for (Vector3& position : m_positions) position = position - corner;

    auto mesh = New<Mesh>();
    mesh->SetVertices(m_positions);
    mesh->SetUVs(m_uvs);
    if (UsesColors) mesh->SetColors(m_colors);
    mesh->SetSubMeshCount(static_cast<int>(m_triangles.size()));
    // A sub-mesh without tiles still gets its empty list, which keeps sub-meshes and materials in
    // step. The normals are computed from these triangles and so have to come after them.
    for (size_t i = 0; i < m_triangles.size(); ++i) mesh->SetTriangles(m_triangles[i], static_cast<int>(i));
    mesh->RecalculateBounds();
    mesh->RecalculateNormals();
    GameObject* object = GameObject::Create(name);
    object->transform()->SetPosition(corner);
    auto* renderer = object->AddComponent<MeshRenderer>();
    renderer->mesh = mesh;
    renderer->sharedMaterials = m_materials;
    return object;
}

// --- Which cells are walls ---

// For the border of a ceiling: what it covers counts as wall, and so do secret rooms for a mimic.
class CeilingNeighbors {
public:
    // Grid and cells are held by reference and must outlive this object.
    CeilingNeighbors(const DungeonData& data, const HashSet<IntVector2>& cells, bool includesSecret)
        : m_data(data), m_cells(cells), m_includesSecret(includesSecret) {}

    // Whether the border shows at each side, clockwise from the north.
    std::array<bool, 8> BordersOf(int x, int y) const {
        // A northern corner shows where the neighbor is an upper edge and this cell isn't, while
        // wall or edge goes on above this cell.
        auto isCornerOpen = [&](int side) {
            return IsTopWall(side, y) && !IsTopWall(x, y) && (IsWall(x, y + 1) || IsTopWall(x, y + 1));
        };
        // The border shows toward open floor. Toward a wall it shows only along the wall's face
        // rows, and toward a covered cell not at all, since IsFaceWallHigher refuses those.
        auto isSideOpen = [&](int side) {
            return IsWall(side, y) || IsTopWall(side, y) ? IsFaceWallHigher(side, y) : true;
        };
        // For the row below, IsFaceWallHigher reads as far down as y - 3, so row 4 looks at row 1.
        // In lower rows the three southern sides count as closed.
        constexpr int kFirstRowWithSouth = 4;
        const bool hasSouth = y >= kFirstRowWithSouth, south = hasSouth && IsFaceWallHigher(x, y - 1);
        auto isSouthCornerOpen = [&](int side) { return hasSouth && !south && IsFaceWallHigher(side, y - 1); };
        return {IsTopWall(x, y), isCornerOpen(x + 1),      isSideOpen(x + 1), isSouthCornerOpen(x + 1),
                south,           isSouthCornerOpen(x - 1), isSideOpen(x - 1), isCornerOpen(x - 1)};
    }

private:
    bool IsSecret(int x, int y) const {
        const CellData* cell = m_data.GetCellSafe(x, y);
        return cell && cell->isSecretRoomCell;
    }
    bool IsCovered(int x, int y) const { return m_cells.Contains({x, y}); }
    // Being covered doesn't make a cell a plain wall. IsTopWall needs that difference to find the
    // upper edge of the cover itself.
    bool IsPlainWall(int x, int y) const { return m_data.isWall(x, y) || (m_includesSecret && IsSecret(x, y)); }
    bool IsWall(int x, int y) const { return IsCovered(x, y) || IsPlainWall(x, y); }
    bool IsTopWall(int x, int y) const {
        // With a cover over open cells in rows 5 to 10, row 10 passes, as row 9 is covered and row
        // 11 isn't. Row 9 fails because row 10 is covered; m_includesSecret drops that last test.
        return !IsPlainWall(x, y) && IsWall(x, y - 1) && (m_includesSecret || !IsCovered(x, y + 1));
    }
    bool IsFaceWallHigher(int x, int y) const {
        // Finds the two lowest rows of a wall. With wall from row 4 upward, rows 4 and 5 pass
        // because rows 2 and 3 are open, while row 6 meets wall in row 4.
        auto isWallOrSecret = [&](int row) { return m_data.isWall(x, row) || IsSecret(x, row); };
        return !IsCovered(x, y) && isWallOrSecret(y) && !isWallOrSecret(y - 2);
    }

    const DungeonData& m_data;
    const HashSet<IntVector2>& m_cells;
    bool m_includesSecret;
};

const TileIndexGrid& GetBorderGridForCellPosition(IntVector2 position, const DungeonData& data) {
    const auto& materials = Floor().roomMaterialDefinitions;
    const CellData* cell = data[position];
    // A missing cell takes the first material, and a material without a border grid borrows the
    // first one's, so the first must have a grid.
    const int visualType = cell ? cell->cellVisualData.roomVisualTypeIndex : 0;
    const auto& grid = materials[visualType]->roomCeilingBorderGrid;
    return *(grid ? grid : materials[0]->roomCeilingBorderGrid);
}

}  // namespace

// --- The cover ---

GameObject* SecretRoomBuilder::GenerateRoomCeilingMesh(const Cells& cells, const std::string& objectName,
                                                       DungeonData* dungeonData, bool mimicCheck) {
    // The border lies a hundredth nearer than the fill, in row 10 at 6.98 against 6.99, so the two
    // don't compete for one depth.
    constexpr float CEILING_HEIGHT_OFFSET = -3.01f, BORDER_HEIGHT_OFFSET = -3.02f;
    const DungeonData& data = dungeonData ? *dungeonData : *Floor().data;
    const CeilingNeighbors neighbors(data, cells, mimicCheck);
    TileMesh mesh(2);
    mesh.UsesColors = false;
    for (IntVector2 cell : cells) {
        const TileIndexGrid& grid = GetBorderGridForCellPosition(cell, data);
        const int center = grid.centerIndices.GetIndexByWeight();
        const std::array<bool, 8> sides = neighbors.BordersOf(cell.x, cell.y);
        // Up to its northern border one sees the floor that lies behind; a dark strip there would tell of the room.
        if (!sides[0]) mesh.Add(0, cell, center, {CEILING_HEIGHT_OFFSET});
        // A cell with no side showing needs the fill alone.
        if (std::ranges::none_of(sides, std::identity())) continue;
        int border;
        if (grid.UsesRatChunkBorders) {
            // Below row 4, or where the grid has no cell, south is null and the flag passed on is
            // false.
            const CellData* south = cell.y >= 4 ? data.GetCellSafe(cell + IntVector2::Down()) : nullptr;
            TileIndexGrid::RatChunkResult result{};
            border =
                grid.GetRatChunkIndexGivenSides(sides, south && !south->HasFloorNeighbor(&data, false, true), result);
        } else {
            border = grid.GetIndexGivenEightSides(sides);
        }
        mesh.Add(1, cell, border, {BORDER_HEIGHT_OFFSET});
    }
    return mesh.Build(objectName, false);
}

GameObject* SecretRoomBuilder::GenerateWallMesh(DungeonDataDirection exitDirection, IntVector2 exitBasePosition,
                                                const std::string& objectName, DungeonData* dungeonData,
                                                bool abridged) {
    // These are the sub-mesh indices, and kCount gives their number, so it must stay last.
    enum { kCeiling, kCaps, kFaces, kShadows, kCount };
    const DungeonData& data = dungeonData ? *dungeonData : *Floor().data;
    // The choice of the border grid copes with a null cell, but addFaces reads through it, so a
    // northern or southern exit needs a cell at its base position.
    const CellData* cell = data[exitBasePosition];
    const TileIndexGrid& grid = GetBorderGridForCellPosition(exitBasePosition, data);
    const AOTileIndices& shadows = Floor().tileIndices.aoTileIndices;
    TileMesh mesh(kCount);

    auto addCeiling = [&](int x, int y) {
        mesh.Add(kCeiling, exitBasePosition + IntVector2(x, y), grid.centerIndices.GetIndexByWeight(), {-2.4f});
    };
    auto addCap = [&](int x, int y, const TileIndexList& tiles) {
        // Caps share cells with the ceiling and lie 0.05 nearer, so they show on top of it.
        mesh.Add(kCaps, exitBasePosition + IntVector2(x, y), tiles.GetIndexByWeight(), {-2.45f});
    };
    auto addFaces = [&](int lowerRow) {
        using enum TilesetIndexMetadataTilesetFlagType;
        // Green falls from 1 at the top over 0.5 to 0 at the foot. Both rows use the middle color
        // where they meet, so the gradient has no step.
        const Color top(0, 1, 1), middle(0, 0.5f, 1), bottom(0, 0, 1);
        auto tileOf = [&](TilesetIndexMetadataTilesetFlagType use) {
            return SecretRoomUtility::GetIndexFromTupleArray(cell, SecretRoomUtility::metadataLookupTableRef[use],
                                                             cell->cellVisualData.roomVisualTypeIndex);
        };
        for (int x : {0, 1}) {
            const IntVector2 lower = exitBasePosition + IntVector2(x, lowerRow);
            // Offsets 2 apart let the tilted rows join. With the lower tile in row 10, z goes from
            // 11.6 at its foot to 10.6 at its top, and the upper tile in row 11 begins at 11 - 0.4
            // = 10.6.
            mesh.Add(kFaces, lower + IntVector2::Up(), tileOf(FACEWALL_UPPER), {-0.4f, true}, top, middle);
            mesh.Add(kFaces, lower, tileOf(FACEWALL_LOWER), {1.6f, true}, middle, bottom);
        }
    };
    auto addShadow = [&](int x, int y, int tile, bool isTilted) {
        const Color color(0, 0, 1, 0);
        // At 1.55 an upright shadow stands 0.05 in front of the face in its row. The flat one a
        // row lower ends where it begins: 9 + 1 + 1.55 equals 10 + 1.55.
        mesh.Add(kShadows, exitBasePosition + IntVector2(x, y), tile, {1.55f, isTilted}, color, color);
    };

    if (exitDirection == NORTH || exitDirection == SOUTH) {
        // The faces fill the two rows under top, counted from the base position: -2 and -1 to the
        // north, 0 and 1 to the south.
        const int top = exitDirection == NORTH ? 0 : 2;
        if (exitDirection == SOUTH)  // to the north one sees the floor up to the caps
            for (int x : {0, 1}) addCeiling(x, top);
        addCap(0, top, grid.leftCapIndices);
        addCap(1, top, grid.rightCapIndices);
        addFaces(top - 2);
        if (exitDirection == SOUTH)
            for (int x : {0, 1}) {
                addShadow(x, 0, shadows.AOBottomWallBaseTileIndex, true);
                addShadow(x, -1, shadows.AOFloorTileIndex, false);
            }
    } else if (exitDirection == EAST || exitDirection == WEST) {
        // Side exits get no faces, only ceiling, caps and shadow. Abridged keeps ceiling rows 1
        // and 2 of the full -1 to 3, and below it drops the top cap and the highest shadow.
        for (int y = abridged ? 1 : -1; y <= (abridged ? 2 : 3); ++y) addCeiling(0, y);
        addCap(0, 1, grid.bottomCapIndices);
        addCap(0, 2, grid.verticalIndices);
        if (!abridged) addCap(0, 3, grid.topCapIndices);
        const bool isEast = exitDirection == EAST;
        for (int y = -1; y <= (abridged ? 0 : 1); ++y)
            addShadow(isEast ? 1 : -1, y, isEast ? shadows.AOFloorWallLeft : shadows.AOFloorWallRight, true);
    }
    // A direction other than these four has added no tiles, and an empty object comes out.
    GameObject* wall = mesh.Build(objectName, true);
    GameObjectExtensions::SetLayerRecursively(wall, Layers::ShadowCaster);
    return wall;
}

GameObject* SecretRoomBuilder::GenerateRoomDoorMesh(const RuntimeExitDefinition* exit, const RoomHandler* room,
                                                    DungeonData* dungeonData) {
    // The wall stands at the base position of the exit's other side, though its direction is seen
    // from this room.
    return GenerateWallMesh(
        exit->GetDirectionFromRoom(room),
        exit->upstreamRoom == room ? exit->GetDownstreamBasePosition() : exit->GetUpstreamBasePosition(),
        "secret room door object", dungeonData);
}

// No room, or one without a prototype, counts as not secret, so either end of an exit can be
// passed untested.
static bool IsSecret(const RoomHandler* room) {
    const PrototypeDungeonRoom* prototype = room ? room->area->prototypeRoom() : nullptr;
    return prototype && prototype->category == PrototypeDungeonRoomRoomCategory::SECRET;
}

// The eight neighbors add a ring around the room. Shared ones fall together in the set: a single
// cell gives 9 entries, two side by side give 12. The room must have a prototype.
static SecretRoomBuilder::Cells CellsAndNeighborsOf(const RoomHandler* room) {
    SecretRoomBuilder::Cells cells;
    for (IntVector2 local : *room->area->prototypeRoom()->GetCellRepresentationIncFacewalls()) {
        cells.Add(room->area->basePosition + local);
        for (IntVector2 step : IntVector2::CardinalsAndOrdinals()) cells.Add(room->area->basePosition + local + step);
    }
    return cells;
}

SecretRoomBuilder::Cells SecretRoomBuilder::GetRoomCeilingCells(RoomHandler* room) {
    Cells cells = CellsAndNeighborsOf(room);
    const auto& steps = IntVector2::CardinalsAndOrdinals();
    std::vector<IntVector2> offsets(steps.begin(), steps.end());
    // These reach into the second and third row above an exit cell, three columns wide.
    offsets.insert(offsets.end(), {{0, 2}, {0, 3}, {1, 2}, {1, 3}, {-1, 2}, {-1, 3}});
    // The cell itself goes in regardless; leadsAlongExit only names the offsets to leave out.
    auto cover = [&](IntVector2 cell, auto&& leadsAlongExit) {
        cells.Add(cell);
        for (IntVector2 offset : offsets)
            if (!leadsAlongExit(offset)) cells.Add(cell + offset);
    };
    for (PrototypeRoomExit* exit : room->area->instanceUsedExits) {
        const RuntimeRoomExitData* used = room->area->exitToLocalDataMap[exit];
        if (used->oneWayDoor) continue;
        const RuntimeExitDefinition& definition = *room->exitDefinitionsByExit[room->area->exitToLocalDataMap[exit]];
        const IntVector2 along = DungeonData::GetIntVector2FromDirection(exit->exitDirection);
        const Cells& others = *definition.GetCellsForOtherRoom(room);
        // A copy, as cells may be added to it below and the definition's own set has to stay as it
        // is.
        Cells own = *definition.GetCellsForRoom(room);
        // After generation, an exit between two secret rooms also takes the other side's cells
        // down to four rows under its own lowest: from row 16 up if that is row 20. Without cells
        // of its own it takes them all.
        if (!Dungeon::IsGenerating && IsSecret(definition.upstreamRoom) && IsSecret(definition.downstreamRoom)) {
            constexpr int kRowsBelow = 4;
            int lowest = INT32_MAX;
            for (IntVector2 cell : own) lowest = std::min(lowest, cell.y);
            for (IntVector2 cell : others)
                if (lowest == INT32_MAX || cell.y >= lowest - kRowsBelow) own.Add(cell);
        }
        // Offsets equal to the exit's step are left out. To the north that is just the next row
        // up, while those of 2 and 3 rows still count; the other side's cells below leave out all
        // rows upward.
        for (IntVector2 cell : own)
            cover(cell, [along](IntVector2 d) { return (d.x != 0 && d.x == along.x) || (d.y != 0 && d.y == along.y); });
        // To the south the other side's cells get no cover of their own.
        if (exit->exitDirection == SOUTH) continue;
        for (IntVector2 cell : others)
            cover(cell, [along](IntVector2 d) {
                return (d.x != 0 && d.x == along.x) || (d.y != 0 && (d.y > 0 ? 1 : -1) == along.y);
            });
    }
    return cells;
}

SecretRoomBuilder::Cells SecretRoomBuilder::CorrectForDoubledSecretRoomness(RoomHandler* room,
                                                                            const DungeonData* data) {
    // Lists the cells it changes so that the caller can undo it. The list stays empty unless the
    // room's single used exit has a secret room upstream.
    Cells opened;
    if (room->area->instanceUsedExits.size() != 1) return opened;
    const RuntimeExitDefinition& exit =
        *room->exitDefinitionsByExit[room->area->exitToLocalDataMap[room->area->instanceUsedExits[0]]];
    if (exit.downstreamRoom != room || !IsSecret(exit.upstreamRoom)) return opened;
    for (IntVector2 position : CellsAndNeighborsOf(exit.upstreamRoom)) {
        // The pointer to the grid is const, yet the cells behind it are written to, so the change
        // is seen by all who read the grid.
        CellData* cell = data->GetCellSafe(position);
        // Only flags that were set may be listed, or the undo would make other cells secret. Exit
        // cells keep theirs.
        if (!cell || !cell->isSecretRoomCell || cell->isExitCell) continue;
        cell->isSecretRoomCell = false;
        opened.Add(position);
    }
    return opened;
}

void SecretRoomBuilder::BuildRoomCover(RoomHandler* room, spkTileMap*, DungeonData* dungeonData) {
    // This has to come before the ceiling is built, whose border treats secret cells like walls in
    // IsFaceWallHigher.
    const Cells restored = Dungeon::IsGenerating ? Cells() : CorrectForDoubledSecretRoomness(room, dungeonData);
    const Cells cells = GetRoomCeilingCells(room);
    GameObject* ceiling = GenerateRoomCeilingMesh(cells, "secret room ceiling object", dungeonData);
    GameObject* root = GameObject::Create("Secret Room");
    PlacedThing::Name(root, room);
    root->transform()->SetPosition(ceiling->transform()->Position());
    ceiling->transform()->SetParent(root->transform());
    auto* manager = root->AddComponent<SecretRoomManager>();
    for (IntVector2 cell : cells) manager->ceilingCells.push_back(cell);
    manager->ceilingRenderer = ceiling->GetComponent<MeshRenderer>();
    manager->room = room;
    room->secretRoomManager = manager;

    for (PrototypeRoomExit* used : room->area->instanceUsedExits) {
        const Ref<RuntimeRoomExitData> data = room->area->exitToLocalDataMap[used];
        RuntimeExitDefinition* exit = room->exitDefinitionsByExit[data];
        // Between two secret rooms only the one that lies farther from the entrance is shut.
        if (data->oneWayDoor ||
            (!Dungeon::IsGenerating && exit->downstreamRoom != room && IsSecret(exit->downstreamRoom)))
            continue;
        auto* door = GenerateRoomDoorMesh(exit, room, dungeonData)->AddComponent<SecretRoomDoorBeer>();
        door->exitDef = exit;
        door->linkedRoom = room->connectedRoomsByExit[used];
        manager->doorObjects.emplace_back(door);
    }
    const std::vector<SecretRoomExitData> colliders = SecretRoomUtility::BuildRoomExitColliders(room);
    // Doors and colliders are matched by position alone, so both lists must follow the same order
    // of exits. The smaller size keeps the index inside both.
    for (size_t i = 0; i < std::min(colliders.size(), manager->doorObjects.size()); ++i)
        manager->doorObjects[i]->collider = colliders[i];

    using Style = SecretRoomManager::SecretRoomRevealStyle;
    // The fireplace goes by the room's name and leaves the floor's complex puzzle to another room.
    // The first other room takes that puzzle if the floor has triggers, and the flag keeps later
    // ones from it; they stay with the manager's initial style.
    if (room->GetRoomName().find("SewersEntrance") != std::string::npos) {
        manager->revealStyle = Style::FireplacePuzzle;
    } else if (!SecretRoomUtility::FloorHasComplexPuzzle && !Floor().SecretRoomComplexTriggers.empty()) {
        SecretRoomUtility::FloorHasComplexPuzzle = true;
        manager->revealStyle = Style::ComplexPuzzle;
    }
    // Style, doors and colliders are in place by now; a step that changes them belongs above this
    // call.
    manager->InitializeForStyle();
    // Anything that returns earlier would leave these cells marked as not secret.
    for (IntVector2 cell : restored) (*dungeonData)[cell]->isSecretRoomCell = true;
}
