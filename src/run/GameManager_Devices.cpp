#include "run/GameManager.h"

void GameManager::AttemptSoundEngineInitialization() { NotBuiltYet(); }
void GameManager::FlushAudio() { NotBuiltYet(); }
void GameManager::FlushMusicAudio() { NotBuiltYet(); }
void GameManager::SetFPS(int value) { NotBuiltYet(); }
void GameManager::SetCameraScale(int value) { NotBuiltYet(); }
void GameManager::LoadResolutionFromOptions() { NotBuiltYet(); }
void GameManager::ShowAllUI(bool visible) { NotBuiltYet(); }
void GameManager::ToggleUICamera(bool isOn) { NotBuiltYet(); }
void GameManager::RefreshAllJoysticks() { NotBuiltYet(); }
void GameManager::HandleDeviceShift() { NotBuiltYet(); }
