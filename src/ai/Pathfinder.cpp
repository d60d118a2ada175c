/*
 * Keeps a node for each cell of the grid and searches them for ways, lowest estimated cost first.
 * Until Initialize has set the grid, there are no nodes to search. Obstacles only mark their room
 * as dirty; its occupied cells and clearances are worked out later, in EachFrame or on request.
 * GetPath spreads from the start through VisitNode and Reach, which write into the nodes, and
 * RecreatePath follows the parents back. Smooth is a separate call that drops positions where
 * Walkable finds a straight line.
 */
#include "ai/Pathfinder.h"

#include "ai/Path.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/OccupiedCells.h"

CLASS(Pathfinder, Component);

void Pathfinder::WhenCreated() { s_instance = this; }
void Pathfinder::WhenDestroyed() { s_instance = nullptr; }

// Only rooms with a player in them are brought up to date. The others stay in the list until a
// player is there or somebody calls TryRecalculateRoomClearances.
void Pathfinder::EachFrame() {
    if (m_dirtyRooms.empty()) return;
    for (const PlayerController* player : PlayersHere())
        if (RoomHandler* room = player->CurrentRoom()) TryRecalculateRoomClearances(room);
}

void Pathfinder::ClearPerLevelData() {
    if (!s_instance) return;
    s_instance->m_registeredObstacles.Clear();
    s_instance->m_dirtyRooms.clear();
}

// --- The grid ---

void Pathfinder::Initialize(DungeonData* dungeonData) {
    m_width = dungeonData->Width();
    m_height = dungeonData->Height();
    m_nodes.assign(m_width * m_height, {});
    IntVector2 last(m_width - 1, m_height - 1);
    SetNodes(*dungeonData, {}, last);
    RecalculateClearances({}, last);
}

void Pathfinder::InitializeRegion(DungeonData* dungeonData, IntVector2 basePosition, IntVector2 dimensions) {
    constexpr IntVector2 kMargin(3, 3);
    // Ids depend on the width, so the old nodes are taken out before it changes. With a width
    // going from 10 to 12, the node at (3, 2) moves from 23 to 27. The grid must not shrink, or
    // old nodes would have no place.
    std::vector<PathNode> oldNodes = std::exchange(m_nodes, {});
    int oldWidth = m_width;
    m_width = dungeonData->Width();
    m_height = dungeonData->Height();
    m_nodes.resize(m_width * m_height);
    for (int i = 0; i < std::ssize(oldNodes); ++i) m_nodes[IdOf({i % oldWidth, i / oldWidth})] = std::move(oldNodes[i]);
    SetNodes(*dungeonData, basePosition - kMargin, basePosition + dimensions + kMargin);
    RecalculateClearances(basePosition, basePosition + dimensions - IntVector2::One());
}

// The range includes max and is cut to the grid, so a margin may reach past the edge: from (-2,
// -2), nodes are set from (0, 0) on.
void Pathfinder::SetNodes(const DungeonData& grid, IntVector2 min, IntVector2 max) {
    for (int x = std::max(min.x, 0); x <= std::min(max.x, m_width - 1); ++x) {
        for (int y = std::max(min.y, 0); y <= std::min(max.y, m_height - 1); ++y) {
            PathNode& node = m_nodes[IdOf({x, y})] = {};
            node.Cell = grid.GetCellSafe(x, y);
            node.Position = {x, y};
        }
    }
}

// Each square grows by one from the smallest of its neighbours, so those come first.
void Pathfinder::RecalculateClearances(IntVector2 min, IntVector2 max) {
    // Outside the grid counts as blocked, so a free cell in the last row or column gets 1.
    auto clearanceAt = [this](int x, int y) {
        const PathNode* node = NodeAt({x, y});
        return node ? node->SquareClearance : 0;
    };
    // With 2, 1 and 2 to the right, above and diagonally, a free cell gets 1 + 1 = 2. The range
    // must lie inside the grid, as nodes are written without a check.
    for (int y = max.y; y >= min.y; --y) {
        for (int x = max.x; x >= min.x; --x) {
            PathNode& node = m_nodes[IdOf({x, y})];
            bool isFree = node.IsPassable(CellTypes::FLOOR, false, {});
            node.SquareClearance =
                isFree ? 1 + std::min({clearanceAt(x + 1, y), clearanceAt(x, y + 1), clearanceAt(x + 1, y + 1)}) : 0;
        }
    }
}

const Pathfinder::PathNode* Pathfinder::NodeAt(IntVector2 pos) const {
    bool isInside = pos.x >= 0 && pos.y >= 0 && pos.x < m_width && pos.y < m_height;
    return isInside ? &m_nodes[IdOf(pos)] : nullptr;
}

bool Pathfinder::IsValidPathCell(IntVector2 pos) const {
    const PathNode* node = NodeAt(pos);
    return node && node->Cell;
}

bool Pathfinder::CellValidator_NoTopWalls(IntVector2 cell) {
    const CellData* data = GameManager::Instance()->Dungeon()->data->GetCellSafe(cell);
    return !data || !data->IsTopWall();
}

// --- What is in the way ---

void Pathfinder::RegisterObstacle(OccupiedCells* cells, RoomHandler* parentRoom) {
    m_registeredObstacles[parentRoom].push_back(cells);
    FlagRoomAsDirty(parentRoom);
}

void Pathfinder::DeregisterObstacle(OccupiedCells* cells, RoomHandler* parentRoom) {
    std::erase(m_registeredObstacles[parentRoom], cells);
    FlagRoomAsDirty(parentRoom);
}

// A null room or one that is already listed is ignored, so a room is worked out once however many
// of its obstacles changed.
void Pathfinder::FlagRoomAsDirty(RoomHandler* room) {
    if (room && std::ranges::find(m_dirtyRooms, Ref(room)) == m_dirtyRooms.end()) m_dirtyRooms.push_back(room);
}

void Pathfinder::TryRecalculateRoomClearances(RoomHandler* room) {
    if (std::erase(m_dirtyRooms, room)) RecalculateRoomClearances(room);
}

void Pathfinder::RecalculateRoomClearances(RoomHandler* room) {
    const DungeonData& grid = *GameManager::Instance()->Dungeon()->data;
    // The marks are built anew from the registered obstacles alone; a cell of the room that was
    // marked in another way loses its mark.
    for (IntVector2 cell : room->roomCells)
        if (CellData* data = grid.GetCellSafe(cell)) data->isOccupied = false;
    // All are freed before the first is flagged. In a single loop, freeing one obstacle could wipe
    // cells that an earlier one had just flagged.
    for (OccupiedCells* obstacle : m_registeredObstacles[room]) obstacle->FreeCells();
    for (OccupiedCells* obstacle : m_registeredObstacles[room]) obstacle->FlagCells();
    // Before Initialize the cells can be marked, but there are no nodes to write clearances to.
    if (m_nodes.empty()) return;
    IntVector2 corner = room->area->basePosition;
    RecalculateClearances(corner, corner + room->area->dimensions - IntVector2::One());
}

void Pathfinder::UpdateActorPath(std::span<const IntVector2> cells) { ChangeActorPathCounts(cells, 1); }
void Pathfinder::RemoveActorPath(std::span<const IntVector2> cells) { ChangeActorPathCounts(cells, -1); }

// Adding and removing must come in pairs with the same cells, since the count raises the weight of
// a cell for every search.
void Pathfinder::ChangeActorPathCounts(std::span<const IntVector2> cells, int change) {
    for (IntVector2 cell : cells)
        if (NodeAt(cell)) m_nodes[IdOf(cell)].ActorPathCount += change;
}

// --- Single cells ---

CellType Pathfinder::PathNode::Type() const { return Cell ? Cell->type : CellType::WALL; }
bool Pathfinder::PathNode::IsOccupied() const { return Cell && Cell->isOccupied; }

static bool Includes(CellTypes types, CellType type) { return (types & static_cast<CellTypes>(type)) != CellTypes{}; }

// A covered pit is as good as floor.
bool Pathfinder::PathNode::IsPassable(CellTypes passableCellTypes, bool canPassOccupied,
                                      const CellValidator& cellValidator) const {
    if (!canPassOccupied && IsOccupied()) return false;
    CellType type = Type();
    // Type() is WALL without a cell, so a PIT has one and Cell can be read here.
    if (!Includes(passableCellTypes, type) &&
        !(type == CellType::PIT && Cell->fallingPrevented && Includes(passableCellTypes, CellType::FLOOR)))
        return false;
    return !cellValidator || cellValidator(Position);
}

// The validator is asked about the cell at pos alone; the rest of the body is tested without it.
bool Pathfinder::IsPassable(IntVector2 pos, IntVector2 clearance, CellTypes passableCellTypes, bool canPassOccupied,
                            const CellValidator& cellValidator) const {
    const PathNode* node = NodeAt(pos);
    return node && node->IsPassable(passableCellTypes, canPassOccupied, cellValidator) &&
           HasClearance(*node, clearance, passableCellTypes, canPassOccupied);
}

bool Pathfinder::HasClearance(const PathNode& node, IntVector2 clearance, CellTypes passableCellTypes,
                              bool canPassOccupied) const {
    // SquareClearance holds for unoccupied floor only, so it answers just this case without a
    // loop: a 3 by 3 creature fits on a node with 4, not on one with 2. Otherwise the cells are
    // looked at one by one.
    if (clearance.x == clearance.y && passableCellTypes == CellTypes::FLOOR && !canPassOccupied)
        return node.SquareClearance >= clearance.x;
    if (node.Cell) return HasRectClearance(node.Position, clearance, passableCellTypes, canPassOccupied);
    Log::Error("CellData is null");
    return false;
}

bool Pathfinder::HasRectClearance(IntVector2 position, IntVector2 clearance, CellTypes passableCellTypes,
                                  bool canPassOccupied) const {
    for (int x = position.x; x < position.x + clearance.x; ++x) {
        for (int y = position.y; y < position.y + clearance.y; ++y) {
            const PathNode* node = NodeAt({x, y});
            if (!node || !node->IsPassable(passableCellTypes, canPassOccupied, {})) return false;
        }
    }
    return true;
}

// The cost of standing there: dear beside walls, over pits and on ground that hurts, and next to forbidden behind the
// tops of walls.
int Pathfinder::GetWeight(const PathNode& node, IntVector2 clearance, CellTypes passableCellTypes) const {
    // Each kind counts once, however many cells of the body it touches. Beside a wall, with one
    // other creature about to come through, a cell costs 2 + 10 + 1 = 13, against 2 for open
    // floor.
    constexpr int kTile = 2, kNextToWall = 10, kTopWall = 2000, kPit = 10, kHarm = 30;
    if (!node.Cell) {
        Log::Error("CellData is null");
        return node.ActorPathCount + kTile;
    }
    // Whoever may cross pits pays neither for them nor for ground that hurts.
    bool avoidsPits = !Includes(passableCellTypes, CellType::PIT);
    auto isPit = [=](const CellData& cell) {
        return avoidsPits && cell.type == CellType::PIT && !cell.fallingPrevented;
    };
    bool isHarmful = avoidsPits && node.Cell->doesDamage;
    bool isTopWall = node.Cell->isOccludedByTopWall;
    bool isNextToWall = node.Cell->isNextToWall();
    bool isOverPit = isPit(*node.Cell);
    // The cell at the lower left was read above and is skipped. A top wall ends both loops, as its
    // 2000 outweighs whatever else could be added.
    for (int x = 0; x < clearance.x && !isTopWall; ++x) {
        for (int y = 0; y < clearance.y && !isTopWall; ++y) {
            const PathNode* other = x == 0 && y == 0 ? nullptr : NodeAt(node.Position + IntVector2(x, y));
            if (!other || !other->Cell) continue;
            isOverPit |= isPit(*other->Cell);
            isHarmful |= avoidsPits && other->Cell->doesDamage;
            isTopWall = other->Cell->isOccludedByTopWall;
            isNextToWall |= !isTopWall && other->Cell->isNextToWall();
        }
    }
    return kTile + node.ActorPathCount + isNextToWall * kNextToWall + isTopWall * kTopWall + isOverPit * kPit +
           isHarmful * kHarm;
}

// --- Paths ---

// Whether the goal lies under the creature.
static bool AtGoal(IntVector2 current, IntVector2 goal, IntVector2 clearance) {
    return goal.IsWithin(current, current + clearance - IntVector2::One());
}

bool Pathfinder::GetPath(IntVector2 start, IntVector2 end, Ref<Path>& path, IntVector2 clearance,
                         CellTypes passableCellTypes, const CellValidator& cellValidator,
                         const ExtraWeightingFunction& extraWeightingFunction, bool canPassOccupied) {
    path = nullptr;
    // Nothing is left to walk, so this path is empty: ask Count() before First(), which needs a
    // position.
    if (start == end) {
        path = New<Path>();
        return true;
    }
    const PathNode* first = NodeAt(start);
    if (!first || !first->Cell) return false;  // whoever is moved elsewhere may be in the rock for a moment
    // A new number makes the marks of earlier searches stale without clearing the nodes. Nodes
    // begin with 0, the first search with 1.
    ++m_pass;
    m_openList.Clear();
    Search search{end, clearance, passableCellTypes, cellValidator, extraWeightingFunction, canPassOccupied};
    int startId = IdOf(start);
    // The start skips the tests in VisitNode, so a creature on a blocked cell can still find a way
    // out of it.
    Reach(startId, -1, search);
    if (int endId = IdOf(end); endId < 0 || endId >= std::ssize(m_nodes)) {
        Log::Error("endId was outside the bounds of the array: endId={0},length={1}", endId, m_nodes.size());
        return false;
    }
    while (m_openList.Count() > 0) {
        int id = m_openList.Remove().NodeId;
        const PathNode& node = m_nodes[id];
        // A larger creature may cover the goal from a cell beside it, so the last position needn't
        // be end itself: 2 by 2 cells from (4, 4) also cover (5, 5).
        if (AtGoal(node.Position, end, clearance)) {
            path = RecreatePath(id, clearance);
            return true;
        }
        // Such a node is not extended, so with MaxSteps at 40 a path has up to 41 positions, the
        // start included.
        if (node.Steps >= MaxSteps) continue;
        // The edges are tested by position, as an id beyond the end of a row would belong to the
        // next one.
        if (node.Position.y < m_height - 1) VisitNode(id + m_width, id, search);
        if (node.Position.y > 0) VisitNode(id - m_width, id, search);
        if (node.Position.x > 0) VisitNode(id - 1, id, search);
        if (node.Position.x < m_width - 1) VisitNode(id + 1, id, search);
    }
    // No cell that was reached scored better than the start, so path stays null. Otherwise the way
    // leads to the best one found.
    if (search.bestId == startId) return false;
    path = RecreatePath(search.bestId, clearance);
    path->WillReachFinalGoal = false;
    return true;
}

// The first way to a cell counts, even if a cheaper one turns up later.
void Pathfinder::VisitNode(int nodeId, int parentId, Search& search) {
    const PathNode& node = m_nodes[nodeId];
    if (node.Pass == m_pass || !node.Cell) return;
    if (!node.IsPassable(search.passableCellTypes, search.canPassOccupied, search.cellValidator)) return;
    if (!HasClearance(node, search.clearance, search.passableCellTypes, search.canPassOccupied)) return;
    Reach(nodeId, parentId, search);
}

void Pathfinder::Reach(int nodeId, int parentId, Search& search) {
    constexpr int kPerStep = 2, kPerActorPath = 6;
    PathNode& node = m_nodes[nodeId];
    node.Pass = m_pass;
    node.ParentId = parentId;
    node.Steps = 0;
    node.CombinedWeight = GetWeight(node, search.clearance, search.passableCellTypes);
    node.EstimatedRemainingDist = kPerStep * IntVector2::ManhattanDistance(node.Position, search.goal);
    if (parentId >= 0) {
        const PathNode& parent = m_nodes[parentId];
        node.Steps = parent.Steps + 1;
        node.CombinedWeight += parent.CombinedWeight;
        if (search.extraWeightingFunction) {
            // The first step has none before it, so the function is given a zero step.
            IntVector2 prevStep =
                parent.ParentId >= 0 ? parent.Position - m_nodes[parent.ParentId].Position : IntVector2();
            node.CombinedWeight += search.extraWeightingFunction(prevStep, node.Position - parent.Position);
        }
    }
    // Ranks the ends for a path that falls short: three cells away with nobody coming through is
    // 6, two cells away with one creature expected is 4 + 6 = 10. On a tie the earlier cell stays.
    int score = node.EstimatedRemainingDist + kPerActorPath * node.ActorPathCount;
    if (search.bestId < 0 || score < search.bestScore) {
        search.bestId = nodeId;
        search.bestScore = score;
    }
    // With cells at 2 each and the goal at (4, 2), the start at (1, 0) goes in with 2 + 10 + 2 =
    // 14. A step to (2, 0) gives 4 + 8 + 2 = 14 too, one to (0, 0) gives 4 + 12 + 2 = 18 and waits
    // longer.
    m_openList.Add({nodeId, node.CombinedWeight + node.EstimatedRemainingDist + kPerStep});
}

Ref<Path> Pathfinder::RecreatePath(int destId, IntVector2 clearance) const {
    std::list<IntVector2> positions;
    // The start has the parent -1, which ends the loop. Adding in front turns the order round, so
    // the path begins with the start cell.
    for (int id = destId; id >= 0; id = m_nodes[id].ParentId) positions.push_front(m_nodes[id].Position);
    return New<Path>(std::move(positions), clearance);
}

// --- Straight lines ---

// A box that moves.
struct Pathfinder::Walker {
    Vector2 extents;
    CellTypes passableCellTypes;
    bool canPassOccupied;
    IntVector2 clearance;

    struct Corner {
        Vector2 offset;
        IntVector2 clearance;  // of the cells that the box takes up from there
    };
    // Clearances count up and to the right, so each corner gets the part of the box that lies that
    // way. For a 2 by 3 body, the upper right has one cell, the lower right 1 by 3, the upper left
    // 2 by 1 and the lower left all.
    std::array<Corner, 4> Corners() const {
        return {{{extents, IntVector2::One()},
                 {{extents.x, -extents.y}, {1, clearance.y}},
                 {{-extents.x, extents.y}, {clearance.x, 1}},
                 {-extents, clearance}}};
    }
};

// What the box stands in at the beginning it may leave, but not enter again; and it never gets to dearer cells than the
// cheapest that it has come through.
bool Pathfinder::Walkable(Vector2 start, Vector2 end, const Walker& walker, bool ignoreWeightChecks) const {
    constexpr float kStep = 0.2f;
    float remaining = Vector2::Distance(start, end);
    // Also keeps a line of no length from being asked for its direction.
    if (remaining < kStep) return true;
    Vector2 step = (end - start).Normalized() * kStep;
    std::array corners = walker.Corners();

    int maxWeight = 0;
    bool isOnPit = false, isInOccupied = false;
    for (const auto& [offset, clearance] : corners) {
        const PathNode* node = NodeAt(IntVector2(start + offset));
        if (!node) continue;
        if (!ignoreWeightChecks) maxWeight = std::max(maxWeight, GetWeight(*node, clearance, walker.passableCellTypes));
        isOnPit |= node->Type() == CellType::PIT;
        isInOccupied |= node->IsOccupied();
    }
    // Without weight checks, or with no corner inside the grid, nothing was weighed and there is
    // no limit.
    if (maxWeight <= 0) maxWeight = std::numeric_limits<int>::max();

    std::array<IntVector2, 4> cells, lastCells;
    // No box in the grid has these cells, so the first point is tested too.
    lastCells.fill(IntVector2::MinValue());
    for (Vector2 point = start; remaining >= 0; point += step, remaining -= kStep) {
        for (size_t i = 0; i < cells.size(); ++i) cells[i] = IntVector2(point + corners[i].offset);
        if (cells == lastCells) continue;  // nothing new
        lastCells = cells;
        // Pits and occupied cells stay open only while some corner has been in one at every point
        // so far; the &= below closes them for good.
        CellTypes passable = isOnPit ? walker.passableCellTypes | CellTypes::PIT : walker.passableCellTypes;
        bool canPassOccupied = walker.canPassOccupied || isInOccupied;
        int highestWeight = 0;
        bool isPit = false, isOccupied = false;
        for (size_t i = 0; i < cells.size(); ++i) {
            const PathNode* node = NodeAt(cells[i]);
            if (!node || !node->IsPassable(passable, canPassOccupied, {})) return false;
            isPit |= node->Type() == CellType::PIT;
            isOccupied |= node->IsOccupied();
            if (ignoreWeightChecks) continue;
            int weight = GetWeight(*node, corners[i].clearance, walker.passableCellTypes);
            if (weight > maxWeight) return false;
            // The limit is lowered by the weight with the full clearance, which can be higher than
            // the one just compared.
            if (corners[i].clearance != walker.clearance)
                weight = GetWeight(*node, walker.clearance, walker.passableCellTypes);
            highestWeight = std::max(highestWeight, weight);
        }
        // The limit can only fall. After a start beside a wall at 12, open floor lowers it to 2,
        // and a later cell at 12 ends the line.
        if (!ignoreWeightChecks) maxWeight = std::min(maxWeight, highestWeight);
        isOnPit &= isPit;
        isInOccupied &= isOccupied;
    }
    return true;
}

void Pathfinder::Smooth(Path* path, Vector2 startPos, Vector2 extents, CellTypes passableCellTypes,
                        bool canPassOccupied, IntVector2 clearance) {
    std::list<IntVector2>& positions = path->Positions;
    if (positions.size() < 2) return;
    constexpr float kHalfPixel = 0.5f / 16;
    // A body as wide as its cell would touch the next one: from a centre at 3.5, extents of 0.5
    // reach 4.0, which is cell 4. Less 0.03125 they end at 3.96875, in cell 3.
    Walker walker{extents - Vector2(kHalfPixel, kHalfPixel), passableCellTypes, canPassOccupied, clearance};
    auto isOccupied = [this](IntVector2 cell) {
        const PathNode* node = NodeAt(cell);
        return node && node->IsOccupied();
    };

    // From where the creature stands. Nobody minds the weight of the first two cells, so it gets away from walls.
    bool leavesOccupied = !canPassOccupied && isOccupied(ToIntVector2(startPos));
    // Round 0 only asks whether the first position can be reached. Each later round tries the
    // second and drops the first if the line is clear: of three positions with the third out of
    // reach, the last two remain. One is always left.
    for (int tested = 0;; ++tested) {
        auto next = tested == 0 ? positions.begin() : std::next(positions.begin());
        if (next == positions.end()) return;
        if (!Walkable(startPos, GetClearanceOffset(*next, clearance), walker, tested < 2)) break;
        if (tested > 0) positions.pop_front();
        // Out of an occupied cell, the first free position is kept as the next goal and not
        // skipped for one farther on.
        if (leavesOccupied && !isOccupied(positions.front())) break;
    }

    // From each cell that is left.
    auto from = positions.begin();
    // Tries to do without next. Of five cells in a row with equal weights, the second, third and
    // fourth go in turn and both ends stay. Erasing from a list leaves its other iterators valid,
    // so afterNext can still be used.
    for (auto next = std::next(from); next != positions.end() && std::next(next) != positions.end();) {
        auto afterNext = std::next(next);
        if (Walkable(GetClearanceOffset(*from, clearance), GetClearanceOffset(*afterNext, clearance), walker))
            positions.erase(next);
        else
            from = next;
        next = afterNext;
    }
}
