#pragma once
#include "engine/Core.h"

class HealthHaver;
class PortraitSlideSettings;
class qvLabel;
class qvSlicedSprite;

// The health of the bosses that the players fight.
class GameUIBossHealthController : public Component {
public:
    Ref<qvSlicedSprite> tankSprite;
    std::vector<Ref<qvSlicedSprite>> barSprites;  // one a boss; copies of the first
    Ref<qvLabel> bossNameLabel;
    float fillTime = 1.5f;
    Ref<GameObject> damagedVFX;
    Ref<GameObject> BossCardPrefab;
    bool IsVertical = false;
    float Opacity = 1;
    float OpacityChangeSpeed = 2;
    float MinOpacity = 0.6f;

    void RegisterBossHealthHaver(HealthHaver* healthHaver, const std::string& bossName = {});
    void DeregisterBossHealthHaver(HealthHaver* healthHaver);
    void DisableBossHealth();
    void ForceUpdateBossHealth(float currentBossHealth, float maxBossHealth, const std::string& bossName = {});
    void SetBossName(const std::string& bossName);
    bool IsActive() const { return !m_barsActive.empty() && m_barsActive.front(); }

    // The card that presents a boss.
    Routine TriggerBossPortraitCR(Ref<PortraitSlideSettings> pss, bool hidePlayer = false);
    void EndBossPortraitEarly();

private:
    std::vector<bool> m_barsActive;
};
