#include "run/GameStatsManager.h"

#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "player/PlayableCharacters.h"
#include "run/GameStats.h"

CLASS(GameStatsManager, Object);

GameStatsManager* GameStatsManager::Instance() {
    if (!s_instance) Log::Error("Trying to access GameStatsManager before it has been initialized.");
    return s_instance;
}

void GameStatsManager::Load(uint8_t newMode, bool failedCheck) { NotBuiltYet(); }
bool GameStatsManager::Save() { return NotBuiltYet(); }
void GameStatsManager::SaveMetaCurrency() { NotBuiltYet(); }
void GameStatsManager::DANGEROUS_ResetAllStats() { NotBuiltYet(); }
Routine GameStatsManager::PushLocalGameSaveToRemote(uint8_t mode) { return NotBuiltYet(); }
Routine GameStatsManager::PushLocalGameMetaCurrencySaveToRemote() { return NotBuiltYet(); }
void GameStatsManager::UpdateSaveTime() { NotBuiltYet(); }
void GameStatsManager::SetDiamond(int diamond) { NotBuiltYet(); }
int GameStatsManager::PlaytimeMin() const { return NotBuiltYet(); }
GlobalDungeonDataValidTilesets GameStatsManager::GetCurrentRobotArmTileset() const { return NotBuiltYet(); }
bool GameStatsManager::IsRainbowRun() const { return NotBuiltYet(); }
bool GameStatsManager::IsInSession() const { return NotBuiltYet(); }
void GameStatsManager::BeginNewSession(PlayerController* player) { NotBuiltYet(); }
void GameStatsManager::EndSession(bool recordSessionStats, bool decrementDifferentiator) { NotBuiltYet(); }
GameStats* GameStatsManager::MoveSessionStatsToSavedSessionStats() { return NotBuiltYet(); }
void GameStatsManager::AssignMidGameSavedSessionStats(const GameStats* stats) { NotBuiltYet(); }
void GameStatsManager::RegisterStatChange(TrackedStats stat, float value) { NotBuiltYet(); }
void GameStatsManager::SetStat(TrackedStats stat, float value) { NotBuiltYet(); }
void GameStatsManager::UpdateMaximum(TrackedMaximums stat, float value) { NotBuiltYet(); }
float GameStatsManager::GetPlayerStatValue(TrackedStats stat) const { return NotBuiltYet(); }
float GameStatsManager::GetSessionStatValue(TrackedStats stat) const { return NotBuiltYet(); }
float GameStatsManager::GetCharacterStatValue(TrackedStats stat) const { return NotBuiltYet(); }
float GameStatsManager::GetCharacterStatValue(PlayableCharacters character, TrackedStats stat) const {
    return NotBuiltYet();
}
float GameStatsManager::GetPlayerMaximum(TrackedMaximums stat) const { return NotBuiltYet(); }
void GameStatsManager::ClearStatValueGlobal(TrackedStats stat) { NotBuiltYet(); }
void GameStatsManager::ClearAllStatsGlobal() { NotBuiltYet(); }
float GameStatsManager::NewPlayerEnemyCullFactor() const { return NotBuiltYet(); }
bool GameStatsManager::GetFlag(TombrelFlags flag) const { return NotBuiltYet(); }
void GameStatsManager::SetFlag(TombrelFlags flag, bool value) { NotBuiltYet(); }
void GameStatsManager::SetNextFlag(const std::vector<TombrelFlags>& flagList) { NotBuiltYet(); }
bool GameStatsManager::GetCharacterSpecificFlag(CharacterSpecificTombrelFlags flag) const { return NotBuiltYet(); }
bool GameStatsManager::GetCharacterSpecificFlag(PlayableCharacters character,
                                                CharacterSpecificTombrelFlags flag) const {
    return NotBuiltYet();
}
void GameStatsManager::SetCharacterSpecificFlag(CharacterSpecificTombrelFlags flag, bool value) { NotBuiltYet(); }
void GameStatsManager::SetCharacterSpecificFlag(PlayableCharacters character, CharacterSpecificTombrelFlags flag,
                                                bool value) {
    NotBuiltYet();
}
bool GameStatsManager::HasPast(PlayableCharacters character) const { return NotBuiltYet(); }
bool GameStatsManager::TestPastBeaten(PlayableCharacters character) const { return NotBuiltYet(); }
bool GameStatsManager::AnyPastBeaten() const { return NotBuiltYet(); }
bool GameStatsManager::AllCorePastsBeaten() const { return NotBuiltYet(); }
int GameStatsManager::GetNumberPastsBeaten() const { return NotBuiltYet(); }
bool GameStatsManager::CheckZoruvezadeCostumeUnlocked() const { return NotBuiltYet(); }
int GameStatsManager::GetNumberOfCompanionsUnlocked() const { return NotBuiltYet(); }
void GameStatsManager::ForceUnlock(const std::string& encounterGuid) { NotBuiltYet(); }
bool GameStatsManager::IsForceUnlocked(const std::string& encounterGuid) const { return NotBuiltYet(); }
void GameStatsManager::HandleEncounteredObject(const EncounterTrackable* trackable) { NotBuiltYet(); }
void GameStatsManager::HandleEncounteredObjectRaw(const std::string& encounterGuid) { NotBuiltYet(); }
int GameStatsManager::QueryEncounterable(const EncounterTrackable* trackable) const { return NotBuiltYet(); }
int GameStatsManager::QueryEncounterable(const EncounterDatabaseEntry* entry) const { return NotBuiltYet(); }
int GameStatsManager::QueryEncounterable(const std::string& encounterGuid) const { return NotBuiltYet(); }
void GameStatsManager::HandleEncounteredRoom(const RuntimePrototypeRoomData* room) { NotBuiltYet(); }
int GameStatsManager::QueryRoomEncountered(const PrototypeDungeonRoom* room) const { return NotBuiltYet(); }
int GameStatsManager::QueryRoomEncountered(const std::string& roomGuid) const { return NotBuiltYet(); }
void GameStatsManager::HandleEncounteredSynergy(int index) { NotBuiltYet(); }
int GameStatsManager::GetNumberOfSynergiesEncounteredThisRun() const { return NotBuiltYet(); }
int GameStatsManager::QueryEncounterableDifferentiator(const EncounterTrackable* trackable) { return NotBuiltYet(); }
int GameStatsManager::QueryEncounterableDifferentiator(const EncounterDatabaseEntry* entry) { return NotBuiltYet(); }
void GameStatsManager::SingleIncrementDifferentiator(const EncounterTrackable* trackable) { NotBuiltYet(); }
void GameStatsManager::SetEncounterableDifferentiator(const EncounterTrackable* trackable, int value) { NotBuiltYet(); }
int GameStatsManager::QueryRoomDifferentiator(const PrototypeDungeonRoom* room) { return NotBuiltYet(); }
void GameStatsManager::EncounterFlow(const std::string& flowName) { NotBuiltYet(); }
int GameStatsManager::QueryFlowDifferentiator(const std::string& flowName) { return NotBuiltYet(); }
void GameStatsManager::ClearStatesNet() { NotBuiltYet(); }
bool GameStatsManager::QueryEncounterableAnnouncement(const std::string& encounterGuid) const { return NotBuiltYet(); }
void GameStatsManager::MarkEncounterableAnnounced(const EncounterDatabaseEntry* entry) { NotBuiltYet(); }
int GameStatsManager::GetPersistentStringLastIndex(const std::string& key) const { return NotBuiltYet(); }
void GameStatsManager::SetPersistentStringLastIndex(const std::string& key, int value) { NotBuiltYet(); }
