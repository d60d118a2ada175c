#pragma once
#include "engine/Core.h"

class Dungeon;
class qvLabel;
class qvSlicedSprite;

// The name of the floor, shown when it begins.
class LevelNameUIManager : public Component {
public:
    Ref<qvLabel> levelNameLabel;
    Ref<qvLabel> levelNumberLabel;
    Ref<qvSlicedSprite> levelNameShadow;
    Ref<qvSlicedSprite> levelNumberShadow;
    Ref<qvSlicedSprite> hyphen;
    float initialDelay = 0.5f;
    float fadeInTime = 1;
    float displayTime = 3;
    float fadeOutTime = 1;

    void ShowLevelName(Dungeon* d);
    void ShowCustomLevelName(const std::string& name, const std::string& levelNumText);
    void BanishLevelNameText();
};
