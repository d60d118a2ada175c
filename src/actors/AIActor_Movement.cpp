/*
 * Finds ways for an enemy, turns them into a velocity for each frame, and moves it by hand where
 * walking won't do. A way consists of the cells in m_currentPath and then the exact point in
 * m_overridePathEnd; either may be missing, and the way is complete when both are. The cells it
 * will soon cross are kept in m_upcomingPathTiles and announced to the Pathfinder, so the old list
 * has to be withdrawn before it is changed. The moves by hand set the transform and then
 * reinitialize the body, which would otherwise stay behind.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/StaysInRoom.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/Path.h"
#include "ai/Pathfinder.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/WallCorrection.h"
#include "player/PlayerController.h"
#include "render/AnimatedActors.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/ResourceCache.h"
#include "world/SpawnManager.h"

ANSWER(AnimatedActors::LocalDeltaTime, [](const AIActor* enemy) { return enemy->LocalDeltaTime(); });

float AIActor::LocalDeltaTime() const {
    // At a frame time of 0.02 and a LocalTimeScale of 0.5 this is 0.01; a black phantom with a
    // multiplier of 1.5 gets 0.015.
    float time = OrvikTime::DeltaTime() * LocalTimeScale;
    return IsBlackPhantom() ? time * BlackPhantomProperties.LocalTimeScaleMultiplier : time;
}

Vector2 AIActor::VoluntaryMovementVelocity() {
    // A stun also beats a velocity set by a behaviour. It returns before the path is read, so no
    // part of the way is used up meanwhile.
    if (behaviorSpeculator() && behaviorSpeculator()->IsStunned()) return {};
    return BehaviorOverridesVelocity ? BehaviorVelocity : GetPathVelocityContribution();
}

// --- Places ---

IntVector2 AIActor::Clearance() const {
    // Worked out once and then kept, so while m_clearance is set a later change of the body's size
    // has no effect on it.
    if (m_clearance) return *m_clearance;
    Vector2 size = specRigidbody()->UnitDimensions();
    // The shapes of a template are made with its copies.
    const PixelCollider* ground = size == Vector2() ? specRigidbody()->GetPixelCollider(ColliderType::Ground) : nullptr;
    if (ground) size = PhysicsEngine::PixelToUnit({ground->ManualWidth, ground->ManualHeight});
    // Rounded up, so that the cells hold the whole body: 1.25 by 0.75 units takes 2 by 1 cells.
    m_clearance = ToIntVector2(size, VectorConversions::Ceil);
    return *m_clearance;
}
// The lower left cell of the body, from which its clearance extends to the right and upward.
// GridPosition takes the centre instead: a body from x = 3 to x = 5 has its path tile at 3 but its
// grid position at 4.
IntVector2 AIActor::PathTile() const { return ToIntVector2(specRigidbody()->UnitBottomLeft()); }
Vector3 AIActor::Position() const { return ToVector3ZUp(specRigidbody()->UnitCenter()); }
IntVector2 AIActor::GridPosition() const { return ToIntVector2(specRigidbody()->UnitCenter()); }
IntVector2 AIActor::SpawnGridPosition() const { return ToIntVector2(Vector2(m_spawnPosition)); }

// --- Paths ---

Vector2 AIActor::GetPathVelocityContribution() {
    if (OverridePathVelocity) return *OverridePathVelocity;
    if (PathComplete()) return {};
    Vector2 way = GetPathTarget() - specRigidbody()->UnitCenter();
    float time = LocalDeltaTime();
    // Slows the last step so that it lands on the target. With a speed of 5 and a time of 0.1 it
    // can go 0.5; a target 0.2 away gives 0.2 / 0.1 = 2. When time stands still the first case
    // can't hold, so nothing is divided by zero.
    return way.Magnitude() < MovementSpeed * time ? way / time : way.Normalized() * MovementSpeed;
}

bool AIActor::PathComplete() const { return (!m_currentPath || m_currentPath->Count() == 0) && !m_overridePathEnd; }

// Where it gets in this frame. What it passes on the way is done with.
Vector2 AIActor::GetPathTarget() {
    // Changes the way as well as reading it. When m_overridePathEnd alone is left and the reach is
    // 0.5, an end 3 units away gives a point 0.5 along the line. An end 0.3 away is returned
    // itself and dropped, which completes the path.
    Vector2 center = specRigidbody()->UnitCenter();
    float reach = MovementSpeed * LocalDeltaTime();
    Vector2 point = m_currentPath ? m_currentPath->Walk(center, reach) : center;
    Vector2 end;
    if (reach <= 0 || !GetNextTargetPosition(end)) return point;
    if (Vector2::Distance(center, end) >= reach) return point + (end - point).Normalized() * reach;
    m_overridePathEnd.reset();
    return end;
}

bool AIActor::GetNextTargetPosition(Vector2& targetPosition) const {
    if (PathComplete()) {
        targetPosition = {};
        return false;
    }
    bool hasCells = m_currentPath && m_currentPath->Count() > 0;
    // The cells come first; the exact end is aimed at when none are left.
    targetPosition = hasCells ? m_currentPath->GetFirstCenterVector2() : *m_overridePathEnd;
    return true;
}

// A player whose floor still loads waits far outside.
static bool IsOnFloor(Vector2 position) {
    const Dungeon* floor = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    // While there is no floor or no data for it, any position passes; a loaded floor has to
    // contain it.
    return !floor || !floor->data || floor->data->CheckInBounds(ToIntVector2(position));
}

// Returns true only for a way that reaches the goal. A way that stops short is still stored and
// walked although the answer is false, and when the search fails the old path stays in use.
bool AIActor::PathfindToPosition(Vector2 targetPosition, std::optional<Vector2> overridePathEnd, bool smooth,
                                 const std::function<bool(IntVector2 cell)>& cellValidator,
                                 const std::function<int(IntVector2 lastStep, IntVector2 step)>& extraWeighting,
                                 std::optional<CellTypes> overridePathableTiles, bool canPassOccupied) {
    constexpr float kAnnouncedTime = 2;
    Pathfinder* finder = Pathfinder::Instance();
    // Withdraws the old cells while the list still holds them, as UpdateUpcomingPathTiles
    // overwrites it below. That also keeps the enemy's own announcement out of its search.
    finder->RemoveActorPath(m_upcomingPathTiles);
    CellTypes tiles = overridePathableTiles.value_or(PathableTiles);
    auto mayStandOn = [&](IntVector2 cell) {
        return StaysInRoom::MayStandOn(*this, cell) && (!cellValidator || cellValidator(cell));
    };
    Ref<::Path> path;
    bool isFound =
        IsOnFloor(targetPosition) && finder->GetPath(PathTile(), ToIntVector2(targetPosition), path, Clearance(), tiles,
                                                     mayStandOn, extraWeighting, canPassOccupied);
    if (isFound) {
        // A way without cells is stored as null, which leaves just the exact end to walk to, if
        // one was given.
        m_currentPath = path && path->Count() > 0 ? path : nullptr;
        // Beyond a way that doesn't get there lies what has stopped it, such as lava.
        m_overridePathEnd = !path || path->WillReachFinalGoal ? overridePathEnd : std::nullopt;
        if (smooth && m_currentPath)
            m_currentPath->Smooth(specRigidbody()->UnitCenter(), specRigidbody()->UnitDimensions() / 2, tiles,
                                  canPassOccupied, Clearance());
    }
    // Done even if no way was found, since the old cells were withdrawn above and the enemy still
    // takes up its own tile.
    UpdateUpcomingPathTiles(kAnnouncedTime);
    finder->UpdateActorPath(m_upcomingPathTiles);
    return isFound && path && path->WillReachFinalGoal;
}

// Walks ahead in small steps, and notes the cells that it comes through in that time.
void AIActor::UpdateUpcomingPathTiles(float time) {
    // Well under the width of a cell, so the walk doesn't leap over one. At a speed of 4 each full
    // step takes 0.2 / 4 = 0.05 seconds, so two seconds look 8 units ahead.
    constexpr float kStep = 0.2f;
    m_upcomingPathTiles = {PathTile()};
    if (!m_currentPath) return;
    Vector2 point = specRigidbody()->UnitCenter();
    auto next = m_currentPath->Positions.begin();
    for (float elapsed = 0; elapsed < time && next != m_currentPath->Positions.end();) {
        Vector2 way = Pathfinder::GetClearanceOffset(*next, m_currentPath->Clearance) - point;
        // Farther than one step, it goes 0.2 toward the point; otherwise it goes the rest of the
        // way there and turns to the next.
        if (way.SqrMagnitude() > kStep * kStep)
            way = way.Normalized() * kStep;
        else
            ++next;
        point += way;
        elapsed += way.Magnitude() / MovementSpeed;
        // Several steps fall within one cell, so a cell is noted only when it differs from the
        // last one.
        if (IntVector2 cell = ToIntVector2(point); cell != m_upcomingPathTiles.back())
            m_upcomingPathTiles.push_back(cell);
    }
}

// Heads straight for the point without a search, so walls and pits aren't considered. No cells are
// announced for it.
void AIActor::FakePathToPosition(Vector2 targetPosition) {
    if (Pathfinder::HasInstance()) Pathfinder::Instance()->RemoveActorPath(m_upcomingPathTiles);
    m_upcomingPathTiles.clear();
    m_currentPath = nullptr;
    m_overridePathEnd = targetPosition;
}

void AIActor::SimpleMoveToPosition(Vector2 targetPosition) {
    // The target is rounded to a whole cell, 3.6 to 4, so the enemy goes to that cell and not to
    // the exact point. Nothing checks whether it can get there.
    m_currentPath = New<::Path>(std::list{ToIntVector2(targetPosition, VectorConversions::Round)}, Clearance());
}

void AIActor::ClearPath() {
    if (Pathfinder::HasInstance()) Pathfinder::Instance()->RemoveActorPath(m_upcomingPathTiles);
    // An enemy that stands still goes on announcing the tile it is on.
    m_upcomingPathTiles = {PathTile()};
    if (Pathfinder::HasInstance()) Pathfinder::Instance()->UpdateActorPath(m_upcomingPathTiles);
    m_currentPath = nullptr;
    m_overridePathEnd.reset();
}

// --- By hand ---

void AIActor::WarpTargetPos(Vector2 targetPosition) {
    // Places the origin of the transform, not the centre of the body; WarpCenterTo does that.
    transform()->SetPosition(targetPosition);
    specRigidbody()->Reinitialize();
}

void AIActor::WarpCenterTo(Vector2 position) {
    // The centre is read below, so the body has to be set up first. The transform moves by the
    // difference: with the centre at (5, 5) and the transform at (4.5, 4), a warp to (10, 10) puts
    // the transform at (9.5, 9).
    specRigidbody()->Initialize();
    transform()->SetPosition(transform()->Position() + Vector3(position - specRigidbody()->UnitCenter()));
    specRigidbody()->Reinitialize();
}

void AIActor::CorrectForWalls() { MoveOutOfWalls(*specRigidbody()); }

void AIActor::MoveToSafeSpot(float time) {
    // Drops a slide still under way. It starts again below only if the body stands badly and a
    // free cell is found.
    m_isSafeMoving = false;
    const Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    if (!dungeon) return;
    const DungeonData& floor = *dungeon->data;
    const SpeculativeRigidbody& body = *specRigidbody();
    auto isSafe = [&floor](Vector2 point) {
        IntVector2 cell = ToIntVector2(point);
        const CellData* data = floor.GetCellSafe(cell);
        return data && !floor.isWall(cell) && !floor.isTopWall(cell.x, cell.y) && !data->isOccupied;
    };
    // Both lower and upper corners and the middles between them must be clear of walls and
    // occupied cells; then the enemy stays where it is.
    if (std::ranges::all_of(std::array{body.UnitBottomLeft(), body.UnitBottomCenter(), body.UnitBottomRight(),
                                       body.UnitTopLeft(), body.UnitTopCenter(), body.UnitTopRight()},
                            isSafe))
        return;

    // Looks at each cell the body would cover, counted from the lower left one.
    auto hasNoTopWall = [&floor, size = Clearance()](IntVector2 cell) {
        for (int x = 0; x < size.x; ++x)
            for (int y = 0; y < size.y; ++y)
                if (floor.isTopWall(cell.x + x, cell.y + y)) return false;
        return true;
    };
    m_safeMoveStartPos.reset();
    m_safeMoveEndPos.reset();
    const RoomHandler* room = dungeon->GetRoomFromPosition(GridPosition());
    std::optional<IntVector2> cell =
        room ? room->GetNearestAvailableCell(body.UnitCenter(), Clearance(), PathableTiles, false, hasNoTopWall)
             : std::nullopt;
    if (!cell) return;
    m_isSafeMoving = true;
    m_safeMoveTimer = 0;
    m_safeMoveTime = time;
    m_safeMoveStartPos = Vector2(transform()->Position());
    Vector2 feet(Pathfinder::GetClearanceOffset(*cell, Clearance()).x, static_cast<float>(cell->y));
    // Shifts the transform by as much as the feet have to move. With the transform at (10, 10),
    // the feet at (10.5, 10) and their goal at (13, 12), it ends at (12.5, 12).
    m_safeMoveEndPos = *m_safeMoveStartPos + feet - body.UnitBottomCenter();
}

void AIActor::SlideToSafeSpot() {
    m_safeMoveTimer += OrvikTime::DeltaTime();
    // With a time of 0.5, the slide is 0.4 of the way there after 0.2 seconds. A time of zero
    // jumps to the end at once, and the clamp keeps a long last frame from going past it.
    float share = m_safeMoveTime > 0 ? Mathf::Clamp01(m_safeMoveTimer / m_safeMoveTime) : 1;
    WarpTargetPos(Vector2::Lerp(*m_safeMoveStartPos, *m_safeMoveEndPos, share));
    m_isSafeMoving = m_safeMoveTimer < m_safeMoveTime;
}

void AIActor::CompanionWarp(Vector2 targetPosition) {
    auto showPuff = [this] {
        GameObject* puff = SpawnManager::SpawnVFX(ResourceCache::Acquire("Global VFX/VFX_Breakable_Column_Puff"));
        if (spkBaseSprite* puffSprite = puff ? puff->GetComponent<spkBaseSprite>() : nullptr)
            puffSprite->PlaceAtPositionByAnchor(specRigidbody()->UnitBottomCenter(),
                                                spkBaseSprite::Anchor::LowerCenter);
    };
    showPuff();
    // The target is meant for the feet, so the transform moves by the distance from the bottom
    // centre.
    transform()->SetPosition(transform()->Position() + Vector3(targetPosition - specRigidbody()->UnitBottomCenter()));
    specRigidbody()->Reinitialize();
    // Needs the body at its new place, and may move it again. The overlaps and the second puff
    // therefore come after it.
    CorrectForWalls();
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
    showPuff();
}

void AIActor::TeleportSomewhere(std::optional<IntVector2> overrideClearance, bool keepClose) {
    constexpr float kMinDistance = 8;
    constexpr float kMaxDistance = 15;  // when it shall keep close
    // The first player is listed even when dead. Otherwise the list could be empty with everyone
    // dead, and keepClose would then turn down every cell.
    std::vector<Vector2> players;
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        if (players.empty() || player->healthHaver()->IsAlive())
            players.push_back(player->specRigidbody()->UnitCenter());
    IntVector2 size = overrideClearance.value_or(Clearance());
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    auto isGood = [&](IntVector2 cell) {
        // Compares squares, which spares the root: a player 7 away is too near, as 49 <= 64, while
        // 10 is fine. With keepClose, at least one player must be within 15.
        auto isWithin = [center = cell.ToCenterVector2()](float distance) {
            return [=](Vector2 player) { return SqrDistance(player, center) <= distance * distance; };
        };
        if (std::ranges::any_of(players, isWithin(kMinDistance))) return false;
        if (keepClose && std::ranges::none_of(players, isWithin(kMaxDistance))) return false;
        // The whole block of cells must be on the floor's grid and free of top walls, not just its
        // lower left cell.
        for (int x = cell.x; x < cell.x + size.x; ++x)
            for (int y = cell.y; y < cell.y + size.y; ++y)
                if (const CellData* data = floor.GetCellSafe(x, y);
                    !data || floor.isTopWall(x, y) || !data->isGridConnected)
                    return false;
        return true;
    };
    // Needs a parentRoom, as it searches there alone. If no cell fits, the enemy stays where it
    // is.
    std::optional<IntVector2> cell = parentRoom->GetRandomAvailableCell(size, PathableTiles, false, isGood);
    if (!cell) return;
    WarpCenterTo(Pathfinder::GetClearanceOffset(*cell, Clearance()));
    // Snapping moves the transform once more after the warp, so the body has to be reinitialized
    // again.
    transform()->SetPosition(OrvikUtility::QuantizeVector(transform()->Position()));
    specRigidbody()->Reinitialize();
}
