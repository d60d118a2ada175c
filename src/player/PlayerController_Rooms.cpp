#include "dungeon/RoomHandler.h"
#include "player/PlayerController.h"

bool PlayerController::IsInCombat() const {
    return m_currentRoom && m_currentRoom->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
}

void PlayerController::EnteredNewRoom(RoomHandler* newRoom) { RealtimeEnteredCurrentRoom = Time::UnscaledTime(); }

void PlayerController::ForceChangeRoom(RoomHandler* newRoom) {
    if (m_currentRoom) {
        m_currentRoom->PlayerExit(this);
        m_currentRoom->OnBecameInvisible(this);
    }
    m_currentRoom = newRoom;
    newRoom->PlayerEnter(this);
    EnteredNewRoom(newRoom);
    m_inExitLastFrame = false;
}

void PlayerController::OnRoomCleared() { NotBuiltYet(); }
IntVector2 PlayerController::SpawnEmergencyCrate(GenericLootTable* overrideTable) { return NotBuiltYet(); }
void PlayerController::DoDebugKill() { NotBuiltYet(); }
void PlayerController::CheckSpawnEmergencyCrate() { NotBuiltYet(); }
void PlayerController::CheckSpawnAlertArrows() { NotBuiltYet(); }
void PlayerController::HandleRoomProcessing() { NotBuiltYet(); }
void PlayerController::HandleCurrentRoomExtraData() { NotBuiltYet(); }
Routine PlayerController::HandleThreatArrow() { return NotBuiltYet(); }
