#include "run/GameManager.h"

void GameManager::ConstructSetOfKnownUnlocks() { NotBuiltYet(); }
void GameManager::AddUnKnown(const std::string& guid) { NotBuiltYet(); }
std::vector<EncounterDatabaseEntry*> GameManager::GetQueuedTrackables() const { return NotBuiltYet(); }
void GameManager::AcknowledgeKnownTrackable(const EncounterDatabaseEntry* trackable) { NotBuiltYet(); }
void GameManager::StartEncounterableUnlockedChecks() { NotBuiltYet(); }
bool GameManager::IsEncounter(const std::string& encounterGuid, const EncounterDatabaseEntry* databaseEntry) {
    return NotBuiltYet();
}
