#include "run/GameManager.h"

void GameManager::SetCurrentRunSeed(int seed) { NotBuiltYet(); }
void GameManager::SetRandomSeed(int randomID) { NotBuiltYet(); }
int GameManager::RandomSetRandomSeed() { return NotBuiltYet(); }
bool GameManager::Is2PlayerMode() const { return NotBuiltYet(); }
bool GameManager::IsTurboMode() { return NotBuiltYet(); }
GameLevelDefinition* GameManager::GetLevelDefinitionFromName(const std::string& levelName) const {
    return NotBuiltYet();
}
Ref<GameLevelDefinition> GameManager::GetLastLoadedLevelDefinition(bool noClone) { return NotBuiltYet(); }
int GameManager::CurrentFloor() { return NotBuiltYet(); }
void GameManager::LoadDungeonFloorsFromTargetPrefab(const std::string& resourcePath, bool assignNextLevelIndex) {
    NotBuiltYet();
}
GameManager::LevelOverrideState GameManager::CurrentLevelOverrideState() { return NotBuiltYet(); }
GameManager::LevelOverrideState GameManager::GeneratingLevelOverrideState() { return NotBuiltYet(); }
::Dungeon* GameManager::BestGenerationDungeonPrefab() { return NotBuiltYet(); }
int GameManager::GetCurrentSceneId() { return NotBuiltYet(); }
GlobalDungeonDataValidTilesets GameManager::GetTileSetId() { return NotBuiltYet(); }
GlobalDungeonDataValidTilesets GameManager::GetNextTileset(GlobalDungeonDataValidTilesets tilesetID) {
    return NotBuiltYet();
}
int GameManager::GetTargetLevelIndexFromSavedTileset(GlobalDungeonDataValidTilesets tilesetID) { return NotBuiltYet(); }
void GameManager::SetIsFoyer(bool value) { NotBuiltYet(); }
