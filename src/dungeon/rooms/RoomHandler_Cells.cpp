/*
 * Answers questions about a room's cells: what lies where, where something of a given size fits,
 * and which place suits a reward best. Searches gather candidates from the room's box or its cell
 * lists, test them against the floor's shared grid, and pass the rest to a small picker that takes
 * the nearest or a random one. The reward search builds on these and loosens its demands step by
 * step until a place turns up. Nothing here changes the room or the grid, but a floor must be
 * loaded, and searches by footprint also need the pathfinder.
 */
#include "actors/HealthHaver.h"
#include "ai/Pathfinder.h"
#include "core/OrvikRandom.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/OrvikUtility_View.h"
#include "view/camera/CameraController.h"

// Looks the floor up anew on each call, so no reference to a former floor's data is kept.
static const DungeonData& Grid() { return *GameManager::Instance()->Dungeon()->data; }

// Calls the function with each cell of a box, column by column.
template <class Visit>
static void ForEachCell(IntVector2 corner, IntVector2 size, Visit visit) {
    // Lists built this way are sorted by x, then y, so ties in NearestOf go to the leftmost cell.
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y) visit(corner + IntVector2(x, y));
}

template <class Test>
static bool AllCells(IntVector2 corner, IntVector2 size, Test test) {
    // Stops at the first cell that fails, so a test that adds something up, as in ScoreSpot, may
    // have seen just part of the box. A box without cells passes.
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y)
            if (!test(corner + IntVector2(x, y))) return false;
    return true;
}

// The first of the cells with the least distance.
template <class Distance>
static std::optional<IntVector2> NearestOf(const std::vector<IntVector2>& cells, Distance distance) {
    auto nearest = std::ranges::min_element(cells, {}, distance);
    return nearest == cells.end() ? std::nullopt : std::optional(*nearest);
}

static std::optional<IntVector2> RandomOf(const std::vector<IntVector2>& cells) {
    // An empty list has no index to draw.
    if (cells.empty()) return {};
    return cells[Random::Range(0, static_cast<int>(cells.size()))];
}

// --- What lies where ---

bool RoomHandler::ContainsCell(const CellData* cell) const {
    // Goes by position and not by address, so another CellData for the same position matches too.
    return std::ranges::find(roomCells, cell->position) != roomCells.end();
}

// Appends to allCells without clearing it and keeps duplicates. The filter at the end runs over
// the whole list, including what the caller had put there.
void RoomHandler::GetCellsAndAllConnectedExitsSlow(std::vector<IntVector2>& allCells, bool includeSecret) const {
    for (IntVector2 cell : rawRoomCells) allCells.push_back(cell);
    for (const Ref<PrototypeRoomExit>& exit : area->instanceUsedExits) {
        const Ref<RuntimeRoomExitData>* data = area->exitToLocalDataMap.Find(exit);
        const Ref<RuntimeExitDefinition>* definition = data ? exitDefinitionsByExit.Find(*data) : nullptr;
        if (!definition || !*definition) continue;
        const RuntimeExitDefinition& passage = **definition;
        auto isSecret = [](const RoomHandler* room) { return room && room->IsSecretRoom(); };
        // One secret end is enough to leave a passage out, even if this room is that end.
        if (!includeSecret && (isSecret(passage.upstreamRoom) || isSecret(passage.downstreamRoom))) continue;
        for (const auto* cells : {passage.GetCellsForRoom(this), passage.GetCellsForOtherRoom(this)})
            if (cells)
                for (IntVector2 cell : *cells) allCells.push_back(cell);
    }
    std::erase_if(allCells, [](IntVector2 position) {
        const CellData* cell = Grid()[position];
        return cell && cell->isWallMimicHideout;
    });
}

std::optional<IntVector2> RoomHandler::GetNearestCellToPosition(Vector2 position) const {
    return NearestOf(roomCells, [&](IntVector2 cell) { return Vector2::Distance(cell.ToVector2(), position); });
}

std::optional<IntVector2> RoomHandler::GetNearestFloorFacewall(IntVector2 start) const {
    std::vector<IntVector2> cells = roomCellsWithoutExits;
    // Keeps floor cells with a face wall directly above: for (4, 7) the wall must be at (4, 8).
    std::erase_if(cells, [](IntVector2 cell) {
        return Grid().GetCellTypeSafe(cell) != CellType::FLOOR || !Grid().isAnyFaceWall(cell.x, cell.y + 1);
    });
    return NearestOf(cells, [&](IntVector2 cell) { return IntVector2::DistanceSquared(cell, start); });
}

std::optional<IntVector2> RoomHandler::GetNearestFaceOrSidewall(IntVector2 start) const {
    std::vector<IntVector2> cells = roomCellsWithoutExits;
    // Asks for no floor type, unlike GetNearestFloorFacewall, so missing cells must be dropped
    // here before their side walls are read.
    std::erase_if(cells, [](IntVector2 cell) {
        const CellData* data = Grid()[cell];
        return !data || (!Grid().isAnyFaceWall(cell.x, cell.y + 1) && !data->IsSideWallAdjacent());
    });
    return NearestOf(cells, [&](IntVector2 cell) { return IntVector2::DistanceSquared(cell, start); });
}

IntVector2 RoomHandler::GetCellAdjacentToExit(const RuntimeExitDefinition* exitDef) const {
    for (IntVector2 position : roomCellsWithoutExits) {
        const CellData* cell = Grid()[position];
        const CellData* exit = cell ? cell->GetExitNeighbor() : nullptr;
        // A Manhattan distance of 1 rules out diagonals: from (3, 3) the exit cell (4, 3) counts,
        // while (4, 4) has distance 2. The cell must also belong to the exit asked for, as a room
        // may have several.
        if (exit && IntVector2::ManhattanDistance(position, exit->position) == 1 &&
            exitDef->ContainsPosition(exit->position))
            return position;
    }
    return {};
}

bool RoomHandler::CheckCellArea(IntVector2 basePosition, IntVector2 objDimensions) const {
    // A box that reaches beyond the existing cells fails.
    return AllCells(basePosition, objDimensions, [](IntVector2 position) {
        const CellData* cell = Grid()[position];
        return cell && cell->IsPassable();
    });
}

// --- Free places ---

std::vector<IntVector2> RoomHandler::FindAvailableCells(IntVector2 footprint, CellTypes passableCellTypes,
                                                        bool canPassOccupied,
                                                        const CellValidator& cellValidator) const {
    std::vector<IntVector2> cells;
    const Pathfinder* finder = Pathfinder::Instance();
    // Without a pathfinder the callers see a room that has no free cells.
    if (!finder) return cells;
    ForEachCell(area->basePosition, area->dimensions, [&](IntVector2 position) {
        const CellData* cell = Grid()[position];
        // The room's box may also cover cells of other rooms, hence the test for the owner. It
        // looks at the corner cell; the rest of the footprint is left to IsPassable and the
        // validator.
        if (cell && cell->parentRoom == this && !cell->isExitCell &&
            finder->IsPassable(position, footprint, passableCellTypes, canPassOccupied, cellValidator))
            cells.push_back(position);
    });
    return cells;
}

std::optional<IntVector2> RoomHandler::GetRandomAvailableCell(IntVector2 footprint, CellTypes passableCellTypes,
                                                              bool canPassOccupied,
                                                              const CellValidator& cellValidator) const {
    std::vector<IntVector2> cells = FindAvailableCells(footprint, passableCellTypes, canPassOccupied, cellValidator);
    // FindAvailableCells returns just cells that exist, so this lookup needs no null check.
    if (!canPassOccupied) std::erase_if(cells, [](IntVector2 cell) { return Grid()[cell]->containsTrap; });
    return RandomOf(cells);
}

std::optional<IntVector2> RoomHandler::GetNearestAvailableCell(Vector2 nearbyPoint, IntVector2 footprint,
                                                               CellTypes passableCellTypes, bool canPassOccupied,
                                                               const CellValidator& cellValidator) const {
    return NearestOf(FindAvailableCells(footprint, passableCellTypes, canPassOccupied, cellValidator),
                     [&](IntVector2 cell) {
                         // Measured from the point that GetClearanceOffset gives for the
                         // footprint, not from the bare cell. Squaring doesn't change the order.
                         return (Pathfinder::GetClearanceOffset(cell, footprint) - nearbyPoint).SqrMagnitude();
                     });
}

// Low weights win: one cell is drawn from the front share of the list sorted by weight. With 20
// cells and percentageBounds of 0.25 the bound is 5, so the draw is among the five lightest.
std::optional<IntVector2> RoomHandler::GetRandomWeightedAvailableCell(
    IntVector2 footprint, CellTypes passableCellTypes, bool canPassOccupied, const CellValidator& cellValidator,
    const std::function<float(IntVector2)>& cellWeightFinder, float percentageBounds) const {
    std::vector<std::pair<float, IntVector2>> cells;
    for (IntVector2 cell : FindAvailableCells(footprint, passableCellTypes, canPassOccupied, cellValidator))
        cells.emplace_back(cellWeightFinder(cell), cell);
    if (cells.empty()) return {};
    // A stable sort keeps cells of equal weight in the order they were found, so equal input puts
    // the same cells into the share.
    std::ranges::stable_sort(cells, {}, [](const auto& cell) { return cell.first; });
    int bound = Mathf::RoundToInt(cells.size() * percentageBounds);
    return cells[Random::Range(0, bound)].second;
}

std::optional<IntVector2> RoomHandler::GetOffscreenCell(IntVector2 footprint, CellTypes passableCellTypes,
                                                        bool canPassOccupied,
                                                        std::optional<Vector2> idealPosition) const {
    std::vector<IntVector2> cells;
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    ForEachCell(area->basePosition, area->dimensions, [&](IntVector2 cell) {
        // Visibility is judged by the middle of the corner cell alone.
        if (Grid().CheckInBoundsAndValid(cell) && !camera->PointIsVisible(cell.ToCenterVector2()) &&
            Pathfinder::Instance()->IsPassable(cell, footprint, passableCellTypes, canPassOccupied))
            cells.push_back(cell);
    });
    if (!idealPosition) return RandomOf(cells);
    // Only the height counts: for an ideal y of 12, a cell at y 11 beats one at y 14, however far
    // it lies to the side.
    return NearestOf(cells, [&](IntVector2 cell) { return std::abs(cell.y - idealPosition->y); });
}

IntVector2 RoomHandler::GetRandomAvailableCellDumb() const {
    constexpr int kTries = 1000;
    // Guesses instead of gathering, so a room with very few passable cells may end in the error
    // below. Each try takes two draws from the generation's random numbers.
    for (int i = 0; i < kTries; ++i) {
        int x = OrvikRandom::GenerationRandomRange(0, area->dimensions.x);
        int y = OrvikRandom::GenerationRandomRange(0, area->dimensions.y);
        IntVector2 cell = area->basePosition + IntVector2(x, y);
        if (CheckCellArea(cell, IntVector2::One())) return cell;
    }
    Log::Error("No available cells. Error.");
    return {};
}

// --- Good places ---

// How well an object of that size can be seen there; nothing when it can't stand there.
std::optional<float> RoomHandler::ScoreSpot(IntVector2 corner, IntVector2 size, bool restrictive) const {
    constexpr float kTopWall = -5, kNearWall = -2, kOpen = 2, kAbovePit = -50, kHurts = -50, kCentred = 10,
                    kNearlyCentred = 5;
    // Points add up cell by cell and are thrown away if a cell rules the spot out. A 2 by 2 spot
    // in the open middle of a room gets 1 + 4 * 2 + 10 = 19.
    float score = 1;
    bool isFree = AllCells(corner, size, [&](IntVector2 position) {
        const CellData* cell = Grid()[position];
        if (!cell) return false;
        if (cell->IsTopWall()) score += kTopWall;
        score += cell->HasWallNeighbor(true, true) ? kNearWall : kOpen;
        // Looks one cell down: what stands just above a pit loses 50 points but remains possible.
        if (Grid().isPit(position.x, position.y - 1)) score += kAbovePit;
        if (cell->doesDamage) score += kHurts;
        if (!cell->IsPassable()) return false;
        // Damage merely costs points in the loose mode, but rules the spot out in the restrictive
        // one.
        return !restrictive || (!cell->doesDamage && !cell->cellVisualData.IsPhantomCarpet && !cell->containsTrap);
    });
    if (!isFree) return {};
    // Twice the way from the middle of the room to that of the spot.
    IntVector2 way = area->basePosition * 2 + area->dimensions - (corner + size / 2) * 2;
    // The longer axis counts, in doubled units so that half cells need no fractions. In a 10 by 8
    // room at (0, 0), a 2 by 2 spot at (4, 3) gives 0 and the full bonus; at (6, 3) it gives 4 and
    // the smaller one.
    int distance = std::max(std::abs(way.x), std::abs(way.y));
    return score + (distance <= 3 ? kCentred : distance <= 5 ? kNearlyCentred : 0);
}

std::vector<RoomHandler::GoodSpot> RoomHandler::GetGoodSpotsInternal(int dx, int dy, bool restrictive) const {
    std::vector<GoodSpot> spots;
    // The condition asks whether there is a score, not whether it is positive, so spots at 0 or
    // below stay in the list.
    for (IntVector2 cell : roomCellsWithoutExits)
        if (std::optional<float> score = ScoreSpot(cell, IntVector2(dx, dy), restrictive))
            spots.push_back({cell, *score});
    return spots;
}

IntVector2 RoomHandler::GetRandomVisibleClearSpot(int dx, int dy) const {
    // The scores are ignored here; scoring just sorts out where the object can't stand.
    std::vector<GoodSpot> spots = GetGoodSpotsInternal(dx, dy, false);
    if (spots.empty()) return {};
    return spots[OrvikRandom::GenerationRandomRange(0, static_cast<int>(spots.size()))].cell;
}

IntVector2 RoomHandler::GetCenteredVisibleClearSpot(int dx, int dy) const {
    // Needs no first value, as the overload sets it before anything reads it.
    bool success;
    return GetCenteredVisibleClearSpot(dx, dy, success, false);
}

IntVector2 RoomHandler::GetCenteredVisibleClearSpot(int dx, int dy, bool& success, bool restrictive) const {
    std::vector<GoodSpot> spots = GetGoodSpotsInternal(dx, dy, restrictive);
    success = !spots.empty();
    // The first of the best spots wins. Epicenter is a fallback that hasn't been scored, which is
    // why success is reported beside it.
    return success ? std::ranges::max_element(spots, {}, &GoodSpot::score)->cell : Epicenter;
}

// --- Places for rewards ---

std::optional<IntVector2> RoomHandler::AuthoredRewardCell() const {
    if (area->IsProceduralRoom) return {};
    // Runtime data goes before the prototype, and NegOne means that no place was set. Places count
    // from the room's corner: (6, 5) in a room at (40, 20) is cell (46, 25).
    if (const RuntimePrototypeRoomData* data = area->runtimePrototypeData;
        data && data->rewardChestSpawnPosition != IntVector2::NegOne())
        return area->basePosition + data->rewardChestSpawnPosition;
    if (const PrototypeDungeonRoom* room = area->prototypeRoom();
        room && room->rewardChestSpawnPosition != IntVector2::NegOne())
        return area->basePosition + room->rewardChestSpawnPosition;
    return {};
}

// Whether one still gets everywhere when something stands there: exits beside it stay open, and its free sides hang
// together.
static bool LeavesWaysOpen(IntVector2 place, IntVector2 size) {
    // For a 2 by 1 object at (5, 5), corner is (4, 4) and far is (3, 2): a 4 by 3 box with the
    // object inside.
    const IntVector2 corner = place - IntVector2::One(), far = size + IntVector2::One();
    if (!AllCells(corner, size + IntVector2(2, 2), [](IntVector2 position) {
            const CellData* cell = Grid()[position];
            return !cell || !cell->isExitCell;
        }))
        return false;
    std::vector<IntVector2> around;
    // Goes once round the box in order. Each side leaves its last corner to the next side, so no
    // cell comes twice: a 2 by 1 object has 3 + 2 + 3 + 2 = 10 cells around it.
    for (int x = 0; x < far.x; ++x) around.push_back(corner + IntVector2(x, 0));
    for (int y = 0; y < far.y; ++y) around.push_back(corner + IntVector2(far.x, y));
    for (int x = far.x; x > 0; --x) around.push_back(corner + IntVector2(x, far.y));
    for (int y = far.y; y > 0; --y) around.push_back(corner + IntVector2(0, y));
    auto isFree = [](IntVector2 position) { return Grid()[position] && Grid()[position]->IsPassable(); };
    int sides = 0;
    // Counts free cells followed by a blocked one, the last cell being followed by the first. That
    // is the number of separate free stretches, or 0 if the ring is wholly free or wholly blocked.
    for (size_t i = 0; i < around.size(); ++i) sides += isFree(around[i]) && !isFree(around[(i + 1) % around.size()]);
    // With two stretches the object could plug the passage between them, as in a gap one cell
    // wide.
    return sides <= 1;
}

IntVector2 RoomHandler::GetBestRewardLocation(IntVector2 rewardSize, RewardLocationStyle style,
                                              bool giveChestBuffer) const {
    GameManager* game = GameManager::Instance();
    if (style == RewardLocationStyle::PlayerCenter) {
        return GetBestRewardLocation(rewardSize, LeadingPlayer()->CenterPosition(), giveChestBuffer);
    }
    // In the tutorial this style falls through to the authored place or the middle of the room.
    if (style == RewardLocationStyle::CameraCenter && !game->InTutorial)
        return GetBestRewardLocation(rewardSize, Vector2(OrvikUtility::ScreenCenterWorldPoint()), giveChestBuffer);
    std::optional<IntVector2> authored = AuthoredRewardCell();
    // The authored cell is a corner, so half the size is added to aim at the reward's middle.
    Vector2 ideal = authored ? authored->ToVector2() + rewardSize.ToVector2() / 2 : area->UnitCenter();
    return GetBestRewardLocation(rewardSize, ideal, giveChestBuffer);
}

IntVector2 RoomHandler::GetBestRewardLocation(IntVector2 rewardSize, Vector2 idealPoint, bool giveChestBuffer) const {
    struct Box {
        IntVector2 corner, size;
    };
    std::vector<Box> playerBoxes;
    for (const PlayerController* player : GameManager::Instance()->AllPlayers()) {
        const PixelCollider* hitbox = player->specRigidbody()->HitboxPixelCollider();
        IntVector2 corner = ToIntVector2(hitbox->UnitBottomLeft());
        // The extra one takes in the cell of the top right corner: corners in cells (3, 4) and (4,
        // 5) make a 2 by 2 box.
        playerBoxes.push_back({corner, ToIntVector2(hitbox->UnitTopRight()) - corner + IntVector2::One()});
    }
    // Players may stand in the margin, as just the reward itself is held against their boxes;
    // walls and traps are barred from both.
    auto isGood = [&](IntVector2 corner, IntVector2 margin) {
        for (const Box& box : playerBoxes)
            if (IntVector2::AABBOverlap(corner + margin, rewardSize, box.corner, box.size)) return false;
        // The margin counts on both sides, but vertically just below: a 2 by 1 chest with margin
        // (1, 2) needs 4 by 3 cells.
        const IntVector2 size = rewardSize + IntVector2(margin.x * 2, margin.y);
        for (int x = 0; x < size.x; ++x)
            if (Grid().isTopWall(corner.x + x, corner.y)) return false;
        return AllCells(corner, size, [](IntVector2 position) {
            const CellData* cell = Grid()[position];
            return cell && cell->type != CellType::WALL && !cell->containsTrap && !cell->PreventRewardSpawn;
        });
    };
    auto find = [&](IntVector2 margin, bool mayBlockWays) -> std::optional<IntVector2> {
        auto cell = GetNearestAvailableCell(idealPoint, rewardSize + IntVector2(margin.x * 2, margin.y),
                                            CellTypes::FLOOR, false, [&](IntVector2 corner) {
                                                return isGood(corner, margin) &&
                                                       (mayBlockWays || LeavesWaysOpen(corner + margin, rewardSize));
                                            });
        // The search returns the corner of the widened box. Adding the margin leads to the
        // reward's own corner, from (10, 10) to (11, 12) with margin (1, 2).
        return cell ? std::optional(*cell + margin) : std::nullopt;
    };
    // One cell beside a chest and two below it stay free, or one in rooms that are full.
    const IntVector2 margin = giveChestBuffer ? IntVector2(1, 2) : IntVector2();
    // The order sets what is given up first: a smaller margin is tried before a place that may
    // block a way.
    if (auto place = find(margin, false)) return *place;
    if (auto place = giveChestBuffer ? find({1, 1}, false) : std::nullopt) return *place;
    if (auto place = find(margin, true)) return *place;
    // This last resort is not tested against players or margins. The argument of value_or is
    // worked out even when there is an authored cell.
    return AuthoredRewardCell().value_or(GetCenteredVisibleClearSpot(3, 2));
}
