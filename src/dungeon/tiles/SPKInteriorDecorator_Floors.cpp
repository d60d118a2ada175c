/*
 * Covers the floor of the current room with carpets and water. Both work in two stages: first they
 * gather a set of floor cells, then they choose a tile for each cell by which of its eight
 * neighbors belong to the set, so the set must be complete before the first tile is laid. Both
 * write to the same pattern layer and rely on flags in the cells to stay apart. A carpet sets
 * floorTileOverridden, and the searches for open floor and for water refuse such cells, so carpets
 * have to be laid first.
 */
#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/Carpetron.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/SPKInteriorDecorator.h"
#include "dungeon/tiles/TileIndexGrid.h"
#include "dungeon/tiles/spkTileMap.h"
#include "run/RunFloor.h"

namespace {
// The upper end is exclusive, as the callers rely on when they use the result as an index: Draw(0,
// 4) picks one of the four cardinals, and Draw(2, 5) gives 2, 3 or 4.
int Draw(int min, int max) { return OrvikRandom::GenerationRandomRange(min, max); }

using Cells = HashSet<IntVector2>;

// True means that the neighbor on that side is not in the set. The flags follow the order of
// CardinalsAndOrdinals, which GetIndexGivenEightSides gets unchanged.
std::array<bool, 8> FindBorders(const Cells& cells, IntVector2 cell) {
    std::array<bool, 8> borders;
    for (int i = 0; i < 8; ++i) borders[i] = !cells.Contains(cell + IntVector2::CardinalsAndOrdinals()[i]);
    return borders;
}
bool HasAny(const std::array<bool, 8>& borders) { return std::ranges::find(borders, true) != borders.end(); }

// How far the inner cells lie behind those at the edge, from 0. Empty where none lies farther than the second ring.
Dictionary<IntVector2, int> FindDepths(const Cells& cells) {
    // Spreads inwards ring by ring from the cells that have a border. Those edge cells are only in
    // seen and get no depth, which is how the caller tells them from inner ones.
    Dictionary<IntVector2, int> depths;
    Cells seen;
    std::vector<IntVector2> frontier;
    for (IntVector2 cell : cells) {
        if (!HasAny(FindBorders(cells, cell))) continue;
        frontier.push_back(cell);
        seen.Add(cell);
    }
    int depth = 0;
    for (; !frontier.empty(); ++depth) {
        std::vector<IntVector2> next;
        for (IntVector2 cell : frontier) {
            for (IntVector2 step : IntVector2::CardinalsAndOrdinals()) {
                IntVector2 neighbor = cell + step;
                // Add gives false for a cell that was reached before, so each cell keeps the depth
                // of the first ring that found it.
                if (!cells.Contains(neighbor) || !seen.Add(neighbor)) continue;
                next.push_back(neighbor);
                depths[neighbor] = depth;
            }
        }
        frontier = std::move(next);
    }
    // By now depth counts the rings, the edge included. A 3x3 carpet has 2 and is cleared; a 5x5
    // one has 3 and keeps depth 0 for its middle ring and 1 for its center.
    if (depth < 3) depths.Clear();
    return depths;
}
}  // namespace

// --- Carpets ---

void SPKInteriorDecorator::ProcessHardcodedUpholstery() {
    const auto& grids = RoomMaterial().carpetGrids;
    if (grids.empty()) return;
    // Drawn before any cell is looked at, so a room without such carpets takes this draw as well.
    const TileIndexGrid* grid = DungeonMaterial::GetRandomGridFromArray(grids);
    Cells carpet;
    const CellArea& area = *m_room->area;
    for (int x = 0; x < area.dimensions.x; ++x) {
        for (int y = 0; y < area.dimensions.y; ++y) {
            const CellData* cell = m_floor->data->GetCellSafe(area.basePosition + IntVector2(x, y));
            // The area is a rectangle and may hold cells of other rooms, hence the test for the
            // parent room.
            if (cell && cell->type == CellType::FLOOR && cell->parentRoom == m_room &&
                cell->cellVisualData.IsPhantomCarpet && !cell->HasPitNeighbor(m_floor->data))
                carpet.Add(cell->position);
        }
    }
    ApplyCarpetedHashset(carpet, grid);
}

void SPKInteriorDecorator::UpholsterRoom() {
    const DungeonMaterial& material = RoomMaterial();
    if (!material.supportsUpholstery) return;
    const TileIndexGrid* grid = DungeonMaterial::GetRandomGridFromArray(material.carpetGrids);
    if (!grid) return;
    // Either the whole open floor becomes one carpet, or only the largest rectangles in it do.
    ApplyCarpetedHashset(
        material.carpetIsMainFloor ? Carpetron::PostprocessFullRoom(FindOpenFloor()) : FindCarpetRectangles(), grid);
}

SPKInteriorDecorator::Cells SPKInteriorDecorator::FindOpenFloor() const {
    Cells open;
    const CellArea& area = *m_room->area;
    for (int x = 0; x < area.dimensions.x; ++x) {
        for (int y = 0; y < area.dimensions.y; ++y) {
            const CellData* cell = m_floor->data->GetCellSafe(area.basePosition + IntVector2(x, y));
            // Carpets laid by ProcessHardcodedUpholstery are left out twice over: their own cells
            // by the override flag, and the cells around them by the neighbor test, so that the
            // two never touch.
            if (cell && cell->type == CellType::FLOOR && cell->parentRoom == m_room && !cell->doesDamage &&
                !cell->cellVisualData.floorTileOverridden &&
                cell->cellVisualData.roomVisualTypeIndex == m_room->RoomVisualSubtype &&
                !cell->HasWallNeighbor(true, true) && !cell->HasPitNeighbor(m_floor->data) &&
                !cell->HasPhantomCarpetNeighbor(true))
                open.Add(cell->position);
        }
    }
    return open;
}

// As many of one size as there is room for; on floors known for their carpets also of a second size.
SPKInteriorDecorator::Cells SPKInteriorDecorator::FindCarpetRectangles() const {
    const CellArea& area = *m_room->area;
    int sizesLeft = RunFloor::Current().Has(FloorTrait::Carpets) ? 2 : 1;
    std::vector<Carpetron::Rectangle> rectangles;
    auto forEachCell = [&](const Carpetron::Rectangle& rectangle, auto action) {
        for (int x = rectangle.First.x; x <= rectangle.Second.x; ++x)
            for (int y = rectangle.First.y; y <= rectangle.Second.y; ++y) action(area.basePosition + IntVector2(x, y));
    };
    std::optional<IntVector2> lastSize;
    while (true) {
        Carpetron::Rectangle rectangle =
            Carpetron::MaxSubmatrix(m_floor->data->cellData, area.basePosition, area.dimensions, false, false, false,
                                    m_room->RoomVisualSubtype);
        // Second is the last cell inside the rectangle, so 2 to 6 makes a size of 5.
        IntVector2 size = rectangle.Second + IntVector2::One() - rectangle.First;
        // A strip of 3x5 is just large enough with 15 cells, while 3x4 with 12 ends the search.
        if (size.y < 3 || size.x < 3 || size.x * size.y < 15) break;
        // The first rectangle sets the size for free, and each change of size uses up one of
        // sizesLeft. With 1 the first other size ends the search; with 2 a second size is taken
        // and the third ends it. The rectangle that ends it is not marked, so its cells stay free
        // for channels.
        if (lastSize && *lastSize != size && --sizesLeft < 1) break;
        lastSize = size;
        forEachCell(rectangle, [&](IntVector2 cell) {
            m_floor->data->GetCellSafe(cell)->cellVisualData.floorTileOverridden =
                true;  // so that it isn't found again
        });
        rectangles.push_back(rectangle);
    }
    // Only a lone rectangle is reworked, and it may be split into two; several stay as they were
    // found.
    if (rectangles.size() == 1) {
        std::optional<Carpetron::Rectangle> bonus;
        rectangles[0] = Carpetron::PostprocessSubmatrix(rectangles[0], bonus);
        if (bonus) rectangles.push_back(*bonus);
    }
    Cells carpet;
    for (const Carpetron::Rectangle& rectangle : rectangles)
        forEachCell(rectangle, [&](IntVector2 cell) { carpet.Add(cell); });
    return carpet;
}

// The positions are floor cells, not relative to the room, and each must exist, since the cell is
// used without a test for null.
void SPKInteriorDecorator::ApplyCarpetedHashset(const Cells& cellsToEncarpet, const TileIndexGrid* carpetGrid) {
    if (!carpetGrid) return;
    const std::vector<int>& centers = carpetGrid->centerIndices.indices;
    bool hasStrata = carpetGrid->CenterIndicesAreStrata && !centers.empty();
    Dictionary<IntVector2, int> depths;
    if (hasStrata) depths = FindDepths(cellsToEncarpet);
    for (IntVector2 position : cellsToEncarpet) {
        std::array<bool, 8> borders = FindBorders(cellsToEncarpet, position);
        const int* depth = depths.Find(position);
        // An inner cell takes the center tile of its depth, and those deeper than the list is long
        // take the last: with 3 centers, depth 4 gives the tile at index 2. Where no depths were
        // kept, inner cells take the first center. Edge cells, and carpets without strata, go by
        // their borders.
        int tile = depth                           ? centers[std::min<size_t>(*depth, centers.size() - 1)]
                   : hasStrata && !HasAny(borders) ? centers.front()
                                                   : carpetGrid->GetIndexGivenEightSides(borders);
        CellData* cell = m_floor->data->GetCellSafe(position);
        m_map->SetTile(cell->positionInTilemap.x, cell->positionInTilemap.y, GlobalDungeonData::patternLayerIndex,
                       tile);
        cell->cellVisualData.floorType = CellVisualDataCellFloorType::Carpet;
        // Keeps later carpets and the channels off this cell.
        cell->cellVisualData.floorTileOverridden = true;
    }
}

// --- Channels: pools of water, and winding streams that begin in them ---

void SPKInteriorDecorator::DigChannels() {
    const DungeonMaterial& material = RoomMaterial();
    if (!material.supportsChannels) return;
    const TileIndexGrid* grid = DungeonMaterial::GetRandomGridFromArray(material.channelGrids);
    if (!grid) return;
    Cells water;
    std::vector<IntVector2> centers;
    DigPools(water, centers);
    for (IntVector2 center : centers)
        for (int i = Draw(1, 4); i > 0; --i) DigChannel(center, water);

    for (IntVector2 position : water) {
        std::array<bool, 8> borders = FindBorders(water, position);
        if (std::ranges::count(borders, true) == 1)
            for (int side = 0; side < 8; side += 2)
                borders[side] |= m_floor->data->isWall(position + IntVector2::CardinalsAndOrdinals()[side]);
        CellData* cell = m_floor->data->GetCellSafe(position);
        m_map->SetTile(cell->positionInTilemap.x, cell->positionInTilemap.y, GlobalDungeonData::patternLayerIndex,
                       grid->GetIndexGivenEightSides(borders));
        cell->cellVisualData.floorType = CellVisualDataCellFloorType::Water;
        // Has to be set before HandleRoomDecoration goes on to DecorateFloor.
        cell->cellVisualData.IsChannel = cell->cellVisualData.preventFloorStamping = true;
    }
}

void SPKInteriorDecorator::DigPools(Cells& water, std::vector<IntVector2>& centers) const {
    const DungeonMaterial& material = RoomMaterial();
    const CellArea& area = *m_room->area;
    constexpr int kMostTries = 1000;  // for materials that never give up
    int count = Draw(material.minChannelPools, material.maxChannelPools);
    // Only tries counts each round. The index moves on when a pool was dug or given up, so a
    // misfit that is tried again doesn't use up one of the pools.
    for (int i = 0, tries = 0; i < count && tries < kMostTries; ++tries) {
        int width = Draw(2, 5), height = Draw(2, 5);
        // Each draw is a declarator of its own, which fixes their order. As arguments of one call
        // they could be drawn in any order, and the same seed could give different pools.
        int left = Draw(0, area.dimensions.x - width), bottom = Draw(0, area.dimensions.y - height);
        IntVector2 corner = area.basePosition + IntVector2(left, bottom);
        std::vector<IntVector2> pool;
        // A pool of 2x2 is refused as too small; 2x3 is the smallest that passes.
        bool fits = left >= 0 && bottom >= 0 && width * height > 5;
        for (int cell = 0; cell < width * height && fits; ++cell) {
            // Runs through the pool column by column: with a height of 2, cell 5 is column 2, row
            // 1. The first unfit cell ends the loop, and nothing has reached the water yet.
            pool.push_back(corner + IntVector2(cell / height, cell % height));
            fits = IsValidPondCell(pool.back());
        }
        if (fits) {
            centers.push_back(corner + IntVector2(width / 2, height / 2));
            for (IntVector2 cell : pool) water.Add(cell);
        } else if (OrvikRandom::GenerationRandomValue() < material.channelTenacity) {
            continue;
        }
        ++i;
    }
}

// Wanders in legs of 3 to 7 steps, each in a new random direction, until it meets a wall or gets
// stuck. What was dug by then stays in the water. Streams may cross pools and each other, but not
// themselves.
void SPKInteriorDecorator::DigChannel(IntVector2 from, Cells& water) const {
    auto turnsOf = [](IntVector2 direction) {
        std::vector<IntVector2> turns(IntVector2::Cardinals().begin(), IntVector2::Cardinals().end());
        std::erase_if(turns, [direction](IntVector2 turn) { return turn == direction || turn == -direction; });
        return turns;
    };
    Cells channel;
    IntVector2 current = from;
    while (true) {
        // A leg needs at least two steps: if the first is blocked it turns, and the second then
        // digs a cell or returns. So each leg digs something or ends the stream, and the outer
        // loop can't run forever.
        int steps = Draw(3, 8);
        IntVector2 direction = IntVector2::Cardinals()[Draw(0, 4)];
        std::vector<IntVector2> turns = turnsOf(direction);
        for (int i = 0; i < steps; ++i) {
            IntVector2 next = current + direction;
            if (m_floor->data->GetCellTypeSafe(next) == CellType::WALL) return;
            if (IsValidChannelCell(next) && !channel.Contains(next)) {
                turns = turnsOf(direction);
                water.Add(next);
                channel.Add(next);
                current = next;
                continue;
            }
            // A blocked step turns left or right by chance, and both turns are then struck off. If
            // the chosen one is blocked too, none is left and the stream ends; digging a cell
            // brings both back. A turn uses up a step of the leg.
            if (turns.size() < 2) return;
            direction = turns[Draw(0, static_cast<int>(turns.size()))];
            std::erase(turns, direction);
            std::erase(turns, -direction);
        }
    }
}

// Stricter than for streams, which may run along walls where a pool may not lie.
bool SPKInteriorDecorator::IsValidPondCell(IntVector2 position) const {
    const CellData* cell = m_floor->data->GetCellSafe(position);
    return cell && !cell->HasNonTopWallWallNeighbor() && IsValidChannelCell(position);
}

// Water that is already dug is no obstacle here, because it is marked in the cells only after all
// streams are done. That lets pools overlap and streams leave the pool they begin in.
bool SPKInteriorDecorator::IsValidChannelCell(IntVector2 position) const {
    const CellData* cell = m_floor->data->GetCellSafe(position);
    return cell && m_room->ContainsPosition(position) && cell->type == CellType::FLOOR && !cell->doesDamage &&
           !cell->HasPitNeighbor(m_floor->data) && !cell->isOccupied && !cell->cellVisualData.floorTileOverridden &&
           cell->cellVisualData.pathTilesetGridIndex < 0 &&  // streams end before rails
           cell->cellVisualData.roomVisualTypeIndex == m_room->RoomVisualSubtype;
}
