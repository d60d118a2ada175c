/*
 * Works out where players enter a boss room and where they stand for the intro. FindEntrance picks
 * the door, and SetStartingPositions turns its direction and cell into the two points of
 * m_idealStartingPositions. HandlePlayerWalkIn makes the players walk in and then stores the
 * points, while PlaceInRoom stores them and warps the primary player without a walk.
 * MaybeTeleportCoopPlayers relies on the stored points, so one of the other two has to run before
 * it.
 */
#include "bosses/GenericIntroDoer.h"
#include "bosses/SpecificIntroDoer.h"
#include "dungeon/CellArea.h"
#include "dungeon/DungeonData.h"
#include "dungeon/RoomHandler.h"
#include "dungeon/RuntimeExitDefinition.h"
#include "dungeon/RuntimeRoomExitData.h"
#include "net/GameNetPortal.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

using enum DungeonDataDirection;

static bool IsVertical(DungeonDataDirection direction) { return direction == NORTH || direction == SOUTH; }
// North and east raise the coordinate that Along reads, so they give 1; every other value gives
// -1.
static float SignOf(DungeonDataDirection direction) { return direction == NORTH || direction == EAST ? 1 : -1; }
static float Along(DungeonDataDirection direction, Vector2 place) { return IsVertical(direction) ? place.y : place.x; }

// Takes the first connected room that is no farther from the entrance than this one, equal
// distance included. If all lie farther, the result is null.
RoomHandler* GenericIntroDoer::RoomTheyCameFrom() const {
    for (RoomHandler* room : m_room->connectedRooms)
        if (room->distanceFromEntrance <= m_room->distanceFromEntrance) return room;
    return nullptr;
}

// Prefers the door nearest to the enterer, up to and including 10 units away. Only if there is
// none does it take the door to the given room, which may be null.
std::optional<GenericIntroDoer::Entrance> GenericIntroDoer::FindEntrance(PlayerController* enterer,
                                                                         const RoomHandler* from) const {
    constexpr float kMaxDistance = 10;
    auto nearDoorCell = [this](const RuntimeExitDefinition* exit) {
        return exit->upstreamRoom == m_room ? exit->GetUpstreamNearDoorPosition()
                                            : exit->GetDownstreamNearDoorPosition();
    };
    const RuntimeExitDefinition* entrance = nullptr;
    float nearest = kMaxDistance;
    for (PrototypeRoomExit* exit : m_room->area->instanceUsedExits) {
        // An exit leads to its definition over two maps; one that is missing from either, or has a
        // null definition, is skipped.
        const Ref<RuntimeRoomExitData>* local = m_room->area->exitToLocalDataMap.Find(exit);
        const Ref<RuntimeExitDefinition>* definition = local ? m_room->exitDefinitionsByExit.Find(*local) : nullptr;
        if (!definition || !*definition) continue;
        float distance = Vector2::Distance(nearDoorCell(*definition).ToCenterVector2(), enterer->CenterPosition());
        // The limit shrinks with each door taken: after one at 4 units, one at 5 is passed over.
        // On a tie the later door wins.
        if (distance > nearest) continue;
        nearest = distance;
        entrance = *definition;
    }
    if (!entrance && from) entrance = m_room->GetExitDefinitionForConnectedRoom(from);
    if (!entrance) return std::nullopt;
    // The exit's direction is seen from this room, and whoever enters walks the other way: an exit
    // to the SOUTH gives NORTH.
    DungeonDataDirection direction = DungeonData::InvertDirection(entrance->GetDirectionFromRoom(m_room));
    IntVector2 cell = nearDoorCell(entrance);
    if (m_specificIntroDoer) cell = m_specificIntroDoer->OverrideExitBasePosition(direction, cell);
    return Entrance{direction, cell};
}

// The flag is set before the other checks, so even a call without a room or a player uses up the
// only try. MaybeTeleportCoopPlayers reads it later.
void GenericIntroDoer::HandlePlayerWalkIn(PlayerController* leadPlayer) {
    constexpr float kWay = 3;
    if (std::exchange(m_hasTriggeredWalkIn, true) || !m_room || !leadPlayer) return;
    const RoomHandler* from = RoomTheyCameFrom();
    std::optional<Entrance> entrance = from ? FindEntrance(leadPlayer, from) : std::nullopt;
    if (!entrance) return;
    // The walk ends three units past the door cell: from y 40 it is 43 going NORTH and 37 going
    // SOUTH.
    float threshold = Along(entrance->direction, entrance->cell.ToVector2()) + kWay * SignOf(entrance->direction);
    Log::Warning("{0}|{1}", ToText(entrance->direction), threshold);
    leadPlayer->ForceWalkInDirectionWhilePaused(entrance->direction, threshold);
    WalkAlong(leadPlayer, threshold, entrance->direction);
    SetStartingPositions(*entrance);
}

// The other player goes as far as the first one, if nothing is in the way.
void GenericIntroDoer::WalkAlong(PlayerController* leadPlayer, float threshold, DungeonDataDirection direction) {
    PlayerController* other = GameManager::Instance()->GetOtherPlayer(leadPlayer);
    if (!other) return;
    // Both walk the same distance, not to the same line: if the leader has 4.5 units to go, a
    // follower at y 37 gets the goal 41.5.
    float distance = std::abs(threshold - Along(direction, leadPlayer->CenterPosition()));
    IntVector2 way = DungeonData::GetIntVector2FromDirection(direction) * PhysicsEngine::UnitToPixel(distance);
    std::unique_ptr<CollisionData> hit;
    if (PhysicsEngine::Instance()->RigidbodyCast(other->specRigidbody(), way, hit)) {
        // The hit must be read before it goes back to the pool.
        distance = std::abs(Along(direction, PhysicsEngine::PixelToUnit(hit->NewPixelsToMove)));
        CollisionData::Pool.Free(hit);
    }
    float goal = Along(direction, other->CenterPosition()) + distance * SignOf(direction);
    other->ForceWalkInDirectionWhilePaused(direction, goal);
}

// The first point lies 3.5 units into the room, the second 2.5 and a little aside. NORTH from cell
// (20, 40) has the base (21, 40) and gives (20.5, 43.5) and (21.25, 42.5).
void GenericIntroDoer::SetStartingPositions(const Entrance& entrance) {
    Vector2 base =
        (entrance.cell + (IsVertical(entrance.direction) ? IntVector2::Right() : IntVector2::Up())).ToVector2();
    switch (entrance.direction) {
        case NORTH: m_idealStartingPositions = {base + Vector2(-0.5f, 3.5f), base + Vector2(0.25f, 2.5f)}; break;
        case EAST: m_idealStartingPositions = {base + Vector2(3.5f, 0), base + Vector2(2.5f, -1)}; break;
        case SOUTH: m_idealStartingPositions = {base + Vector2(-0.5f, -3.5f), base + Vector2(0.25f, -2.5f)}; break;
        case WEST: m_idealStartingPositions = {base + Vector2(-3.5f, 0), base + Vector2(-2.5f, -1)}; break;
        default: m_idealStartingPositions.emplace();
    }
}

// Unlike the walk-in, this goes on without a room they came from, as a near door is enough. If no
// entrance is found, earlier points stay.
void GenericIntroDoer::SetBossRoomPoint(PlayerController* enterer) {
    if (std::optional<Entrance> entrance = enterer ? FindEntrance(enterer, RoomTheyCameFrom()) : std::nullopt)
        SetStartingPositions(*entrance);
}

// In a game for two time goes on, so that nobody walks in.
void GenericIntroDoer::PlaceInRoom(PlayerController* enterer) {
    constexpr float kLockTime = 1;
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    SetBossRoomPoint(enterer);
    if (m_idealStartingPositions)
        player->WarpToPoint(m_idealStartingPositions->front(), true);
    else
        Log::Message("BOSS房间计算点失败,主角未执行跳跃逻辑");
    // The lock is set whether or not the warp took place.
    player->lockTimer = kLockTime;
}

// A local game for two needs no walk-in first, but a networked one does.
void GenericIntroDoer::MaybeTeleportCoopPlayers() {
    GameManager* game = GameManager::Instance();
    if (GameManager::IsLocalCoop()) TeleportCoopPlayers();
    if (GameNetPortal::IsMultiplayerMode() && game->SecondaryPlayer() && m_hasTriggeredWalkIn) TeleportCoopPlayers();
}

void GenericIntroDoer::TeleportCoopPlayers() {
    constexpr float kNear = 2;
    if (!m_idealStartingPositions) return;
    auto& [first, second] = *m_idealStartingPositions;
    PlayerController* primary = GameManager::Instance()->PrimaryPlayer();
    PlayerController* secondary = GameManager::Instance()->SecondaryPlayer();
    Vector2 primaryPlace = primary->CenterPosition();
    Vector2 secondaryPlace = secondary ? secondary->CenterPosition() : primaryPlace;
    // Whoever stands nearer to the first point gets it. The names are references, so the swap
    // changes the stored points too. Without a second player the distances are equal and nothing
    // is swapped.
    if (Vector2::Distance(secondaryPlace, first) < Vector2::Distance(primaryPlace, first)) std::swap(first, second);
    // Within two units a player stays put, which spares a needless jump. Both places were read
    // before either warp.
    if (Vector2::Distance(primaryPlace, first) > kNear) primary->WarpToPoint(first, true);
    if (secondary && Vector2::Distance(secondaryPlace, second) > kNear) secondary->WarpToPoint(second, true);
    // In a networked game the primary player is warped however near it is.
    if (GameNetPortal::IsMultiplayerMode()) primary->WarpToPoint(GameNetPortal::IsViceClient() ? second : first, true);
}
