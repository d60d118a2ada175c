#include "run/GameManager.h"

void GameManager::SetIsLoadingLevel(bool value) {
    m_loadingLevel = value;
    if (!value) IsReturningToHub = false;
}

void GameManager::LoadNextLevel(bool continueGame) { NotBuiltYet(); }
void GameManager::DelayedLoadNextLevel(float delay, bool continueGame) { NotBuiltYet(); }
void GameManager::LoadCustomLevel(const std::string& levelName, bool continueGame) { NotBuiltYet(); }
void GameManager::DelayedLoadCustomLevel(float delay, const std::string& customLevel, bool continueGame) {
    NotBuiltYet();
}
void GameManager::DelayLoadWeekChallengeNextLevel(float delayLoad) { NotBuiltYet(); }
void GameManager::InstantLoadBossRushFloor(int bossrushTargetFloor, bool continueGame) { NotBuiltYet(); }
void GameManager::DelayedLoadBossrushFloor(float delay, int level, bool continueGame) { NotBuiltYet(); }
void GameManager::DebugLoadBossrushFloor(int target, bool continueGame) { NotBuiltYet(); }
void GameManager::LoadCustomFlowForDebug(const std::string& flowpath, const std::string& dungeonPrefab,
                                         const std::string& sceneName, int bossrushTargetFloor) {
    NotBuiltYet();
}
Routine GameManager::LoadLevelByIndex(int nextIndex) { return NotBuiltYet(); }
Routine GameManager::LoadNextLevelAsync_CR(Ref<GameLevelDefinition> gld, int bossrushTargetFloor, bool ignoreDiff) {
    return NotBuiltYet();
}
Routine GameManager::EndLoadNextLevelAsync_CR(Ref<SceneLoad> async, Ref<GameObject> loadingSceneHierarchy,
                                              bool isHandoff) {
    return NotBuiltYet();
}
void GameManager::ClearPerLevelData(bool isClearPlayer, bool isNeedSave) { NotBuiltYet(); }
void GameManager::ClearActiveGameData(bool destroyGameManager, bool endSession) { NotBuiltYet(); }
void GameManager::DelayFun() { NotBuiltYet(); }
std::vector<TeleporterController*> GameManager::GetAllTeleportPonit() { return NotBuiltYet(); }
void GameManager::SyncTeleprotPos() { NotBuiltYet(); }
void GameManager::MainPlayerWarpBossRoomPoint(Vector3 doorPoint, bool haveBoss) { NotBuiltYet(); }
bool GameManager::GetRemotePlayerDistance() { return NotBuiltYet(); }
