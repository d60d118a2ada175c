#pragma once
#include "engine/Core.h"

class Dungeon;
class qvLabel;
class qvPanel;
class qvSlicedSprite;

// The name of the floor, shown when it begins.
class LevelNameUIManager : public Component {
public:
    Ref<qvLabel> levelNameLabel;
    Ref<qvLabel> levelNumberLabel;
    // Dark strips behind the texts, and the line between them. They are drawn at three times their size.
    Ref<qvSlicedSprite> levelNameShadow;
    Ref<qvSlicedSprite> levelNumberShadow;
    Ref<qvSlicedSprite> hyphen;
    float initialDelay = 0.5f;
    float fadeInTime = 1;
    float displayTime = 3;
    float fadeOutTime = 1;

    void ShowLevelName(Dungeon* d);
    void ShowCustomLevelName(const std::string& name, const std::string& levelNumText);
    void BanishLevelNameText() { m_displaying = false; }
    bool IsShown() const;

private:
    Routine ShowWhenReady(Ref<Dungeon> floor);
    Routine HandleLevelName();
    bool IsWanted() const;
    std::string NumberLine(const Dungeon& floor) const;
    void FitShadows();
    void MakeRoomForCards() const;

    Ref<qvPanel> m_panel;
    bool m_displaying = false;
};
