/*
 * Brings a barrel to a goal by kicking it along straight legs and stopping it with the hero's own
 * body at each turn. Roll runs every frame: while the barrel moves he overtakes it to stand at the
 * end of the leg, and once it rests the roll is judged and, if needed, a new plan made. Then he
 * opens the doors on the way and kicks. Each failure leaves something behind for the next plan, an
 * obstacle or a greater length for legs, so the same plan isn't tried forever.
 */
#include "playtest/PlaytestRoller.h"

#include <queue>

#include "core/Vector2Extensions.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestWay.h"
#include "world/breakables/KickableObject.h"

// The order matters: Plan lets the barrel enter the goal only in the first direction.
static constexpr IntVector2 kDirections[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};

// What was learned goes along with the plan: obstacles are cells of this floor, and the fair
// length has grown from rolls that were too fast for him.
void PlaytestRoller::Forget() {
    m_legs.clear();
    m_obstacles.Clear();
    m_isRolling = false;
    m_fairLength = kFairLength;
}

// False only when no plan leads to the goal.
bool PlaytestRoller::Roll(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, const KickableObject& barrel,
                          IntVector2 goal) {
    constexpr float kSlow = 0.1f, kSpace = 0.6f;
    constexpr int kMoment = 45, kRest = 10;
    const SpeculativeRigidbody& body = *barrel.specRigidbody();
    const IntVector2 cell = ToIntVector2(body.UnitCenter());
    if (body.Velocity.Magnitude() > kSlow) m_framesAtRest = 0;
    way.SetIsGentle(true);
    // Renewed every frame, since the barrel moves and the place to avoid with it.
    way.Avoid(body.UnitCenter(), kSpace, kMoment);
    // Ten slow frames in a row are needed before it counts as resting, so a short halt doesn't end
    // the roll.
    if (++m_framesAtRest < kRest) {
        const IntVector2 direction = m_legs.empty() ? IntVector2() : m_legs.front().direction;
        // Only progress along the leg counts. If it bounces back, the cell where it met something
        // is still known.
        if (Vector2::Dot((cell - m_farthest).ToVector2(), direction.ToVector2()) > 0) m_farthest = cell;
        m_isRolling = true;
        m_framesBeside = 0;
        Overtake(sight, pad, way, body);
        return true;
    }
    // True just once after a roll, so each roll is judged a single time.
    if (std::exchange(m_isRolling, false)) NoteObstacle(sight);
    // The legs are gone after each judged roll; a barrel that lies in another cell than planned
    // for needs new ones, too.
    if (m_legs.empty() || cell != m_start) {
        m_legs = Plan(*sight.floor, body.UnitCenter(), goal);
        m_start = m_farthest = cell;
        if (m_legs.empty()) return false;
        std::string text;
        for (const Leg& leg : m_legs) text += " " + leg.end.ToString();
        Log::Message("Playtest: a barrel at {0} is to roll by{1}", cell.ToString(), text);
    }
    if (m_legs.empty()) return false;
    if (!OpenDoors(sight, pad, way)) Kick(sight, pad, way, body);
    return true;
}

// --- The plan ---

// The top of a wall holds barrels up, too.
bool PlaytestRoller::IsFree(const DungeonData& floor, IntVector2 cell) const {
    const CellData* here = floor.GetCellSafe(cell);
    const DungeonDoorController* door = here ? here->exitDoor.Get() : nullptr;
    // A door that is merely shut doesn't block, as OpenDoors sees to it before the kick.
    return here && here->type == CellType::FLOOR && !here->isOccupied && !m_obstacles.Contains(cell) &&
           !floor.isWall(cell.x, cell.y - 1) && (!door || (!door->isLocked && !door->IsSealed()));
}

// Where it doesn't lie in the middle of its cell.
bool PlaytestRoller::FitsBeside(const DungeonData& floor, IntVector2 from, IntVector2 direction, Vector2 offset) const {
    constexpr float kSpace = 0.15f;
    constexpr int kFarthest = 4;
    // For a roll north or south this is (1, 0), for east or west (0, 1).
    const IntVector2 across(direction.y != 0, direction.x != 0);
    const float aside = Vector2::Dot(offset, across.ToVector2());
    // Near enough to the middle it keeps to its own row of cells. Otherwise it juts into the next
    // one, whose first four cells have to be free as well.
    if (std::abs(aside) <= kSpace) return true;
    IntVector2 cell = from + across * (aside < 0 ? -1 : 1);
    for (int i = 0; i < kFarthest; ++i, cell += direction)
        if (!IsFree(floor, cell)) return false;
    return true;
}

// A place counts twice, since it matters from where the barrel has come.
std::vector<PlaytestRoller::Leg> PlaytestRoller::Plan(const DungeonData& floor, Vector2 place, IntVector2 goal) const {
    // A search for the cheapest way, in which each step is a whole leg. Turns and short legs cost
    // far more than tiles.
    constexpr int kTurn = 20, kHurry = 40;
    struct Place {
        int length = std::numeric_limits<int>::max();
        int parent = -1;
        Leg leg;
    };
    struct Step {
        int length, place;
        // Turned round, because the queue hands out the greatest first and the shortest is wanted.
        bool operator<(const Step& other) const { return length > other.length; }
    };
    const IntVector2 from = ToIntVector2(place);
    const Vector2 offset = place - from.ToCenterVector2();
    const int width = floor.Width();
    auto idOf = [width](IntVector2 cell, IntVector2 direction) {
        // Only the axis is kept: the next leg turns off it to either side, whichever way the
        // barrel came along it.
        return (cell.x + cell.y * width) * 2 + (direction.x != 0);
    };
    auto isOpen = [&floor](IntVector2 cell) {  // for himself
        const CellData* here = floor.GetCellSafe(cell);
        return here && here->type == CellType::FLOOR && !here->isOccupied;
    };
    std::vector<Place> places(size_t(width) * floor.Height() * 2);
    std::priority_queue<Step> open;
    auto reach = [&](int length, int parent, const Leg& leg) {
        const int id = idOf(leg.end, leg.direction);
        if (length >= places[id].length) return;
        places[id] = {length, parent, leg};
        open.push({length, id});
    };
    auto rollFrom = [&](IntVector2 start, IntVector2 direction, int length, int parent) {
        // He kicks from behind, so the cell opposite has to hold him.
        if (!isOpen(start - direction)) return;
        IntVector2 cell = start + direction;
        for (int distance = 1; cell == goal || IsFree(floor, cell); ++distance, cell += direction) {
            const bool hasArrived = cell == goal && direction == kDirections[0];
            // With a fair length of 6, a leg of 4 costs 4 + 20 + 80 = 104 and one of 6 only 26.
            // Short legs leave him little time to get ahead. The last one is spared this, since
            // nobody has to stop it.
            const int hurry = hasArrived ? 0 : std::max(0, m_fairLength - distance) * kHurry;
            // A leg may end where he can stand in front of the barrel, but not after a single
            // tile.
            if (hasArrived || (distance > 1 && isOpen(cell + direction)))
                reach(length + distance + kTurn + hurry, parent, {direction, cell});
            if (cell == goal) return;
        }
    };
    for (IntVector2 direction : kDirections)
        if (FitsBeside(floor, from, direction, offset)) rollFrom(from, direction, 0, -1);
    while (!open.empty()) {
        const Step step = open.top();
        open.pop();
        const Place& place = places[step.place];
        // A shorter way to this place was found after this step had been queued.
        if (step.length > place.length) continue;
        const Leg leg = place.leg;
        if (leg.end == goal) {
            std::vector<Leg> legs;
            // Back from the goal to the first leg, whose parent is -1, so each is put in front.
            for (int id = step.place; id >= 0; id = places[id].parent) legs.insert(legs.begin(), places[id].leg);
            return legs;
        }
        // Only quarter turns, as going straight on is already covered by longer legs.
        for (IntVector2 direction : kDirections)
            if ((direction.x != 0) != (leg.direction.x != 0)) rollFrom(leg.end, direction, step.length, step.place);
    }
    return {};
}

// It should have come to the end of its leg, unless he stood in its way too soon. If it went on he was too slow.
void PlaytestRoller::NoteObstacle(const PlaytestSight& sight) {
    constexpr int kNear = 1;
    constexpr float kBeside = 1.5f;
    // If he stood this close, he may have stopped it himself, and the cell isn't to blame.
    const bool wasHim = Vector2::Distance(m_farthest.ToCenterVector2(), sight.feet) < kBeside;
    // For a leg to the east that ends at 10, a barrel that got to 12 is 2 too far and has gone on.
    const bool hasGoneOn = !m_legs.empty() && Vector2::Dot((m_farthest - m_legs.front().end).ToVector2(),
                                                           m_legs.front().direction.ToVector2()) > kNear;
    // It stopped well short without him, so the cell in front of it blocks, whatever it looks like
    // on the floor.
    if (!m_legs.empty() && !wasHim && !hasGoneOn &&
        IntVector2::ManhattanDistance(m_farthest, m_legs.front().end) > kNear)
        m_obstacles.Add(m_farthest + m_legs.front().direction);
    // Longer legs give him more time to get ahead of it.
    if (hasGoneOn) ++m_fairLength;
    m_legs.clear();
}

// --- His part ---

// He goes through them first.
bool PlaytestRoller::OpenDoors(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    const DungeonDoorController* shut = nullptr;
    IntVector2 cell = m_start;
    for (const Leg& leg : m_legs)
        for (; cell != leg.end; cell += leg.direction) {
            const CellData* here = sight.floor->GetCellSafe(cell);
            const DungeonDoorController* door = here ? here->exitDoor.Get() : nullptr;
            // The first cell behind a shut door is the aim: to reach it he has to pass through. A
            // door may cover several cells, and these are skipped.
            if (shut && door != shut) {
                way.Walk(sight, pad, cell.ToCenterVector2());
                return true;
            }
            if (door && !door->IsOpen()) shut = door;
        }
    return false;
}

// The distance between their middles when they touch.
static float Apart(const PlaytestSight& sight, const SpeculativeRigidbody& barrel, Vector2 direction) {
    const PixelCollider& feet = *sight.hero->specRigidbody()->PrimaryPixelCollider();
    // Half of both sizes along the direction, so 1 and 0.5 make 0.75. It holds for directions
    // along an axis, and the sign doesn't matter.
    return std::abs(Vector2::Dot(barrel.UnitDimensions() + feet.UnitDimensions(), direction)) / 2;
}

void PlaytestRoller::Kick(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way,
                          const SpeculativeRigidbody& barrel) {
    constexpr float kSpace = 0.2f, kReach = 0.15f, kNear = 1.6f;
    constexpr int kPressTime = 15, kPatience = 400;
    const Vector2 direction = m_legs.front().direction.ToVector2(), middle = barrel.UnitCenter();
    const Vector2 place = middle - direction * (Apart(sight, barrel, direction) + kSpace);
    // Counts only frames close to the barrel, so a long walk to it doesn't use up his patience.
    // Each roll sets the count back.
    if (Vector2::Distance(sight.feet, middle) < kNear && ++m_framesBeside > kPatience) {
        m_obstacles.Add(m_start + m_legs.front().direction);  // another way, then
        m_legs.clear();
        m_framesBeside = 0;
    } else if (Vector2::Distance(sight.feet, place) <= kReach) {
        // Tapped anew every 15 frames, in case the first press did nothing.
        if (PlaytestClock::Now() % kPressTime == 0) pad.Tap(InputControlType::Action1);
    } else if (Vector2::Distance(sight.feet, middle) > kNear) {
        // From afar the usual way will do; close by, cells are too coarse to get round the barrel.
        way.Walk(sight, pad, place, kReach);
    } else {
        pad.Walk((StepAround(sight, barrel, place).value_or(place) - sight.feet).Normalized());
    }
}

// By pixels, since he may just fit between it and a wall.
std::optional<Vector2> PlaytestRoller::StepAround(const PlaytestSight& sight, const SpeculativeRigidbody& barrel,
                                                  Vector2 place) {
    // A breadth-first search on a grid of 57 by 57 points, an eighth of a tile apart, with him in
    // the middle. It reaches 3.5 tiles to each side.
    constexpr int kReach = 28, kWidth = 2 * kReach + 1, kAhead = 2;
    constexpr float kStep = 0.125f, kTouch = 0.05f, kWallEdge = 0.5f;
    const Vector2 apart(Apart(sight, barrel, Vector2::Right()), Apart(sight, barrel, Vector2::Up()));
    const Vector2 half = sight.hero->specRigidbody()->PrimaryPixelCollider()->UnitDimensions() / 2;
    auto isGround = [&](Vector2 point) {
        const IntVector2 cell = ToIntVector2(point);
        const CellData* here = sight.floor->GetCellSafe(cell);
        // Above a wall only the upper half of the cell is ground.
        return here && here->type == CellType::FLOOR && !here->isOccupied &&
               (!sight.floor->isWall(cell.x, cell.y - 1) || point.y > cell.y + kWallEdge);
    };
    auto isOpen = [&](Vector2 feet) {
        const Vector2 offset = feet - barrel.UnitCenter();
        // They may overlap by 0.05, or he couldn't get away from a barrel that he touches.
        const bool touches = std::abs(offset.x) < apart.x - kTouch && std::abs(offset.y) < apart.y - kTouch;
        // The four corners of his collider have to be on ground.
        return !touches && isGround(feet - half) && isGround(feet + half) &&
               isGround(feet + Vector2(half.x, -half.y)) && isGround(feet + Vector2(-half.x, half.y));
    };
    auto placeOf = [&](int id) { return sight.feet + Vector2(id % kWidth - kReach, id / kWidth - kReach) * kStep; };
    // This is 28 * 58 = 1624, column 28 in row 28, which placeOf turns into his own place.
    const int start = kReach * (kWidth + 1);
    // -1 means not reached yet. The start is its own parent, so it isn't entered again.
    std::vector<int> parents(kWidth * kWidth, -1);
    std::vector<int> row = {start};
    parents[start] = start;
    for (size_t i = 0; i < row.size(); ++i) {
        int id = row[i];
        if (Vector2::Distance(placeOf(id), place) < kStep) {
            std::vector<int> path = {id};
            while (path.back() != start) path.push_back(parents[path.back()]);
            // The path runs from the aim back to the start, so this is the second step from where
            // he is, a quarter of a tile of way. A shorter path leads straight to the place.
            return path.size() > kAhead ? placeOf(path[path.size() - 1 - kAhead]) : place;
        }
        for (const IntVector2 direction : kDirections) {
            const int x = id % kWidth + direction.x, y = id / kWidth + direction.y, next = x + y * kWidth;
            // The bounds are checked by column and row, as an id past the edge would otherwise
            // land in the next row.
            if (x < 0 || x >= kWidth || y < 0 || y >= kWidth || parents[next] >= 0 || !isOpen(placeOf(next))) continue;
            parents[next] = id;
            row.push_back(next);
        }
    }
    // No way on this grid. Kick then heads straight for the place, and StepPast tries the other
    // side.
    return std::nullopt;
}

// Without coming into its way too early.
std::optional<Vector2> PlaytestRoller::StepPast(const PlaytestSight& sight, const SpeculativeRigidbody& barrel,
                                                Vector2 direction) {
    constexpr float kSpace = 0.15f, kAhead = 1.2f;
    const Vector2 across(direction.y, direction.x), middle = barrel.UnitCenter();
    const Vector2 ahead = middle + direction * (Apart(sight, barrel, direction) + kAhead);
    const Vector2 aside = across * (Apart(sight, barrel, across) + kSpace);
    // The side he is on already comes first, the other one only if that is closed.
    const float side = Vector2::Dot(sight.feet - middle, across) < 0 ? -1.0f : 1.0f;
    const std::optional<Vector2> step = StepAround(sight, barrel, ahead + aside * side);
    return step ? step : StepAround(sight, barrel, ahead - aside * side);
}

// To where it is to stop against him.
void PlaytestRoller::Overtake(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way,
                              const SpeculativeRigidbody& barrel) {
    constexpr float kNear = 1.8f, kAhead = 1, kSlow = 0.4f;
    // Nothing follows the last leg, so the barrel needn't be stopped and he stays out of its way.
    if (m_legs.size() < 2) return;
    const Leg& leg = m_legs.front();
    const Vector2 direction = leg.direction.ToVector2(), middle = barrel.UnitCenter();
    const Vector2 end = leg.end.ToCenterVector2();
    const float apart = Apart(sight, barrel, direction);
    // On the barrel's own line, and beyond the end by the distance at which they touch. A leg east
    // to 10.5 with 0.75 between their middles puts him at 11.25.
    const Vector2 stop = (direction.x != 0 ? Vector2(end.x, middle.y) : Vector2(middle.x, end.y)) + direction * apart;
    // Before he leads by a tile more than touching, crossing over to the stop would put him in its
    // way.
    const bool isPast = Vector2::Dot(sight.feet - middle, direction) > apart + kAhead;
    const std::optional<Vector2> step =
        !isPast && Vector2::Distance(sight.feet, middle) < kNear ? StepPast(sight, barrel, direction) : std::nullopt;
    // Within 0.4 of the stop he pushes the stick less the nearer he is, half at 0.2, so that he
    // doesn't run past it.
    if (Vector2::Distance(sight.feet, stop) < kSlow)
        pad.Walk((stop - sight.feet) / kSlow);
    else if (step)
        pad.Walk((*step - sight.feet).Normalized());
    else
        way.Walk(sight, pad, stop);
}
