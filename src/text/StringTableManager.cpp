#include "text/StringTableManager.h"

#include "engine/content/TextAsset.h"
#include "guikit/qvLanguageManager.h"
#include "run/JournalEntry.h"
#include "run/OrvikResources.h"

void StringTableManager::SetNewLanguage(TombrelSupportedLanguages language, bool force) {
    if (!force && language == s_currentLanguage) return;
    s_currentLanguage = language;
    ReloadAllTables();
    qvLanguageManager::ChangeTombrelLanguage();
    Log::Message("[设置语言]{0}", ToText(language));
    ++JournalEntry::ReloadDataSemaphore;
}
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
TextAsset* StringTableManager::GetUIDataFile() {
    bool isChinese = s_currentLanguage == TombrelSupportedLanguages::CHINESE;
    return isChinese ? OrvikResources::Load<TextAsset>("strings/chinese_items/ui") : GetBackupUIDataFile();
}
TextAsset* StringTableManager::GetBackupUIDataFile() {
    return OrvikResources::Load<TextAsset>("strings/english_items/ui");
}
std::string StringTableManager::GetPlayerName(PlayableCharacters character) { return NotBuiltYet(); }
PlayerController* StringTableManager::GetTalkingPlayer() { return NotBuiltYet(); }
std::string StringTableManager::GetTalkingPlayerName() { return NotBuiltYet(); }
std::string StringTableManager::GetTalkingPlayerNick() { return NotBuiltYet(); }
std::string StringTableManager::PostprocessString(const std::string& text) { return NotBuiltYet(); }
std::string StringTableManager::EvaluateReplacementToken(const std::string& token) { return NotBuiltYet(); }
std::string StringTableManager::GetBindingText(TombrelActionsTombrelActionType actionType) { return NotBuiltYet(); }
bool StringTableManager::CharIsEnglishAlphaNumeric(char32_t c) { return NotBuiltYet(); }
