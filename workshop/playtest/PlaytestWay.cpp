/*
 * Finds the hero's way over the floor and walks him along it. Search spreads from his cell over
 * the grid and leaves in m_nodes, for the cells it reaches, the length of the shortest way and the
 * cell before; the other queries read these results. Walk is called each frame: it renews the
 * search now and then, steers for a point on the path, and lets HandleObstacle roll, shoot, or
 * mark cells as avoided when he gets stuck. Results carry the number of their search, so a new one
 * makes the old ones void without clearing them. Forget drops everything and belongs before a new
 * floor.
 */
#include "playtest/PlaytestWay.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "items/IPlayerInteractable.h"
#include "net/GameNetPortal.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "run/StaticReferenceManager.h"
#include "world/breakables/FlippableCover.h"
#include "world/carts/MovingPlatform.h"
#include "world/carts/PathMover.h"
#include "world/elevators/PortalGunPortalController.h"

// A pit may be covered, or have a bridge, which may be hidden: he has thrown something to see where.
static bool IsBridge(const Ref<SpeculativeRigidbody>& platform) {
    // A platform with a PathMover travels, so it may be gone by the time he arrives.
    return platform && platform->GetComponent<MovingPlatform>() && !platform->GetComponent<PathMover>();
}
static bool IsGround(const CellData* cell) {
    return cell && (cell->type == CellType::FLOOR ||
                    (cell->type == CellType::PIT &&
                     (cell->fallingPrevented || std::ranges::any_of(cell->platforms, IsBridge))));
}

bool PlaytestWay::IsOpenPit(const CellData* cell) { return cell && cell->type == CellType::PIT && !IsGround(cell); }

// The order matters: up, right, down, left, then the diagonals. FindCost and SpreadFrom take the
// first four as the straight steps, and SpreadFrom looks up the sides of a diagonal by these
// indices.
static constexpr IntVector2 kSteps[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}, {1, 1}, {1, -1}, {-1, -1}, {-1, 1}};

void PlaytestWay::Forget() {
    m_nodes.clear();
    m_path.clear();
    // So far back that the next Search doesn't have to wait for its pause.
    m_searchFrame = -1000;
}

void PlaytestWay::ForgetObstacles() {
    // Just the marks go. The last search stays usable until the next one, which may start at once.
    for (Node& node : m_nodes) node.avoidedUntil = 0;
    m_searchFrame = -1000;
}

void PlaytestWay::Avoid(Vector2 place, float radius, int frames) {
    const IntVector2 middle = ToIntVector2(place);
    const int reach = int(radius) + 1;
    // Both are kept from going below 0 and x within the width, so that no id lands in another row.
    // A y that is too high gives an id past the end of m_nodes, which is checked below; before the
    // first search that holds for each id.
    for (int x = std::max(0, middle.x - reach); x <= std::min(m_width - 1, middle.x + reach); ++x)
        for (int y = std::max(0, middle.y - reach); y <= middle.y + reach; ++y)
            if (const size_t id = IdOf({x, y});
                id < m_nodes.size() && Vector2::Distance(IntVector2(x, y).ToCenterVector2(), place) <= radius)
                m_nodes[id].avoidedUntil = PlaytestClock::Now() + frames;
}

// --- What can be crossed ---

// The doorway belongs to the rooms on both sides, and he may stand in his part of it.
bool PlaytestWay::IsBehindLock(const CellData& cell) const {
    const DungeonDoorController* door = cell.exitDoor;
    // A key doesn't help with a busted lock.
    return door && door->isLocked && (!m_hasKeys || door->lockIsBusted) && cell.parentRoom != m_room;
}

// The order of the tests decides: a lock he can't open bars even the door in whose doorway he
// stands, but a seal on that door doesn't. A locked door that gets past the first test is one he
// has a key for, or his own side of it.
bool PlaytestWay::IsOpenDoor(const CellData& cell) const {
    const DungeonDoorController* door = cell.exitDoor;
    if (IsBehindLock(cell)) return false;
    if (!door || door == m_doorway || door->isLocked) return true;
    using enum DungeonDoorController::DungeonDoorMode;
    // Doors of these three modes stay shut while sealed. The others count as open, except in a
    // fight.
    bool opensByItself =
        door->doorMode != COMPLEX && door->doorMode != SINGLE_DOOR && door->doorMode != ONE_WAY_DOOR_ONLY_UNSEALS;
    return !door->IsSealed() || (opensByItself && !m_isFighting);
}

// He would come out of the other one, again and again.
static bool IsInPortal(Vector2 place) {
    constexpr float kReach = 1.6f;
    return std::ranges::any_of(StaticReferenceManager::AllPortals, [place](const auto& portal) {
        return portal && Vector2::Distance(portal->specRigidbody()->UnitCenter(), place) < kReach;
    });
}

// He slides over it. A flipped one he pushes before him, or shoots to pieces.
static bool IsTable(IntVector2 cell) {
    bool isThere = false;
    PhysicsEngine::Instance()->Query(cell.ToVector2(), (cell + IntVector2::One()).ToVector2(),
                                     [&](const SpeculativeRigidbody* body) {
                                         // The body may be a part of the table, so its parents are
                                         // searched as well.
                                         isThere = body->gameObject()->GetComponentInParent<FlippableCover>();
                                         return !isThere;
                                     });
    return isThere;
}

// None where he can't go. Otherwise a plain cell costs 2 and a table 20, harmful ground adds 20,
// each straight neighbor that is a pit 4, and one that is blocked 1. So a cell in a narrow
// corridor costs 2 + 1 + 1 = 4 and one at the edge of a pit 6, which keeps him in the middle where
// there is room.
std::optional<int> PlaytestWay::FindCost(const DungeonData& floor, IntVector2 position) const {
    const CellData* cell = floor.GetCellSafe(position);
    if (!IsGround(cell) || !IsOpenDoor(*cell)) return std::nullopt;
    if (cell->isOccupied && !IsTable(position)) return std::nullopt;
    if (IsInPortal(position.ToCenterVector2())) return std::nullopt;
    if (cell->isSecretRoomCell && cell->nearestRoom && cell->nearestRoom->IsSecretRoom()) return std::nullopt;
    int cost = cell->isOccupied ? 20 : 2;
    if (PlaytestSight::IsHarmful(floor, position.ToCenterVector2())) cost += 20;
    for (int i = 0; i < 4; ++i) {
        const CellData* next = floor.GetCellSafe(position + kSteps[i]);
        if (next && next->type == CellType::PIT && !next->fallingPrevented)
            cost += 4;
        else if (!next || next->type == CellType::WALL || next->isOccupied)
            cost += 1;
    }
    return cost;
}

// The cost of a cell is worked out once per search and then taken from its node. LookAround has to
// come first, as it sizes m_nodes and starts the new number.
std::optional<int> PlaytestWay::CostOf(const DungeonData& floor, IntVector2 position) {
    if (!floor.CheckInBounds(position)) return std::nullopt;
    Node& node = m_nodes[IdOf(position)];
    // The stamp is set even if the cell turns out to be blocked, so that an empty cost is
    // remembered as well.
    if (std::exchange(node.costSearch, m_search) != m_search) {
        node.cost = FindCost(floor, position);
        node.isTable = node.cost && floor.GetCellSafe(position)->isOccupied;
    }
    return node.cost;
}

// Where a roll over a narrow pit ends.
std::optional<IntVector2> PlaytestWay::FarSide(const DungeonData& floor, IntVector2 cell, IntVector2 step) {
    // With pits at x = 5 and 6, a roll from 4 lands on 7, provided that 7 and 8 can both be walked
    // on, since he may slide on a little. A third pit is too wide, and without any pit there is no
    // need to roll.
    constexpr int kWidest = 2;
    IntVector2 next = cell + step;
    for (int width = 0; width <= kWidest; ++width, next = next + step)
        if (!IsOpenPit(floor.GetCellSafe(next)))
            return width > 0 && CostOf(floor, next) && CostOf(floor, next + step) ? std::optional(next) : std::nullopt;
    return std::nullopt;
}

// --- The search ---

// On which he stands who has his feet over the edge.
static IntVector2 GroundBeside(const DungeonData& floor, IntVector2 pit) {
    for (const IntVector2& step : IntVector2::CardinalsAndOrdinals())
        if (const CellData* cell = floor.GetCellSafe(pit + step); cell && cell->IsPassable()) return pit + step;
    // With no ground around, the search begins in the pit itself.
    return pit;
}

void PlaytestWay::Search(const PlaytestSight& sight, bool isUrgent) {
    constexpr int kPause = 40, kShortPause = 5, kFall = 75;
    const int frame = PlaytestClock::Now();
    // An urgent search, after cells were marked as avoided, waits 5 frames instead of 40, but is
    // still not run every frame.
    if (frame - m_searchFrame < (isUrgent ? kShortPause : kPause)) return;
    IntVector2 start = sight.cell;
    if (!m_nodes.empty() && IsOpenPit(sight.floor->GetCellSafe(start))) {
        // Over a pit he is rolling or falling. The way found before stays in use that long; if he
        // is still there afterwards, he stands on the edge.
        if (frame - m_searchFrame < kFall) return;  // no way leads out of it
        start = GroundBeside(*sight.floor, start);
    }
    m_searchFrame = frame;
    // The path was built from the parents that are about to be replaced.
    m_path.clear();
    LookAround(sight);
    // If he has shut himself in with avoided cells, the marks are lifted, and the next call may
    // search again.
    if (sight.floor->CheckInBounds(start) && !Spread(*sight.floor, start)) ForgetObstacles();
}

// Notes what the tests for doors and cells rely on, so that one search judges the whole floor by
// the same state.
void PlaytestWay::LookAround(const PlaytestSight& sight) {
    m_hasKeys = sight.hero->carriedConsumables.DuzEvudirs() > 0 || sight.hero->carriedConsumables.InfiniteKeys();
    m_room = sight.room;
    m_isFighting = sight.room && sight.room->IsSealed();
    const CellData* here = sight.floor->GetCellSafe(sight.cell);
    m_doorway = here ? here->exitDoor.Get() : nullptr;
    m_width = sight.floor->Width();
    // Nodes that are there already keep their values, so marks of avoided cells outlast a search.
    // The lengths and costs in them become void through the new number.
    m_nodes.resize(size_t(m_width) * sight.floor->Height());
    ++m_search;
}

// False when no way leads anywhere.
bool PlaytestWay::Spread(const DungeonData& floor, IntVector2 start) {
    bool leadsAnywhere = false;
    Reach(start, 0, -1);
    for (int length = 0; m_waiting > 0; ++length) {
        std::vector<int>& row = m_rows[length % m_rows.size()];
        m_waiting -= int(row.size());
        for (const int id : row) {
            // A cell is queued again when a shorter way to it turns up. The older entry stays in
            // its row and is passed over here.
            if (m_nodes[id].length != length) continue;  // a shorter way was found
            leadsAnywhere |= SpreadFrom(floor, id);
        }
        row.clear();
    }
    return leadsAnywhere;
}

bool PlaytestWay::SpreadFrom(const DungeonData& floor, int id) {
    constexpr int kStraight = 4, kOutOfThings = 30, kRoll = 50;
    const IntVector2 cell = CellOf(id);
    const int length = m_nodes[id].length;
    // Inside a thing he may leave by straight steps onto ground that would otherwise be blocked,
    // at a price of 30 each, until he reaches a free cell.
    const bool isInside = !CostOf(floor, cell);  // of what stands there, such as the car that brought him
    bool leadsAnywhere = false;
    auto go = [&](IntVector2 next, int cost) {
        // Avoided cells are refused here and not in their cost, so they don't count as walls when
        // the corners of a diagonal are judged.
        if (m_nodes[IdOf(next)].avoidedUntil > PlaytestClock::Now()) return;
        leadsAnywhere = true;
        Reach(next, length + cost, id);
    };
    std::array<std::optional<int>, kStraight> costs;
    // A free neighbor is walked to. Past a blocked one he may roll if there is a far side; at 50
    // this pays when the way around is longer than some 25 plain cells.
    for (int step = 0; step < kStraight; ++step) {
        const IntVector2 next = cell + kSteps[step];
        costs[step] = CostOf(floor, next);
        if (costs[step])
            go(next, *costs[step]);
        else if (std::optional<IntVector2> far = FarSide(floor, cell, kSteps[step]))
            go(*far, kRoll);
        else if (const CellData* around = floor.GetCellSafe(next);
                 isInside && IsGround(around) && !IsBehindLock(*around))
            go(next, kOutOfThings);
    }
    if (isInside) return leadsAnywhere;
    auto isCorner = [&](int side) { return !costs[side] || m_nodes[IdOf(cell + kSteps[side])].isTable; };
    for (int step = kStraight; step < int(std::size(kSteps)); ++step) {
        const IntVector2 way = kSteps[step];
        // For the step to the upper right, the cells above and to the right must both be free, and
        // neither may be a table.
        if (isCorner(way.y > 0 ? 0 : 2) || isCorner(way.x > 0 ? 1 : 3)) continue;  // he would get caught there
        // On plain ground a diagonal costs 3 and the two straight steps 4, so it is preferred.
        if (const std::optional<int> cost = CostOf(floor, cell + way)) go(cell + way, *cost + 1);
    }
    return leadsAnywhere;
}

void PlaytestWay::Reach(IntVector2 cell, int length, int parent) {
    Node& node = m_nodes[IdOf(cell)];
    // Of two ways of equal length the first stays. This also keeps a cell from being queued
    // without end.
    if (node.search == m_search && node.length <= length) return;
    node.search = m_search;
    node.length = length;
    node.parent = parent;
    m_rows[length % m_rows.size()].push_back(IdOf(cell));
    ++m_waiting;
}

// The length found by the last search, or -1 for what it didn't reach. Tables give -1 too: a way
// may lead over them, but shouldn't end there.
int PlaytestWay::LengthTo(IntVector2 cell) const {
    if (m_nodes.empty() || cell.x < 0 || cell.x >= m_width || cell.y < 0) return -1;
    size_t id = IdOf(cell);
    return id < m_nodes.size() && m_nodes[id].search == m_search && !m_nodes[id].isTable ? m_nodes[id].length : -1;
}

std::optional<IntVector2> PlaytestWay::NearestCell(Vector2 point, float maxDistance) const {
    std::optional<IntVector2> nearest;
    // Starts at the limit and shrinks, so a cell exactly at maxDistance still counts.
    float least = maxDistance;
    int reach = int(maxDistance) + 1;
    IntVector2 middle(int(std::floor(point.x)), int(std::floor(point.y)));
    for (int x = middle.x - reach; x <= middle.x + reach; ++x)
        for (int y = middle.y - reach; y <= middle.y + reach; ++y) {
            float distance = Vector2::Distance(IntVector2(x, y).ToCenterVector2(), point);
            if (distance > least || LengthTo({x, y}) < 0) continue;
            least = distance;
            nearest = IntVector2(x, y);
        }
    return nearest;
}

// Looks through the 9 by 9 cells around the thing for one that he can reach and from which he can
// use it: the one closest to the thing if isNearest, otherwise the one with the shortest way.
std::optional<Vector2> PlaytestWay::PlaceToUse(const PlaytestSight& sight, IPlayerInteractable& thing,
                                               bool isNearest) const {
    constexpr int kAround = 4;
    constexpr float kSurely = 0.8f;  // of its reach
    const auto* component = dynamic_cast<Component*>(&thing);
    if (!component || !component->transform()) return std::nullopt;
    // A thing that names no distance has a reach of 1, of which 0.8 is used, so that he needn't
    // stop exactly in the middle of the cell.
    const float reach = (thing.GetOverrideMaxDistance() > 0 ? thing.GetOverrideMaxDistance() : 1) * kSurely;
    // Ways are found for his feet, but the distance is taken from his center, so the difference is
    // added to each cell.
    const Vector2 toCenter = sight.hero->CenterPosition() - sight.feet;
    const IntVector2 middle = ToIntVector2(component->transform()->Position());
    std::optional<Vector2> best;
    float least = std::numeric_limits<float>::max();
    for (int x = -kAround; x <= kAround; ++x)
        for (int y = -kAround; y <= kAround; ++y) {
            const IntVector2 cell = middle + IntVector2(x, y);
            const int length = LengthTo(cell);
            // The length is known already, so a cell that can't win is dropped before its distance
            // is asked for.
            if (length < 0 || (!isNearest && static_cast<float>(length) >= least)) continue;
            const float distance = thing.GetDistanceToPoint(cell.ToCenterVector2() + toCenter);
            const float cost = isNearest ? distance : static_cast<float>(length);
            if (distance > reach || cost >= least) continue;
            least = cost;
            best = cell.ToCenterVector2();
        }
    return best;
}

// --- Walking ---

// The upper edge of a wall reaches into the cells above it.
static constexpr float kWallEdge = 0.5f;

static Vector2 PlaceIn(const DungeonData& floor, IntVector2 cell) {
    // Above a wall he aims 0.25 higher. There the lower edge of his feet is at 0.75 - 0.2 = 0.55
    // of the cell, clear of the 0.5 that IsWalkable demands; from the middle it would be at 0.3.
    return cell.ToCenterVector2() + Vector2(0, floor.isWall(cell.x, cell.y - 1) ? kWallEdge / 2 : 0);
}

// Through which he only gets out of what he stands in.
bool PlaytestWay::IsInsideThing(IntVector2 reached) const {
    const Node& node = m_nodes[IdOf(reached)];
    // Reached, though it has no cost: SpreadFrom lets him through such cells when he starts inside
    // a thing.
    return node.costSearch == m_search && !node.cost;
}

bool PlaytestWay::IsWalkable(const DungeonData& floor, Vector2 from, Vector2 to) const {
    constexpr float kStep = 0.4f, kHalfWidth = 0.35f, kHalfHeight = 0.2f;
    Vector2 way = to - from;
    // A way of length 1 is tested at 3 points, 0.33 apart. At each one the four corners of a
    // square around him have to be in cells that the search has reached.
    int steps = int(way.Magnitude() / kStep) + 1;
    for (int i = 1; i <= steps; ++i) {
        Vector2 point = from + way * (float(i) / steps);
        for (float side : {-kHalfWidth, kHalfWidth})
            for (float above : {-kHalfWidth, kHalfWidth}) {
                IntVector2 cell(int(std::floor(point.x + side)), int(std::floor(point.y + above)));
                if (LengthTo(cell) < 0 || IsInsideThing(cell)) return false;
                if (floor.isWall(cell.x, cell.y - 1) && point.y - kHalfHeight < float(cell.y) + kWallEdge) return false;
            }
    }
    return true;
}

// Over a pit leads only the straight way.
bool PlaytestWay::IsBesideRoll(const PlaytestSight& sight, size_t here) const {
    // A step of more than one cell in m_path is a roll. Until he is this close to the line through
    // the cell's center, NextPoint sends him to that center first.
    constexpr float kAligned = 0.13f;
    const IntVector2 step = m_path[here - 1] - m_path[here];
    const Vector2 offset = sight.feet - m_path[here].ToCenterVector2();
    return (std::abs(step.x) > 1 && std::abs(offset.y) > kAligned) ||
           (std::abs(step.y) > 1 && std::abs(offset.x) > kAligned);
}

static constexpr float kNearGoal = 8;

// Tells whether Walk would have a cell to head for; without one NextPoint goes straight for the
// goal, whatever is in between.
bool PlaytestWay::LeadsNear(const PlaytestSight& sight, Vector2 goal) {
    Search(sight);
    return NearestCell(goal, kNearGoal).has_value();
}

// The farthest point of the path to which he can go straight.
Vector2 PlaytestWay::NextPoint(const PlaytestSight& sight, Vector2 goal) {
    constexpr int kFarthest = 12;
    std::optional<IntVector2> end = NearestCell(goal, kNearGoal);
    if (!end) return goal;
    // Kept until Search clears it or the goal moves to another cell. It is built from the goal
    // back along the parents, so m_path[0] is the goal's cell and the last entry is where he
    // starts.
    if (m_path.empty() || *end != m_pathGoal) {
        m_pathGoal = *end;
        m_path.clear();
        for (int id = IdOf(*end); id >= 0; id = m_nodes[id].parent) m_path.push_back(CellOf(id));
    }
    // Where on the path he is by now.
    auto distance = [&](IntVector2 cell) { return Vector2::Distance(cell.ToCenterVector2(), sight.feet); };
    // Only the last cells are compared, so that a way which winds back past him doesn't make him
    // skip the bend.
    size_t first = m_path.size() > kFarthest ? m_path.size() - kFarthest : 0;
    size_t here = m_path.size() - 1;
    for (size_t i = first; i < m_path.size(); ++i)
        if (distance(m_path[i]) < distance(m_path[here])) here = i;
    // What lies behind him is cut off, and he can't be drawn back to it.
    m_path.resize(here + 1);
    if (here == 0) return goal;
    first = here > kFarthest ? here - kFarthest : 0;
    // Runs from the goal's side towards him, so the first place that he can walk to is the
    // farthest. A pit in between fails in IsWalkable, which leaves the roll to the line below.
    for (size_t i = first; i < here; ++i)
        if (const Vector2 place = PlaceIn(*sight.floor, m_path[i]); IsWalkable(*sight.floor, sight.feet, place))
            return place;
    return IsBesideRoll(sight, here) ? m_path[here].ToCenterVector2() : PlaceIn(*sight.floor, m_path[here - 1]);
}

// A stick that points almost straight is straight: who is caught at a corner steps aside first.
static Vector2 PastCorner(Vector2 way) {
    constexpr float kAligned = 0.06f;
    const float aside = std::min(std::abs(way.x), std::abs(way.y));
    if (aside < kAligned) return way.Normalized();
    // For a way of (0.3, 2) he goes to the right alone until less than 0.06 is missing, then
    // straight up.
    return std::abs(way.x) < std::abs(way.y) ? Vector2(way.x, 0).Normalized() : Vector2(0, way.y).Normalized();
}

// True once he is within reach of the goal. Until then each call steers for one frame, and a
// retreat begun by HandleObstacle goes before the walking.
bool PlaytestWay::Walk(const PlaytestSight& sight, PlaytestPad& pad, Vector2 goal, float reach) {
    constexpr int kCaught = 10;
    if (Vector2::Distance(goal, sight.feet) <= reach) {
        m_framesHeldUp = 0;
        return true;
    }
    Search(sight);
    const Vector2 way = NextPoint(sight, goal) - sight.feet;
    Vector2 direction = way.Normalized();
    if (m_retreat > 0) {
        StepBack(pad, direction);
        return false;
    }
    // Held up for 10 to 19 frames, or 30 to 39, he tries to get past the corner; in between he
    // goes the direct way.
    pad.Walk(m_framesHeldUp / kCaught % 2 ? PastCorner(way) : direction);
    constexpr float kBeforeEdge = 0.8f;
    Vector2 ahead = sight.feet + direction * kBeforeEdge;
    // The path leads over an open pit just where FarSide found a landing, so he rolls as soon as
    // the edge is near.
    if (IsOpenPit(sight.floor->GetCellSafe(IntVector2(int(std::floor(ahead.x)), int(std::floor(ahead.y))))))
        pad.Tap(InputControlType::Action2);
    HandleObstacle(sight, pad, direction);
    return false;
}

// Online, doors open only for both, and the host goes first.
bool PlaytestWay::IsAtSharedDoor(const PlaytestSight& sight, Vector2 direction) {
    constexpr float kAhead[] = {0.5f, 1, 1.5f};
    // Without a partner this is false, which lets HandleObstacle use the partner once it is true.
    return sight.partner && GameNetPortal::IsHostClient() && std::ranges::any_of(kAhead, [&](float distance) {
               const Vector2 ahead = sight.feet + direction * distance;
               const CellData* cell = sight.floor->GetCellSafe(int(std::floor(ahead.x)), int(std::floor(ahead.y)));
               return cell && cell->exitDoor;
           });
}

// One that tears down what stands in the way: beams and charged ones need their time.
static bool MayClearWay(const Gun* gun) {
    return gun && gun->CurrentAmmo() != 0 && !gun->HasShootStyle(Gun::ShootStyle::Beam) &&
           !gun->HasShootStyle(Gun::ShootStyle::Charged);
}

// Within a roll.
static bool IsPitAhead(const PlaytestSight& sight, Vector2 direction) {
    constexpr float kSteps[] = {1, 2, 3, 4};
    return std::ranges::any_of(kSteps, [&](float distance) {
        return PlaytestWay::IsOpenPit(sight.floor->GetCellSafe(ToIntVector2(sight.feet + direction * distance)));
    });
}

static SpeculativeRigidbody* BodyAhead(const PlaytestSight& sight, Vector2 direction) {
    constexpr int kAhead = 12;  // pixels
    std::unique_ptr<CollisionData> hit;
    // The cast takes whole pixels, so the direction is scaled before it is rounded.
    const IntVector2 way = ToIntVector2(direction * kAhead, VectorConversions::Round);
    const bool isMet = PhysicsEngine::Instance()->RigidbodyCast(sight.hero->specRigidbody(), way, hit);
    return isMet ? hit->OtherRigidbody.Get() : nullptr;
}

// A foe in a doorway, who belongs to no fight, or a table that doesn't give way.
static bool MustBeShotFromAfar(const SpeculativeRigidbody& body) {
    const auto* table = body.gameObject()->GetComponentInParent<FlippableCover>();
    const AIActor* enemy = body.aiActor();
    return (table && table->IsFlipped()) ||
           (enemy && !enemy->CompanionOwner && enemy->healthHaver() && enemy->healthHaver()->IsVulnerable());
}

// Past one side of what holds him up, and back.
bool PlaytestWay::GoesToAndFro(Vector2 feet) {
    constexpr float kAway = 1.5f;
    constexpr int kPatience = 240;
    if (Vector2::Distance(feet, m_corner) > kAway) {
        m_corner = feet;
        m_framesAtCorner = 0;
    }
    if (++m_framesAtCorner < kPatience) return false;
    m_framesAtCorner = 0;
    return true;
}

// From too near he would shoot past it.
void PlaytestWay::StepBack(PlaytestPad& pad, Vector2 direction) {
    constexpr int kShooting = 75;
    // From 105 he backs off for 29 frames, then stands and fires for the remaining 76.
    if (--m_retreat > kShooting) return pad.Walk(direction * -1.0f);
    pad.Aim(direction);
    pad.Hold(InputControlType::RightBumper);
}

// Grows more drastic the longer he is held up: a roll at 30 frames, shots from 60, and at 110
// either a retreat to shoot from afar or a way around. Going to and fro leads to that last step
// directly.
void PlaytestWay::HandleObstacle(const PlaytestSight& sight, PlaytestPad& pad, Vector2 direction) {
    constexpr float kMoved = 0.4f, kTogether = 1;
    constexpr int kRollAfter = 30, kShootAfter = 60, kAvoidAfter = 110, kAvoidedFor = 900, kRetreat = 105;
    const bool isAtCorner = GoesToAndFro(sight.feet);
    // Moving 0.4 from the last noted place is enough to start over.
    if (!isAtCorner && Vector2::Distance(sight.feet, m_lastPlace) > kMoved) {
        m_lastPlace = sight.feet;
        m_framesHeldUp = 0;
        return;
    }
    if (sight.hero->IsRizovOriving()) return;  // else the next roll would follow at once, the same way
    const bool isAtDoor = IsAtSharedDoor(sight, direction);
    // The host has arrived but the partner hasn't. This is waiting and not being stuck, so the
    // frames don't count.
    if (isAtDoor && Vector2::Distance(sight.partner->specRigidbody()->UnitCenter(), sight.feet) > kTogether) return;
    const Gun* gun = sight.hero->CurrentGun();
    if (gun && gun->IsReloading() && !isAtCorner) return;  // he may need it to clear his way
    ++m_framesHeldUp;
    if (m_framesHeldUp == kRollAfter && !m_isGentle && !IsPitAhead(sight, direction))
        pad.Tap(InputControlType::Action2);
    const bool isInShop = sight.room && sight.room->IsShop;  // whose keeper takes it badly
    if (m_framesHeldUp >= kShootAfter && !isInShop && !m_isGentle) {
        pad.Aim(direction);
        // Let go for 6 of 20 frames, for guns that fire once per pull.
        if (m_framesHeldUp % 20 < 14) pad.Hold(InputControlType::RightBumper);
        if (m_framesHeldUp % 20 == 0) pad.Tap(InputControlType::Action1);  // a lock
        if (m_framesHeldUp % 10 == 0 && !MayClearWay(gun)) pad.Tap(InputControlType::DPadRight);
    }
    // Beyond this point he gives up on the direct way, and the count starts again for whatever
    // comes next.
    if (m_framesHeldUp < kAvoidAfter && !isAtCorner) return;
    const SpeculativeRigidbody* body = BodyAhead(sight, direction);
    m_framesHeldUp = 0;
    if (body && !isInShop && MustBeShotFromAfar(*body)) {
        m_retreat = kRetreat;
        return;
    }
    // At a shared door the cells are avoided for 110 frames instead of 900, because it may well
    // open soon and be the only way.
    AvoidObstacle(sight, direction, PlaytestClock::Now() + (isAtDoor ? kAvoidAfter : kAvoidedFor), body);
    Search(sight, true);
}

// The first cell ahead that isn't his own, and all others that the same body covers, but for those at his sides: he can
// go along it.
void PlaytestWay::AvoidObstacle(const PlaytestSight& sight, Vector2 direction, int until,
                                const SpeculativeRigidbody* body) {
    const Vector2 ahead = OrvikUtility::GetMajorAxis(direction);
    // Measured along the main axis of his direction: cells level with his own or behind it stay
    // free.
    auto isAhead = [&](IntVector2 cell) { return Vector2::Dot((cell - sight.cell).ToVector2(), ahead) > 0; };
    auto avoid = [&](IntVector2 cell) {
        if (cell != sight.cell && sight.floor->CheckInBounds(cell)) m_nodes[IdOf(cell)].avoidedUntil = until;
    };
    IntVector2 cell = sight.cell;
    // Feels its way forward in steps of 0.2 until it leaves his own cell, but no farther than 2.
    for (float distance = 0.8f; cell == sight.cell && distance < 2; distance += 0.2f)
        cell = ToIntVector2(sight.feet + direction * distance);
    avoid(cell);
    if (!body) return;
    constexpr float kHalfHero = 0.3f;  // who walks through the middle of a cell
    const Vector2 half(kHalfHero, kHalfHero), from = body->UnitBottomLeft() - half, to = body->UnitTopRight() + half;
    // Takes the cells whose center lies within the body widened by half the hero. A body from 4.4
    // to 5.6 becomes 4.1 to 5.9 and covers columns 4 and 5; one from 4 to 5 covers just column 4.
    for (int x = Mathf::RoundToInt(from.x); float(x) + 0.5f < to.x; ++x)
        for (int y = Mathf::RoundToInt(from.y); float(y) + 0.5f < to.y; ++y)
            if (isAhead({x, y})) avoid({x, y});
}

std::string PlaytestWay::Sketch(const PlaytestSight& sight) const {
    constexpr int kWidth = 30, kHeight = 14;
    const IntVector2 reach(kWidth, kHeight);
    return Sketch(sight, sight.cell - reach, sight.cell + reach);
}

std::string PlaytestWay::SketchFloor(const PlaytestSight& sight) const {
    return Sketch(sight, {0, 0}, {sight.floor->Width() - 1, sight.floor->Height() - 1});
}

std::string PlaytestWay::Sketch(const PlaytestSight& sight, IntVector2 from, IntVector2 to) const {
    std::string text;
    // From the highest y down, so that up on the floor is up in the text.
    for (int y = to.y; y >= from.y; --y) {
        for (int x = from.x; x <= to.x; ++x) {
            // The first match wins: @ is the hero, o an open pit, # other cells without ground, x
            // something occupied, = a shut door, a dot a cell that was reached, ~ an avoided one,
            // and a colon ground that the last search didn't reach.
            const CellData* cell = sight.floor->GetCellSafe(x, y);
            if (IntVector2(x, y) == sight.cell)
                text += '@';
            else if (!cell)
                text += ' ';
            else if (!IsGround(cell))
                text += cell->type == CellType::PIT ? 'o' : '#';
            else if (cell->isOccupied)
                text += 'x';
            else if (!IsOpenDoor(*cell))
                text += '=';
            else if (LengthTo({x, y}) >= 0)
                text += '.';
            else
                text += m_nodes.empty() || m_nodes[IdOf({x, y})].avoidedUntil <= PlaytestClock::Now() ? ':' : '~';
        }
        text += '\n';
    }
    return text;
}
