#include "guikit/qvLanguageManager.h"

#include "engine/content/TextAsset.h"

CLASS(qvLanguageManager, Component, currentLanguage, dataFile, backupDataFile);

std::string qvLanguageManager::GetValue(const std::string& key) { return NotBuiltYet(); }
void qvLanguageManager::LoadLanguage(qvLanguageCode language, bool forceReload) { NotBuiltYet(); }
void qvLanguageManager::ChangeTombrelLanguage() { NotBuiltYet(); }
