#include "run/GameManager.h"

void GameManager::Pause() { NotBuiltYet(); }
void GameManager::Unpause() { NotBuiltYet(); }
void GameManager::PauseRaw(bool preventUnpausing) { NotBuiltYet(); }
void GameManager::ForceUnpause() { NotBuiltYet(); }
void GameManager::SetPreventPausing(bool value) { NotBuiltYet(); }
void GameManager::ChangePauseState(bool isPause) { NotBuiltYet(); }
void GameManager::ReturnToBasePauseState() { NotBuiltYet(); }
void GameManager::CloseAmmoActionFunc(bool isClickCloseButton) { NotBuiltYet(); }
void GameManager::CloseDezavazovivUI() { NotBuiltYet(); }
