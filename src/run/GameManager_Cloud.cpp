#include "run/GameManager.h"

Task<> GameManager::PushLocalGameSaveToRemote(std::string saveName, std::string localVersionKey,
                                              std::string locaSaveName, bool isGameSave) {
    return NotBuiltYet();
}
Task<> GameManager::PushLocalUserGameSaveToRemote(bool bNetMode) { return NotBuiltYet(); }
Task<> GameManager::PushLocalBattleGameSaveToRemote() { return NotBuiltYet(); }
Task<> GameManager::PushCMOSaveToRemote() { return NotBuiltYet(); }
void GameManager::DeleteMidGameData() { NotBuiltYet(); }
void GameManager::DeleteLocalData() { NotBuiltYet(); }
