#include "player/PlayerController.h"

void PlayerController::SetMasteryTokensCollectedThisRun(int value) { NotBuiltYet(); }
void PlayerController::OrvikOnLevelWasLoaded() { NotBuiltYet(); }
void PlayerController::ClearPerLevelData() { NotBuiltYet(); }
void PlayerController::PrepareForSceneTransition() {
    m_inputState = PlayerInputState::NoInput;
    SetIsVisible(false);
}

void PlayerController::EscapeRoom(EscapeSealedRoomStyle escapeStyle, bool resetCurrentRoom, RoomHandler* targetRoom) {
    NotBuiltYet();
}
void PlayerController::RespawnInPreviousRoom(bool doFullHeal, EscapeSealedRoomStyle escapeStyle, bool resetCurrentRoom,
                                             RoomHandler* targetRoom) {
    NotBuiltYet();
}
RoomHandler* PlayerController::GetPreviousRoom(RoomHandler* currentRoom) const { return NotBuiltYet(); }
void PlayerController::DontDontDestroyOnLoad(GameObject* target) { NotBuiltYet(); }
Routine PlayerController::HandleResetAndRespawn_CR(Ref<RoomHandler> roomToSpawnIn, Ref<RoomHandler> roomToReset,
                                                   bool doFullHeal, EscapeSealedRoomStyle escapeStyle) {
    return NotBuiltYet();
}
Routine PlayerController::DelayedRoomReset(Ref<RoomHandler> targetRoom) { return NotBuiltYet(); }
