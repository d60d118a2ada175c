#include "player/PlayerController.h"

void PlayerController::Fall() { NotBuiltYet(); }
void PlayerController::ModifyPitVectors(Rect& rect) { NotBuiltYet(); }
void PlayerController::PitOut() { NotBuiltYet(); }
Routine PlayerController::FallDownCR() { return NotBuiltYet(); }
RoomHandler* PlayerController::GetCurrentCellPitfallTarget() const { return NotBuiltYet(); }
void PlayerController::DoInitialFallSpawn(float invisibleDelay) { NotBuiltYet(); }
void PlayerController::DoSpinfallSpawn(float invisibleDelay) { NotBuiltYet(); }
void PlayerController::DoSpitOut() { NotBuiltYet(); }
Routine PlayerController::PitRespawn(Vector2 splashPoint) { return NotBuiltYet(); }
Routine PlayerController::HandleFallSpawn(float invisibleDelay) { return NotBuiltYet(); }
Routine PlayerController::HandleSpinfallSpawn(float invisibleDelay) { return NotBuiltYet(); }
Routine PlayerController::HandleSpitOut() { return NotBuiltYet(); }
void PlayerController::TogglePitClipping(bool doClip) { NotBuiltYet(); }
