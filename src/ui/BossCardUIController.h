/*
 * Gathers the timings, scene objects and coroutine steps behind a boss card. Portraits, texts,
 * light streaks and flashes each have a routine of their own, and these steps meet in the private
 * state at the end of the class. Outside code gets the calls that prepare the texts, run the card,
 * trigger it and break it off.
 */
#pragma once
#include "core/IntVector2.h"
#include "core/Overlays.h"
#include "core/TimeInvariantBehaviour.h"

class Camera;
class Material;
class Pixelator_Simple;
class PortraitSlideSettings;
class Texture;
class qvLabel;
class qvSprite;
class qvTextureSprite;

// Presents a boss: its portrait and the players', its name and what it says.
class BossCardUIController : public TimeInvariantBehaviour {
public:
    // The durations and speeds are plain members, not constants, so one instance can carry other
    // values than these defaults.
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
    // Speeds, starts and ends lie in vectors apart from the sprites. Whoever removes a layer must
    // remove the same index from each of them, or the later layers fall out of step.
    std::vector<float> parallaxSpeeds;
    std::vector<Ref<Transform>> parallaxStarts, parallaxEnds;
    Ref<qvSprite> lightStreaksSprite;
    std::vector<std::string> lightStreakSpriteNames;
    std::vector<Ref<Transform>> floatingTexts, floatingTextStarts, floatingTextTargets;
    Ref<qvLabel> nameLabel;
    Ref<qvLabel> subtitleLabel;
    Ref<qvLabel> quoteLabel;

    void InitializeTexts(PortraitSlideSettings* pss);
    // The whole card; the settings may be null. Ends early when the card is destroyed.
    Routine CoreSequence(Ref<PortraitSlideSettings> pss, bool hidePlayer);
    void TriggerSequence();
    // Gives the screen back at once.
    void BreakSequence();

    void EachFrame() override;

private:
    void Initialize();
    void InitializeTextsShared();
    void ToggleCoreVisiblity(bool visible);
    void ShowPlayerPortrait();
    void DropLostLayers();
    void ResetTextsToStart();
    void RecalculateScales();
    Vector3 GetCoopOffset() const;
    void ToggleBoxing(bool enable);

    // A coroutine copies its by-value parameters into its frame, so the settings handle is still
    // there after a wait. A reference to a caller's temporary would not be.
    Routine Play(Ref<PortraitSlideSettings> pss, bool hidePlayer);
    Routine InvariantWaitForSeconds(float seconds);
    Routine HandleLightStreaks();
    Routine WomboCombo(Color background);
    Routine LerpTextsToTargets();
    Routine HandleCharacterSlides(bool hidePlayer);
    Routine HandleDelayedCoopCharacterSlide();
    Routine FlashWhiteToBlack(Ref<Material> targetMaterial, bool backToClear);
    Routine FlashColorToColor(Ref<Material> targetMaterial, Color startColor, Color targetColor, float fadeDuration);

    Ref<Texture> m_bossSprite;
    Ref<Pixelator_Simple> m_pix;
    IntVector2 m_bossSpritePxOffset;
    IntVector2 m_topLeftTextPxOffset;
    IntVector2 m_bottomRightTextPxOffset;
    bool m_isPlaying = false;
    // Held by value, so it is destroyed together with the controller.
    Overlay m_overlay;
    float m_cachedNameLabelTextScale = -1;  // -1 until it is known
    bool m_doLightStreaks = false;
};
