#include "ui/LevelNameUIManager.h"

CLASS(LevelNameUIManager, Component, levelNameLabel, levelNumberLabel, levelNameShadow, levelNumberShadow, hyphen,
      initialDelay, fadeInTime, displayTime, fadeOutTime);

void LevelNameUIManager::ShowLevelName(Dungeon* d) { NotBuiltYet(); }
void LevelNameUIManager::ShowCustomLevelName(const std::string& name, const std::string& levelNumText) {
    NotBuiltYet();
}
void LevelNameUIManager::BanishLevelNameText() { NotBuiltYet(); }
