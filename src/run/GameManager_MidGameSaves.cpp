#include "dungeon/Dungeon.h"
#include "run/GameManager.h"
#include "run/SaveManager.h"

void GameManager::SaveMidGameData() { NotBuiltYet(); }
void GameManager::DoMidgameSave(GlobalDungeonDataValidTilesets tileset) { NotBuiltYet(); }
Routine GameManager::DelaySaveMidGameData() { return NotBuiltYet(); }
bool GameManager::HasValidMidGameSave() { return NotBuiltYet(); }
bool GameManager::VerifyAndLoadMidgameSave(Ref<MidGameSaveData>& midgameSave, bool checkValidity) {
    return NotBuiltYet();
}
void GameManager::DelayedLoadMidgameSave(float delay, MidGameSaveData* saveToContinue) { NotBuiltYet(); }
void GameManager::GeneratePlayersFromMidGameSave(MidGameSaveData* loadedSave) { NotBuiltYet(); }

bool GameManager::ShouldDeleteSaveOnExit() const {
    return !m_isFoyer && !SaveManager::PreventMidgameSaveDeletionOnExit && !BackgroundGenerationActive &&
           !::Dungeon::IsGenerating;
}
