#include "run/DungeonFloorMusicController.h"

CLASS(DungeonFloorMusicController, Component);

void DungeonFloorMusicController::ResetForNewFloor(Dungeon* dungeon) { NotBuiltYet(); }
void DungeonFloorMusicController::UpdateCoreMusicEvent() { NotBuiltYet(); }
void DungeonFloorMusicController::ClearCoreMusicEventID() { NotBuiltYet(); }
void DungeonFloorMusicController::NotifyEnteredNewRoom(RoomHandler* room) { NotBuiltYet(); }
void DungeonFloorMusicController::NotifyRoomSuddenlyHasEnemies(RoomHandler* room) { NotBuiltYet(); }
void DungeonFloorMusicController::NotifyCurrentRoomEnemiesCleared() { NotBuiltYet(); }
void DungeonFloorMusicController::SwitchToState(DungeonMusicState targetState) { NotBuiltYet(); }
void DungeonFloorMusicController::SwitchToActiveMusic(std::optional<DungeonMusicState> excludedState) { NotBuiltYet(); }
void DungeonFloorMusicController::SwitchToBossMusic(const std::string& bossMusicString, GameObject* source) {
    NotBuiltYet();
}
void DungeonFloorMusicController::EndBossMusic() { NotBuiltYet(); }
void DungeonFloorMusicController::EndBossMusicNoVictory() { NotBuiltYet(); }
void DungeonFloorMusicController::SwitchToVictoryMusic() { NotBuiltYet(); }
void DungeonFloorMusicController::EndVictoryMusic() { NotBuiltYet(); }
void DungeonFloorMusicController::SwitchToVivodiTwo() { NotBuiltYet(); }
void DungeonFloorMusicController::SwitchToEndTimesMusic() { NotBuiltYet(); }
void DungeonFloorMusicController::SwitchToArcadeMusic() { NotBuiltYet(); }
void DungeonFloorMusicController::StartArcadeGame() { NotBuiltYet(); }
void DungeonFloorMusicController::SwitchToCustomMusic(const std::string& customMusicEvent, GameObject* source,
                                                      bool useSwitch, const std::string& switchEvent) {
    NotBuiltYet();
}
