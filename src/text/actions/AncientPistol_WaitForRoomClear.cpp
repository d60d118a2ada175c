/*
 * Leads the character through RoomSequence one room per visit to this state. On entry it walks to
 * a spot before the exit to the target room, and there it waits until the target has no enemies
 * left that count for clearing. Then the index moves on and an event tells the script whether more
 * rooms follow. The index outlives the visit, so the next entry aims at the next room.
 */
#include "text/actions/AncientPistol_WaitForRoomClear.h"

#include "ai/Path.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeRoomExit.h"
#include "dungeon/rooms/RoomHandler.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "text/TalkDoerLite.h"
#include "world/quests/AncientPistolController.h"

CLASS(AncientPistol_WaitForRoomClear, WalkingAction, MoreRooms, NoMoreRooms);

void AncientPistol_WaitForRoomClear::OnAwake() { m_pistolDoer = Owner()->GetComponent<AncientPistolController>(); }

RoomHandler* AncientPistol_WaitForRoomClear::TargetRoom() const {
    const int count = m_pistolDoer ? static_cast<int>(m_pistolDoer->RoomSequence.size()) : 0;
    return m_currentTargetRoomIndex < count ? m_pistolDoer->RoomSequence[m_currentTargetRoomIndex].Get() : nullptr;
}

RoomHandler* AncientPistol_WaitForRoomClear::RoomBeforeTarget() const {
    // Needs a target: the sequence is read here without the checks that TargetRoom makes.
    return m_currentTargetRoomIndex == 0 ? NpcRoom() : m_pistolDoer->RoomSequence[m_currentTargetRoomIndex - 1].Get();
}

std::optional<IntVector2> AncientPistol_WaitForRoomClear::Waypoint() const {
    constexpr int kCellsBeforeExit = 5;
    const RoomHandler *target = TargetRoom(), *room = target ? RoomBeforeTarget() : nullptr;
    PrototypeRoomExit* exit = room ? room->GetExitConnectedToRoom(target) : nullptr;
    if (!exit) return {};
    // An exit origin of (10, 20) in a room based at (100, 40) gives (109, 59). If the exit's
    // direction is (0, 1), five cells back from there is (109, 54).
    return exit->GetExitOrigin(0) - IntVector2::One() + room->area->basePosition -
           DungeonData::GetIntVector2FromDirection(exit->exitDirection) * kCellsBeforeExit;
}

void AncientPistol_WaitForRoomClear::OnEnter() {
    BeginWalk();
    const std::optional<IntVector2> waypoint = Waypoint();
    if (!waypoint) return;
    const IntVector2 goal = RoomBeforeTarget()->GetBestRewardLocation(IntVector2::One(), waypoint->ToVector2(), false);
    Npc()->StartRoutine(this, WalkLater(goal));
}

Routine AncientPistol_WaitForRoomClear::WalkLater(IntVector2 goal) {
    co_await Seconds(0.5f);
    Npc()->PathfindToPosition(goal.ToCenterVector2());
}

void AncientPistol_WaitForRoomClear::OnUpdate() {
    const Path* path = Npc()->CurrentPath;
    if (!path) return;
    if (path->WillReachFinalGoal) return Walk();
    // A path that falls short of its goal isn't walked. The character is put at the waypoint
    // instead.
    if (const std::optional<IntVector2> waypoint = Waypoint()) PlaceAt(waypoint->ToVector2());
}

void AncientPistol_WaitForRoomClear::OnLateUpdate() {
    const RoomHandler* target = TargetRoom();
    if (Npc()->CurrentPath || !target || target->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear)) return;
    const int count = static_cast<int>(m_pistolDoer->RoomSequence.size());
    const PlayerController* player = GameManager::Instance()->BestActivePlayer();
    // The last room must also have the player in it, not just be cleared.
    if (m_currentTargetRoomIndex == count - 1 && (!player || player->CurrentRoom() != target)) return;
    ++m_currentTargetRoomIndex;
    Finish();  // before the event, which may enter this state anew
    // With three rooms, the index going from 0 to 1 sends MoreRooms, and from 2 to 3 sends
    // NoMoreRooms.
    SendEvent(m_currentTargetRoomIndex < count ? MoreRooms : NoMoreRooms);
}
