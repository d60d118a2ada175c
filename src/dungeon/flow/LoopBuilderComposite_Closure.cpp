/*
 * Closes a loop by building a hallway between two rooms that are already placed. All pairs of
 * their available exits are tried, nearest first: the first pair with a free rectangle between its
 * exits wins at once, otherwise the shortest path that was found becomes a winding hallway. A path
 * is extended to both exits, widened, cleared of thin walls and stored as cells relative to its
 * lower corner. Either way the hallway is a room that is stamped on the layout and then linked
 * between the two others. The functions share no state but the layout and the rooms they are
 * given.
 */
#include "dungeon/cells/DungeonData.h"
#include "dungeon/cells/IntRect.h"
#include "dungeon/flow/LoopBuilderComposite.h"
#include "dungeon/flow/LoopFlowBuilder.h"
#include "dungeon/flow/VavovaveLayoutManager.h"
#include "dungeon/prototypes/PrototypeRoomExit.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "run/RunFloor.h"

using Direction = DungeonDataDirection;

namespace {
constexpr int MAX_LOOP_DISTANCE_THRESHOLD = 30;
constexpr int MAX_LOOP_DISTANCE_THRESHOLD_MINES = 50;  // and in offices
// Exclusive: 18 by 19 cells, which is 342, still passes, while 14 by 25, exactly 350, doesn't.
constexpr int MAX_PROC_RECTANGLE_AREA = 350;
constexpr int MIN_PATH_THRESHOLD = 4;
constexpr int kReach = 3;  // cells from an exit's corridor to where a hallway begins

// The distance serves only for sorting. It is measured at the full reach on both sides, unlike the
// one that is held against the threshold.
struct Closure {
    PrototypeRoomExit* left;
    PrototypeRoomExit* right;
    int distance;
};

// The cell so far beyond the corridor of a room's exit.
IntVector2 CellBeyond(const RoomHandler* room, PrototypeRoomExit* exit, int reach) {
    // The result is a cell of the canvas, as the room's base position is added. The same step back
    // by one in both axes is made in PlaceProceduralPathRoom, so that cells from both places can
    // be compared.
    return room->area->basePosition + exit->GetExitOrigin(exit->exitLength + reach) - IntVector2::One();
}

int ReachOf(const PrototypeRoomExit* exit) {
    // SOUTH and WEST get 2 cells, NORTH and EAST 3.
    bool isAtLowerSide = exit->exitDirection == Direction::SOUTH || exit->exitDirection == Direction::WEST;
    return isAtLowerSide ? kReach - 1 : kReach;
}

bool IsHorizontal(const PrototypeRoomExit* exit) {
    return exit->exitDirection == Direction::EAST || exit->exitDirection == Direction::WEST;
}

// The nearest exits first.
std::vector<Closure> FindClosures(const RoomHandler* leftRoom, const RoomHandler* rightRoom) {
    std::vector<Closure> closures;
    // Three exits on one side and four on the other give twelve candidates. The sort is stable, so
    // equal distances keep the order of the exits and the outcome needs no random draw.
    for (PrototypeRoomExit* left : LoopBuilderComposite::GetAvailableExits(leftRoom))
        for (PrototypeRoomExit* right : LoopBuilderComposite::GetAvailableExits(rightRoom))
            closures.push_back({left, right,
                                IntVector2::ManhattanDistance(CellBeyond(leftRoom, left, kReach),
                                                              CellBeyond(rightRoom, right, kReach))});
    std::ranges::stable_sort(closures, {}, &Closure::distance);
    return closures;
}

// Between the cells before two exits, as far as a room there reaches.
IntRect GetExitRect(const PrototypeRoomExit* left, const PrototypeRoomExit* right, IntVector2 leftCell,
                    IntVector2 rightCell) {
    // The upper corner is exclusive, as the size is the plain difference of the two. An EAST exit
    // at (10,5) on the left and a WEST exit at (22,14) on the right give low (11,5) and high
    // (22,16), thus a rectangle of 11 by 11.
    IntVector2 low = IntVector2::Min(leftCell, rightCell), high = IntVector2::Max(leftCell, rightCell);
    bool isLeftFirst = leftCell.x < rightCell.x;
    if ((isLeftFirst ? left : right)->exitDirection == Direction::EAST) low.x += 1;
    // An exit that leads up or down at the right end needs two more columns, or the rectangle
    // would stop short of its opening. The same holds below for the rows of a sideways exit at the
    // upper end.
    if (!IsHorizontal(isLeftFirst ? right : left)) high.x += 2;
    // At equal height the left exit counts as the upper one.
    const PrototypeRoomExit* upper = leftCell.y >= rightCell.y ? left : right;
    if (IsHorizontal(upper)) high.y += 2;
    if (upper->exitDirection == Direction::SOUTH) high.y += 1;
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool HasGoodShape(const IntRect& rect) {
    // Keeps out halls that are too large and strips that are too long: 7 by 42 has an area of only
    // 294, but a ratio of six to one.
    return rect.Area() < MAX_PROC_RECTANGLE_AREA && rect.Aspect() < 5 && rect.Aspect() > 0.2f;
}

IntRect Grow(IntRect rect, const PrototypeRoomExit* left, const PrototypeRoomExit* right, int cells) {
    // The rectangle grows the way the exits point, away from their rooms. EAST and NORTH add up to
    // (1,1) and move only the upper corner. Opposite exits cancel out to zero; then the sides with
    // the openings stay put and the other two both move, so EAST against WEST with 4 cells turns a
    // height of 11 into 19.
    IntVector2 away = DungeonData::GetIntVector2FromDirection(left->exitDirection) +
                      DungeonData::GetIntVector2FromDirection(right->exitDirection);
    bool isOpposite = away == IntVector2::Zero();
    bool growsAlongX = isOpposite && !IsHorizontal(left), growsAlongY = isOpposite && IsHorizontal(left);
    IntVector2 low = rect.Min(), high = rect.Max();
    if (away.x < 0 || growsAlongX) low.x -= cells;
    if (away.x > 0 || growsAlongX) high.x += cells;
    if (away.y < 0 || growsAlongY) low.y -= cells;
    if (away.y > 0 || growsAlongY) high.y += cells;
    return IntRect::FromTwoPoints(low, high);
}

// A free rectangle that is large enough for a room.
std::optional<IntRect> FindClosingRect(const VavovaveLayoutManager* layout, const PrototypeRoomExit* left,
                                       const PrototypeRoomExit* right, IntVector2 leftCell, IntVector2 rightCell) {
    constexpr int kMinSide = 7, kLongSide = 12, kMaxGrowth = 4;
    IntRect rect = GetExitRect(left, right, leftCell, rightCell);
    if (rect.Width() < kMinSide || rect.Height() < kMinSide || rect.Metric() <= kLongSide) return {};
    // Exits that point the same way are left to the path search, and Grow relies on never seeing
    // them.
    if (!HasGoodShape(rect) || left->exitDirection == right->exitDirection) return {};
    if (!layout->CanPlaceRectangle(rect)) return {};
    // Tried from the largest growth down, so the first that fits is the largest. The rectangle
    // without growth has passed the same tests above and is the fallback.
    for (int growth = kMaxGrowth; growth > 0; --growth) {
        IntRect grown = Grow(rect, left, right, growth);
        if (HasGoodShape(grown) && layout->CanPlaceRectangle(grown)) return grown;
    }
    return rect;
}

RoomHandler* PlaceHallway(CellArea* area, const RoomHandler* finalRoom, VavovaveLayoutManager* layout) {
    auto room = New<RoomHandler>(area);
    // Counted from the final room alone; the distance of the initial one plays no part.
    room->distanceFromEntrance = finalRoom->distanceFromEntrance + 1;
    room->CalculateOpulence();
    layout->StampCellAreaToLayout(room);
    return room;
}

void FinalizeProceduralRoomConnectivity(const ExitPair& exits, RoomHandler* initialRoom, RoomHandler* finalRoom,
                                        RoomHandler* hallway) {
    // The hallway hangs below the initial room and has the final room as its child, while both
    // rooms list the hallway among their own children. Its own connections are entered directly;
    // only the two outer rooms have an exit to register.
    hallway->parentRoom = initialRoom;
    hallway->childRooms.push_back(finalRoom);
    hallway->connectedRooms.insert(hallway->connectedRooms.end(), {initialRoom, finalRoom});
    initialRoom->childRooms.push_back(hallway);
    initialRoom->RegisterConnectedRoom(hallway, exits.First);
    finalRoom->childRooms.push_back(hallway);
    finalRoom->RegisterConnectedRoom(hallway, exits.Second);
}

// Where a hallway turns back above itself. A wall that is one cell high can't be drawn: the cell above it would be
// closed, and with it the way.
void OpenThinWalls(std::vector<IntVector2>& cells) {
    // Judged by a copy, because the list grows during the loop and added cells must not count as
    // open. With cells open at heights 5 and 7 and closed at 6, the one at 6 is added; a gap of
    // two cells is left as a wall.
    const std::vector<IntVector2> hallway = cells;
    const auto isOpen = [&hallway](IntVector2 cell) { return std::ranges::find(hallway, cell) != hallway.end(); };
    for (IntVector2 cell : hallway)
        if (!isOpen(cell + IntVector2::Up()) && isOpen(cell + IntVector2::Up() * 2))
            cells.push_back(cell + IntVector2::Up());
}

// An end that is neither above nor beside its exit stays as it is.
void ConnectPathToExits(std::vector<IntVector2>& path, IntVector2 initialExit, IntVector2 finalExit) {
    auto extendTo = [&path](IntVector2 exit) {
        // Only an end in line with its exit is extended, which also makes sure that the loop below
        // arrives. From (8,4) to an exit at (5,4) it adds (7,4), (6,4) and (5,4).
        if (path.back().x != exit.x && path.back().y != exit.y) return;
        while (path.back() != exit) path.push_back(path.back() + (exit - path.back()).MajorAxis());
    };
    // The path ends at the initial room, so that end can grow at the back. It is turned round for
    // the other end and then back to its old order. The path must not be empty.
    extendTo(initialExit);
    std::ranges::reverse(path);
    extendTo(finalExit);
    std::ranges::reverse(path);
}
}  // namespace

int LoopBuilderComposite::GetMaxLoopDistanceThreshold() {
    return RunFloor::Made().Has(FloorTrait::LongWays) ? MAX_LOOP_DISTANCE_THRESHOLD_MINES : MAX_LOOP_DISTANCE_THRESHOLD;
}

RoomHandler* LoopBuilderComposite::AttemptLoopClosure(VavovaveLayoutManager* layout, RoomHandler* leftRoom,
                                                      RoomHandler* rightRoom) {
    int threshold = GetMaxLoopDistanceThreshold();
    std::vector<IntVector2> bestPath;
    ExitPair bestExits;
    for (const Closure& closure : FindClosures(leftRoom, rightRoom)) {
        IntVector2 leftCell = CellBeyond(leftRoom, closure.left, ReachOf(closure.left));
        IntVector2 rightCell = CellBeyond(rightRoom, closure.right, ReachOf(closure.right));
        // Goes on instead of stopping: the list is sorted by distances at full reach, which can
        // differ a little from this one, so a later pair may still be near enough.
        if (IntVector2::ManhattanDistance(leftCell, rightCell) >= threshold) continue;

        // Made anew for each pair, so the longer corridors set below affect no other candidate.
        ExitPair exits{New<RuntimeRoomExitData>(closure.left), New<RuntimeRoomExitData>(closure.right)};
        // A rectangle is taken even if a nearer pair has already yielded a path.
        if (auto rect = FindClosingRect(layout, closure.left, closure.right, leftCell, rightCell)) {
            // The rectangle begins beyond the corridors, which are lengthened to bridge the gap. A
            // path needs no such thing, as its own cells are extended to the exits.
            exits.First->additionalExitLength = exits.Second->additionalExitLength = kReach;
            return PlaceProceduralPathRoom(*rect, exits, leftRoom, rightRoom, layout);
        }
        IntVector2 direction = DungeonData::GetIntVector2FromDirection(closure.left->exitDirection);
        std::vector<IntVector2> path = layout->PathfindHallwayCompact(leftCell, direction, rightCell);
        if (path.empty() || !layout->CanPlaceRawCellPositions(path)) continue;
        // Only a shorter path replaces the best one, so of two equal ones that of the nearer exits
        // remains.
        if (!bestPath.empty() && path.size() >= bestPath.size()) continue;
        bestPath = std::move(path);
        bestExits = exits;
    }
    // An empty path fails the lower bound too, so this also covers the case that nothing was found
    // and bestExits was never filled. A path may be exactly as long as the threshold, though exits
    // at that distance are turned down.
    if (std::ssize(bestPath) > threshold || std::ssize(bestPath) < MIN_PATH_THRESHOLD) return nullptr;
    return PlaceProceduralPathRoom(std::move(bestPath), bestExits, leftRoom, rightRoom, layout);
}

RoomHandler* LoopBuilderComposite::PlaceProceduralPathRoom(const IntRect& rect, const ExitPair& exits,
                                                           RoomHandler* initialRoom, RoomHandler* finalRoom,
                                                           VavovaveLayoutManager* layout) {
    RoomHandler* room = PlaceHallway(New<CellArea>(rect.Min(), rect.Dimensions(), 0), finalRoom, layout);
    layout->StampComplexExitToLayout(exits.First, initialRoom->area);
    layout->StampComplexExitToLayout(exits.Second, finalRoom->area);
    FinalizeProceduralRoomConnectivity(exits, initialRoom, finalRoom, room);
    return room;
}

RoomHandler* LoopBuilderComposite::PlaceProceduralPathRoom(std::vector<IntVector2> path, const ExitPair& exits,
                                                           RoomHandler* initialRoom, RoomHandler* finalRoom,
                                                           VavovaveLayoutManager* layout) {
    ConnectPathToExits(path, initialRoom->area->basePosition + exits.First->ExitOrigin() - IntVector2::One(),
                       finalRoom->area->basePosition + exits.Second->ExitOrigin() - IntVector2::One());
    std::vector<IntVector2> cells = ComposeRoomFromPath(path);
    // Has to follow the widening, since it is the second row of cells that can leave a gap of just
    // one.
    OpenThinWalls(cells);
    IntVector2 minimum = IntVector2::MaxValue(), maximum = IntVector2::MinValue();
    for (IntVector2 cell : cells) {
        minimum = IntVector2::Min(minimum, cell);
        maximum = IntVector2::Max(maximum, cell);
    }
    // The area takes its cells relative to its lower corner: with the minimum at (12,7), cell
    // (13,9) becomes (1,2). Cells added after this step would have to be shifted as well.
    for (IntVector2& cell : cells) cell -= minimum;
    auto area = New<CellArea>(minimum, maximum - minimum, 0);
    area->proceduralCells = std::move(cells);
    RoomHandler* room = PlaceHallway(area, finalRoom, layout);
    FinalizeProceduralRoomConnectivity(exits, initialRoom, finalRoom, room);
    return room;
}

std::vector<IntVector2> LoopBuilderComposite::ComposeRoomFromPath(std::span<const IntVector2> path) {
    // A single cell has no neighbour to take a direction from and is returned as it is.
    if (path.size() < 2) return {path.begin(), path.end()};
    // A set, because the squares at corners overlap the cells next to them.
    HashSet<IntVector2> cells;
    auto add = [&cells](IntVector2 cell, std::initializer_list<IntVector2> offsets) {
        cells.Add(cell);
        for (IntVector2 offset : offsets) cells.Add(cell + offset);
    };
    auto stepFrom = [&path](size_t i) { return path[i + 1] - path[i]; };
    for (size_t i = 0; i < path.size(); ++i) {
        bool isEnd = i == 0 || i + 1 == path.size();
        // The test for an end comes first, as it keeps stepFrom from reading before the first cell
        // or past the last. Ends and corners get a square of four cells, straight parts one more
        // cell above or to the right. The path (0,0), (1,0), (2,0), (2,1) turns at (2,0) and
        // yields ten cells, two wide throughout.
        if (isEnd || stepFrom(i) != stepFrom(i - 1))
            add(path[i], {{1, 0}, {0, 1}, {1, 1}});
        else
            add(path[i], {stepFrom(i).x != 0 ? IntVector2(0, 1) : IntVector2(1, 0)});
    }
    std::vector<IntVector2> room;
    for (IntVector2 cell : cells) room.push_back(cell);
    return room;
}
