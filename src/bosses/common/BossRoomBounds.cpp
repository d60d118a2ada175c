/*
 * Forbids moves that would take a player out of a boss's room while it is sealed. Hold makes one
 * object for a room and hooks it into every player's body, whose moves it can then refuse but
 * never allow. When the room has no boss left, the object destroys itself and WhenDestroyed takes
 * the hooks out, as they would otherwise lead to something gone.
 */
#include "bosses/common/BossRoomBounds.h"

#include "actors/StaysInRoom.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(BossRoomBounds, Component);

void BossRoomBounds::Hold(RoomHandler* room) {
    constexpr int kCell = 16, kWallEdge = 8;
    if (!room || !GameManager::InLevel()) return;
    // A second boss in the same room finds the first one's bounds here.
    for (const BossRoomBounds* other : FindAll<BossRoomBounds>(true))
        if (other->m_room == room) return;
    auto* bounds = GameObject::Create("boss room bounds", room->hierarchyParent)->AddComponent<BossRoomBounds>();
    const CellArea& area = *room->area;
    bounds->m_room = room;
    // A room at (10, 20) of 30 by 20 cells gets (160, 328) to (640, 624).
    bounds->m_min = area.basePosition * kCell + IntVector2(0, kWallEdge);
    bounds->m_max = (area.basePosition + area.dimensions - IntVector2(0, 1)) * kCell;
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) player->specRigidbody()->MovementRestrictor.Add<&BossRoomBounds::PlayerMovementRestrictor>(bounds);
}

void BossRoomBounds::EachFrame() {
    if (!m_room->HaveBoss()) gameObject()->Destroy();
}

void BossRoomBounds::WhenDestroyed() {
    if (!GameManager::HasInstance()) return;
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player && player->specRigidbody())
            player->specRigidbody()->MovementRestrictor.Remove<&BossRoomBounds::PlayerMovementRestrictor>(this);
}

bool BossRoomBounds::Bind(const SpeculativeRigidbody* body, const RoomHandler* room) {
    const auto* player = body->GetComponent<PlayerController>();
    return player && player->CurrentRoom() == room;
}

void BossRoomBounds::PlayerMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset,
                                              IntVector2 pixelOffset, bool& validLocation) {
    // A move that is already refused stays so.
    if (!validLocation || !m_room->IsSealed() || !Bind(body, m_room)) return;
    if (StaysInRoom::LeadsOut(*body, prevPixelOffset, pixelOffset, m_min, m_max)) validLocation = false;
}
