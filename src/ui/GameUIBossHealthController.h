#pragma once
#include "core/StringTableManagerTombrelSupportedLanguages.h"
#include "engine/Core.h"

class BossCardUIController;
class HealthHaver;
class PlayerController;
class PortraitSlideSettings;
class qvAtlas;
class qvFontBase;
class qvLabel;
class qvSlicedSprite;

// The health of the bosses that the players fight. Those who share the bar have equal parts of it, side by side.
class GameUIBossHealthController : public Component {
public:
    Ref<qvSlicedSprite> tankSprite;
    std::vector<Ref<qvSlicedSprite>> barSprites;  // one a boss; copies of the first
    Ref<qvLabel> bossNameLabel;
    float fillTime = 1.5f;
    Ref<GameObject> damagedVFX;
    Ref<GameObject> BossCardPrefab;
    bool IsVertical = false;  // fills upward
    float Opacity = 1;
    float OpacityChangeSpeed = 2;
    float MinOpacity = 0.6f;  // while a player stands behind it
    // Of the name; taken from the label and its manager when they are missing.
    Ref<qvAtlas> EnglishAtlas;
    Ref<qvFontBase> EnglishFont;
    Ref<qvAtlas> OtherLanguageAtlas;
    Ref<qvFontBase> OtherLanguageFont;

    void RegisterBossHealthHaver(HealthHaver* healthHaver, const std::string& bossName = {});
    void DeregisterBossHealthHaver(HealthHaver* healthHaver);
    void DisableBossHealth();
    void ForceUpdateBossHealth(float currentBossHealth, float maxBossHealth, const std::string& bossName = {});
    void SetBossName(const std::string& bossName);
    bool IsActive() const { return !m_barsActive.empty() && m_barsActive.front(); }

    // The card that presents a boss.
    Routine TriggerBossPortraitCR(Ref<PortraitSlideSettings> pss, bool hidePlayer = false);
    void EndBossPortraitEarly();

    void WhenCreated() override;
    void WhenEnabled() override;
    void EachFrameLate() override;

private:
    void FollowHealth();
    void PlaceName();
    void FadeName();
    void UpdateOpacity();
    bool IsBehind(const PlayerController* player) const;
    void UpdateBarSizes(size_t barIndex);
    void UpdateBossHealth(size_t barIndex, float percent);
    void TriggerBossHealth(size_t barIndex, float targetPercent);
    Routine FillBossBar(Ref<qvSlicedSprite> barSprite);
    void ShowHit(qvSlicedSprite* barSprite);
    void ClearExtraBarData();
    void CheckLanguageFonts();

    std::optional<float> m_defaultBossNameY;
    StringTableManagerTombrelSupportedLanguages m_cachedLanguage = StringTableManagerTombrelSupportedLanguages::ENGLISH;
    // Of each bar: whether it has been triggered, and what it last showed.
    std::vector<bool> m_barsActive;
    std::vector<float> m_cachedPercentHealths;
    std::vector<Ref<HealthHaver>> m_healthHavers;  // each owns the bar of its index; empty when it has left
    int m_activeBarSprites = 0;
    // All bars fill together.
    bool m_isAnimating = false;
    float m_targetPercent = 0;
    float m_vfxTimer = 0;  // until the next hit shows
    float m_nameTime = 0;  // for which the name has been shown beside full bars
    Ref<BossCardUIController> m_extantBosscard;
};
