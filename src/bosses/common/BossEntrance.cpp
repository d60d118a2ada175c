/*
 * Walks the players into a boss room and later warps those who didn't get to their places. WalkIn
 * sends the lead player to a threshold, lets the other one walk equally far, and stores two
 * starting positions just around that threshold. MaybeTeleportCoopPlayers works from these stored
 * positions, so without an earlier WalkIn it moves nobody.
 */
#include "bosses/common/BossEntrance.h"

#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "net/GameNetPortal.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

using enum DungeonDataDirection;

static bool IsVertical(DungeonDataDirection direction) { return direction == NORTH || direction == SOUTH; }
// Tells whether the coordinate given by Along grows or shrinks on the way: y grows to the north, x
// to the east.
static float SignOf(DungeonDataDirection direction) { return direction == NORTH || direction == EAST ? 1 : -1; }
static float Along(DungeonDataDirection direction, Vector2 place) { return IsVertical(direction) ? place.y : place.x; }

RoomHandler* BossEntrance::RoomTheyCameFrom(const RoomHandler* bossRoom) {
    for (RoomHandler* room : bossRoom->connectedRooms)
        if (room->distanceFromEntrance <= bossRoom->distanceFromEntrance) return room;
    return nullptr;
}

void BossEntrance::WalkIn(PlayerController* leadPlayer, DungeonDataDirection direction, IntVector2 cell, float way) {
    // Going south from cell (10, 20) with a way of 3, the threshold is y = 20 - 3 = 17.
    const float threshold = Along(direction, cell.ToVector2()) + way * SignOf(direction);
    leadPlayer->ForceWalkInDirectionWhilePaused(direction, threshold);
    WalkAlong(leadPlayer, threshold, direction);
    SetStartingPositions(direction, cell, way);
}

// The other player goes as far as the first one, if nothing is in the way.
void BossEntrance::WalkAlong(PlayerController* leadPlayer, float threshold, DungeonDataDirection direction) {
    PlayerController* other = GameManager::Instance()->GetOtherPlayer(leadPlayer);
    if (!other) return;
    float distance = std::abs(threshold - Along(direction, leadPlayer->CenterPosition()));
    IntVector2 way = DungeonData::GetIntVector2FromDirection(direction) * PhysicsEngine::UnitToPixel(distance);
    std::unique_ptr<CollisionData> hit;
    if (PhysicsEngine::Instance()->RigidbodyCast(other->specRigidbody(), way, hit)) {
        // Shortens the walk to what is free before the obstacle. The move is negative to the south
        // and west, so its size is taken here and SignOf gives the direction back below: a free
        // move of -2 from y = 25 leads to 23.
        distance = std::abs(Along(direction, PhysicsEngine::PixelToUnit(hit->NewPixelsToMove)));
        // The hit comes from a pool and has to go back once its distance has been read.
        CollisionData::Pool.Free(hit);
    }
    float goal = Along(direction, other->CenterPosition()) + distance * SignOf(direction);
    other->ForceWalkInDirectionWhilePaused(direction, goal);
}

void BossEntrance::SetStartingPositions(DungeonDataDirection direction, IntVector2 cell, float way) {
    // Going north from cell (10, 20) with a way of 3, the base is (11, 20), far is 3.5 and near is
    // 2.5. The positions are then (10.5, 23.5) and (11.25, 22.5), one player a little ahead of the
    // other.
    const Vector2 base = (cell + (IsVertical(direction) ? IntVector2::Right() : IntVector2::Up())).ToVector2();
    const float far = way + 0.5f, near = way - 0.5f;
    switch (direction) {
        case NORTH: m_idealStartingPositions = {base + Vector2(-0.5f, far), base + Vector2(0.25f, near)}; break;
        case EAST: m_idealStartingPositions = {base + Vector2(far, 0), base + Vector2(near, -1)}; break;
        case SOUTH: m_idealStartingPositions = {base + Vector2(-0.5f, -far), base + Vector2(0.25f, -near)}; break;
        case WEST: m_idealStartingPositions = {base + Vector2(-far, 0), base + Vector2(-near, -1)}; break;
        default: m_idealStartingPositions.emplace();
    }
}

void BossEntrance::MaybeTeleportCoopPlayers() {
    GameManager* game = GameManager::Instance();
    if (GameManager::IsLocalCoop()) TeleportCoopPlayers();
    // A session also needs a second player and a finished walk; local coop asks for neither.
    if (GameNetPortal::IsMultiplayerMode() && game->SecondaryPlayer() && m_hasWalkedIn) TeleportCoopPlayers();
}

void BossEntrance::TeleportCoopPlayers() {
    constexpr float kNear = 2;
    if (!m_idealStartingPositions) return;
    // These are references, so the swap below changes the stored positions and lasts into later
    // calls.
    auto& [first, second] = *m_idealStartingPositions;
    PlayerController* primary = GameManager::Instance()->PrimaryPlayer();
    PlayerController* secondary = GameManager::Instance()->SecondaryPlayer();
    Vector2 primaryPlace = primary->CenterPosition();
    // Without a second player both distances are equal, and the strict comparison below doesn't
    // swap.
    Vector2 secondaryPlace = secondary ? secondary->CenterPosition() : primaryPlace;
    if (Vector2::Distance(secondaryPlace, first) < Vector2::Distance(primaryPlace, first)) std::swap(first, second);
    auto place = [](PlayerController* player, Vector2 point) { player->WarpToPoint(player->FindPlaceAt(point), true); };
    // Whoever is within 2 units of his position stays where he is, which spares him a visible
    // jump.
    if (Vector2::Distance(primaryPlace, first) > kNear) place(primary, first);
    if (secondary && Vector2::Distance(secondaryPlace, second) > kNear) place(secondary, second);
    // In a session the primary player is placed whatever his distance, the vice client on the
    // second position and the other peer on the first.
    if (GameNetPortal::IsMultiplayerMode()) place(primary, GameNetPortal::IsViceClient() ? second : first);
}
