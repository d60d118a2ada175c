#include "player/PlayerController.h"

bool PlayerController::IsInCombat() const { return NotBuiltYet(); }
void PlayerController::EnteredNewRoom(RoomHandler* newRoom) { NotBuiltYet(); }
void PlayerController::ForceChangeRoom(RoomHandler* newRoom) { NotBuiltYet(); }
void PlayerController::OnRoomCleared() { NotBuiltYet(); }
IntVector2 PlayerController::SpawnEmergencyCrate(GenericLootTable* overrideTable) { return NotBuiltYet(); }
void PlayerController::DoDebugKill() { NotBuiltYet(); }
void PlayerController::CheckSpawnEmergencyCrate() { NotBuiltYet(); }
void PlayerController::CheckSpawnAlertArrows() { NotBuiltYet(); }
void PlayerController::HandleRoomProcessing() { NotBuiltYet(); }
void PlayerController::HandleCurrentRoomExtraData() { NotBuiltYet(); }
Routine PlayerController::HandleThreatArrow() { return NotBuiltYet(); }
