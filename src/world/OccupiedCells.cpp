/*
 * Marks cells of the floor as occupied and keeps the path finder informed of them. The
 * constructors register the obstacle but mark nothing; FlagCells works out a rectangle, remembers
 * it and marks it. FreeCells clears that remembered rectangle, wherever the body is by then.
 * UpdateCells only flags the room as dirty, and Clear frees the cells and ends the registration.
 */
#include "world/OccupiedCells.h"

#include "ai/Pathfinder.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

OccupiedCells::OccupiedCells(SpeculativeRigidbody* specRigidbody, RoomHandler* room)
    : OccupiedCells(specRigidbody, specRigidbody->PrimaryPixelCollider(), room) {}

OccupiedCells::OccupiedCells(SpeculativeRigidbody* specRigidbody, PixelCollider* pixelCollider, RoomHandler* room)
    : m_cachedRoom(room), m_specRigidbody(specRigidbody), m_pixelCollider(pixelCollider) {
    if (!room) {
        Vector3 place = specRigidbody->transform()->Position();
        Log::Error("error on: {0}({1}, {2}, {3})", specRigidbody->Name(), place.x, place.y, place.z);
    }
    Pathfinder::Instance()->RegisterObstacle(this, room);
}

// No body and no collider are set here, so FlagCells takes this rectangle as it is, and RoomHere
// gives null.
OccupiedCells::OccupiedCells(IntVector2 basePosition, IntVector2 dimensions, RoomHandler* room)
    : m_cachedRoom(room), m_customBasePosition(basePosition), m_customDimensions(dimensions) {
    Pathfinder::Instance()->RegisterObstacle(this, room);
}

void OccupiedCells::FlagCells() {
    const Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    if (!dungeon || !dungeon->data) return;
    if (m_specRigidbody && !m_specRigidbody->Component::IsEnabled()) return;  // it lies broken
    // The rectangle marked before is forgotten here without being freed, and FreeCells knows just
    // the latest one.
    m_markedMin = m_customBasePosition;
    m_markedEnd = m_customBasePosition + m_customDimensions;
    if (m_pixelCollider) {
        m_markedMin = ToIntVector2(m_pixelCollider->UnitBottomLeft());
        // The end is rounded up and is itself not marked. A collider whose top right is (4.2, 5.0)
        // gives the end (5, 5), so the last cell marked is (4, 4).
        m_markedEnd = ToIntVector2(m_pixelCollider->UnitTopRight(), VectorConversions::Ceil);
    }
    MarkCells(*dungeon->data, true);
}

void OccupiedCells::MarkCells(const DungeonData& floor, bool isOccupied) const {
    for (int x = m_markedMin.x; x < m_markedEnd.x; ++x) {
        for (int y = m_markedMin.y; y < m_markedEnd.y; ++y) {
            // Places without a cell are passed over. They are logged only when a collider's cells
            // are being marked and the place is outside the floor.
            if (CellData* cell = floor.GetCellSafe(x, y))
                cell->isOccupied = isOccupied;
            else if (isOccupied && m_pixelCollider && !floor.CheckInBounds(x, y))
                Log::Error("这里有越界~   ix:{0}  iy:{1}", x, y);
        }
    }
}

void OccupiedCells::FreeCells() {
    const Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    if (dungeon && dungeon->data) MarkCells(*dungeon->data, false);
    // Leaves an empty rectangle, so that freeing twice can't clear cells that somebody else has
    // marked in the meantime.
    m_markedEnd = m_markedMin;
}

void OccupiedCells::UpdateCells() {
    if (Pathfinder::HasInstance()) Pathfinder::Instance()->FlagRoomAsDirty(m_cachedRoom);
}

bool OccupiedCells::HasCells(const SpeculativeRigidbody& body, Vector2 place) {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // How far the body would move. From (10, 10) to (14, 12) it is (4, 2), which takes a lower
    // left corner at (9.5, 10) to (13.5, 12).
    const Vector2 way = place - body.Position().UnitPosition();
    // Uses the dungeon without a test, because the return below tests it and its data first and &&
    // stops at the first failure.
    auto isOnFloor = [&](Vector2 corner) { return dungeon->data->CheckInBounds(ToIntVector2(corner + way)); };
    return dungeon && dungeon->data && isOnFloor(body.UnitBottomLeft()) && isOnFloor(body.UnitTopRight());
}

// The room into which it has got by now; null when it isn't known any more.
RoomHandler* OccupiedCells::RoomHere() const {
    GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    // A rectangle without a body has no place of its own to look up, and while a level is loading
    // the floor can't be asked.
    if (!m_specRigidbody || !game || game->IsLoadingLevel() || !PhysicsEngine::HasInstance() || !game->Dungeon())
        return nullptr;
    return game->Dungeon()->data->GetAbsoluteRoomFromPosition(ToIntVector2(m_specRigidbody->UnitCenter()));
}

void OccupiedCells::Clear() {
    if (!Pathfinder::HasInstance()) return;
    // Must come before the room's clearances are worked out again below, which would otherwise
    // still count these cells.
    FreeCells();
    // Deregistered from the room where it was registered, even if the body has since got into
    // another one.
    if (m_cachedRoom) Pathfinder::Instance()->DeregisterObstacle(this, m_cachedRoom);
    RoomHandler* here = RoomHere();
    // Goes on only when the body ended in a different room from the one it was registered in.
    if (!here || here == m_cachedRoom) return;
    // It has marked cells there, and nobody may go there to find them free.
    Pathfinder::Instance()->FlagRoomAsDirty(here);
    Pathfinder::Instance()->TryRecalculateRoomClearances(here);
}
