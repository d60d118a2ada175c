#include "text/StringTableManager.h"

void StringTableManager::SetNewLanguage(TombrelSupportedLanguages language, bool force) { NotBuiltYet(); }
void StringTableManager::LoadTablesIfNecessary() { NotBuiltYet(); }
void StringTableManager::ReloadAllTables() { NotBuiltYet(); }
std::string StringTableManager::GetString(const std::string& key) { return NotBuiltYet(); }
std::string StringTableManager::GetExactString(const std::string& key, int index) { return NotBuiltYet(); }
std::string StringTableManager::GetLongString(const std::string& key) { return NotBuiltYet(); }
int StringTableManager::GetNumStrings(const std::string& key) { return NotBuiltYet(); }
std::string StringTableManager::GetStringSequential(const std::string& key, int& lastIndex, bool repeatLast) {
    return NotBuiltYet();
}
std::string StringTableManager::GetStringSequential(const std::string& key, int& lastIndex, bool& isLast,
                                                    bool repeatLast) {
    return NotBuiltYet();
}
std::string StringTableManager::GetStringPersistentSequential(const std::string& key) { return NotBuiltYet(); }
std::string StringTableManager::GetItemsString(const std::string& key, int index, bool forceUseBackup) {
    return NotBuiltYet();
}
std::string StringTableManager::GetItemsLongDescription(const std::string& key) { return NotBuiltYet(); }
std::string StringTableManager::GetEnemiesString(const std::string& key, int index, bool forceUseBackup) {
    return NotBuiltYet();
}
std::string StringTableManager::GetEnemiesLongDescription(const std::string& key) { return NotBuiltYet(); }
std::string StringTableManager::GetIntroString(const std::string& key) { return NotBuiltYet(); }
std::string StringTableManager::GetSynergyString(const std::string& key, int index) { return NotBuiltYet(); }
TextAsset* StringTableManager::GetUIDataFile() { return NotBuiltYet(); }
TextAsset* StringTableManager::GetBackupUIDataFile() { return NotBuiltYet(); }
std::string StringTableManager::GetPlayerName(PlayableCharacters character) { return NotBuiltYet(); }
PlayerController* StringTableManager::GetTalkingPlayer() { return NotBuiltYet(); }
std::string StringTableManager::GetTalkingPlayerName() { return NotBuiltYet(); }
std::string StringTableManager::GetTalkingPlayerNick() { return NotBuiltYet(); }
std::string StringTableManager::PostprocessString(const std::string& text) { return NotBuiltYet(); }
std::string StringTableManager::EvaluateReplacementToken(const std::string& token) { return NotBuiltYet(); }
std::string StringTableManager::GetBindingText(TombrelActionsTombrelActionType actionType) { return NotBuiltYet(); }
bool StringTableManager::CharIsEnglishAlphaNumeric(char32_t c) { return NotBuiltYet(); }
