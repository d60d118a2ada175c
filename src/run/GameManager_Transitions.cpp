#include "run/Foyer.h"
#include "run/GameManager.h"

void GameManager::LoadMainMenu(bool doMainMenu, bool fixBug) { NotBuiltYet(); }
void GameManager::NowLoadMainMenu(bool doMainMenu, bool fixBug) { NotBuiltYet(); }
void GameManager::DelayedLoadMainMenu(float duration) { NotBuiltYet(); }
SceneLoad* GameManager::BeginAsyncLoadMainMenu() { return NotBuiltYet(); }
void GameManager::EndAsyncLoadMainMenu(SceneLoad* loader) { NotBuiltYet(); }
void GameManager::LeaveToModeSelect(bool needDelay, bool doMainMenu, bool fixBug) { NotBuiltYet(); }
void GameManager::RequestDisconnectIfDoublePlayer() { NotBuiltYet(); }
void GameManager::EnterMainScene(bool force) { NotBuiltYet(); }
void GameManager::ClearNetRoomLeave() { NotBuiltYet(); }
bool GameManager::IsDioramaRevealed(bool doReveal) { return Foyer::IsDioramaRevealed(doReveal); }
void GameManager::ReturnToFoyer() { NotBuiltYet(); }
void GameManager::DelayedReturnToFoyer(float delay) { NotBuiltYet(); }
void GameManager::FrameDelayedEnteredFoyer(PlayerController* player) { NotBuiltYet(); }
void GameManager::LoadCharacterSelect(bool unloadGameData, bool doMainMenu, bool fixBug) { NotBuiltYet(); }
void GameManager::DelayedLoadCharacterSelect(float delay, bool unloadGameData, bool doMainMenu) { NotBuiltYet(); }
void GameManager::AutoCreateLastPlayer() { NotBuiltYet(); }
Routine GameManager::AutoSelectCharacter(std::string cachePrefab, Vector3 bornPos) { return NotBuiltYet(); }
void GameManager::QuickRestart(QuickRestartOptions options) { NotBuiltYet(); }
void GameManager::DelayedQuickRestart(float duration, QuickRestartOptions options) { NotBuiltYet(); }
void GameManager::DoGameOver(const std::string& gameOverSource) { NotBuiltYet(); }
Routine GameManager::LoadGameOver_CR(std::string gameOverSource) { return NotBuiltYet(); }
