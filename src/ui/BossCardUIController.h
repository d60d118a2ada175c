#pragma once
#include "core/TimeInvariantBehaviour.h"

class Camera;
class PortraitSlideSettings;
class qvLabel;
class qvSprite;
class qvTextureSprite;

// Presents a boss: its portrait and the players', its name and what it says.
class BossCardUIController : public TimeInvariantBehaviour {
public:
    float FLASH_DURATION = 0.1f;
    float FLASHBAR_CROSS_DURATION = 0.2f;
    float FLASHBAR_WAIT_DURATION = 0.1f;
    float FLASHBAR_EXPAND_DURATION = 0.2f;
    float TEXT_IN_DURATION = 0.5f;
    float CHARACTER_INITIAL_MOVE_DURATION = 0.5f;
    float CHARACTER_SLIDE_DURATION = 2;
    float CHARACTER_SLIDE_SPEED = 0.05f;  // the boss's
    float BOSS_SLIDE_SPEED = 0.05f;       // the players'
    float PARALLAX_QUANTIZATION_STEP = 0.1f;
    Ref<Camera> uiCamera;
    Ref<qvTextureSprite> topTriangle;
    Ref<qvTextureSprite> bottomTriangle;
    Ref<qvTextureSprite> womboBar;
    Ref<qvTextureSprite> womboBG;
    Ref<qvTextureSprite> bossSprite;
    Ref<Transform> bossStart, bossTarget;
    Ref<qvTextureSprite> playerSprite;
    Ref<Transform> playerStart, playerTarget;
    Ref<qvTextureSprite> coopSprite;
    // Layer by layer.
    std::vector<Ref<qvTextureSprite>> parallaxSprites;
    std::vector<float> parallaxSpeeds;
    std::vector<Ref<Transform>> parallaxStarts, parallaxEnds;
    Ref<qvSprite> lightStreaksSprite;
    std::vector<std::string> lightStreakSpriteNames;
    std::vector<Ref<Transform>> floatingTexts, floatingTextStarts, floatingTextTargets;
    Ref<qvLabel> nameLabel;
    Ref<qvLabel> subtitleLabel;
    Ref<qvLabel> quoteLabel;

    void InitializeTexts(PortraitSlideSettings* pss);
    // The whole card; the settings may be null.
    Routine CoreSequence(Ref<PortraitSlideSettings> pss, bool hidePlayer);
    // Gives the screen back at once.
    void BreakSequence();
};
