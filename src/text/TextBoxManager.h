#pragma once
#include "core/OverridableBool.h"
#include "engine/Core.h"

class spkSlicedSprite;
class spkTextMesh;

ENUM(TextBoxManagerBoxSlideOrientation, NO_ADJUSTMENT = 0, FORCE_RIGHT = 1, FORCE_LEFT = 2);

// A box with text in the world: what somebody says or thinks, or what stands on a sign. Each belongs to the transform
// that it was shown for, which has one at most. Without `instant` the text appears letter by letter; the duration
// counts from its end, and a negative one keeps the box open until it is cleared.
class TextBoxManager : public Component {
public:
    using BoxSlideOrientation = TextBoxManagerBoxSlideOrientation;

    static void ShowTextBox(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                            const std::string& audioTag = {}, bool instant = true,
                            BoxSlideOrientation slideOrientation = BoxSlideOrientation::NO_ADJUSTMENT,
                            bool showContinueText = false, bool useAlienLanguage = false);
    static void ShowThoughtBubble(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                  bool instant = true, bool showContinueText = false,
                                  const std::string& overrideAudioTag = {});
    static void ShowInfoBox(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                            bool instant = true, bool showContinueText = false);
    static void ShowLetterBox(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                              bool instant = true, bool showContinueText = false);
    static void ShowStoneTablet(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                                bool instant = true, bool showContinueText = false);
    static void ShowWoodPanel(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                              bool instant = true, bool showContinueText = false);
    static void ShowNote(Vector3 worldPosition, Transform* parent, float duration, const std::string& text,
                         bool instant = true, bool showContinueText = false);

    static bool HasTextBox(Transform* parent);
    static void ClearTextBox(Transform* parent);
    // Without the closing animation.
    static void ClearTextBoxImmediate(Transform* parent);
    // Whether its text still appears; advancing shows all of it.
    static bool TextBoxCanBeAdvanced(Transform* parent);
    static void AdvanceTextBox(Transform* parent);
    static int ExtantTextBoxCount();
    // Whether any is in the main camera's view.
    static bool ExtantTextBoxVisible();
    static void ClearPerLevelData();

    // Text goes on appearing while the game's time is slowed or stopped.
    static inline OverridableBool TIME_INVARIANT{false};
    // Seconds.
    static float GetEstimatedReadingTime(const std::string& text);
    static float ZombieBoxMultiplier();

    Ref<spkSlicedSprite> boxSprite;
    Ref<spkTextMesh> textMesh;
    Ref<spkTextMesh> continueTextMesh;
    // Units.
    float additionalPaddingLeft = 0;
    float additionalPaddingRight = 0;
    float additionalPaddingTop = 0;
    float additionalPaddingBottom = 0;
    float continuePaddingRight = 0;
    float continuePaddingBottom = 0;
    bool fitToScreen = false;
    Color textColor = {0, 0, 0, 1};

    bool IsRevealingText() const { return m_isRevealingText; }
    bool IsScalingUp() const { return m_isScalingUp; }
    bool IsScalingDown() const { return m_isScalingDown; }
    void SkipTextReveal() { m_skipTextReveal = true; }

    void EachFrameLate() override;
    // Its speaker fell asleep with his room, or is gone: nothing would ever close it.
    void WhenDisabled() override { gameObject()->Destroy(); }

private:
    struct Kind {
        const char* name;  // of the template
        float padding;     // units
    };
    // What the kinds have in common to be shown with.
    struct Showing {
        Vector3 worldPosition;
        Transform* parent = nullptr;
        float duration = -1;
        std::string text;
        bool instant = true;
        bool showContinueText = false;
        std::string audioTag;
        BoxSlideOrientation slideOrientation = BoxSlideOrientation::NO_ADJUSTMENT;
        bool useAlienLanguage = false;
        bool isThoughtBubble = false;
    };
    static void ShowBoxInternal(Kind kind, const Showing& showing);
    // Null when none is open for it.
    static TextBoxManager* BoxOf(Transform* parent);

    // The layout, once for each box.
    void SetText(const Showing& showing);
    void LayOutText(std::string text, bool useAlienLanguage);
    Vector2 SizeForText(bool isThoughtBubble) const;  // pixels
    void PlaceText();
    void PlaceBeside(const Showing& showing, float templateX, float templateWidth);
    float ContinueTextWidth() const;
    float WidthForText() const;
    static float ScaleFactor();
    void FollowHero();
    bool IsLeftBehind();
    void UpdateForCameraPosition();
    void MakeWay();

    Routine HandleScaleUp(Vector2 previousSize);
    Routine HandleScaleDown();
    Routine RevealTextCharacters(std::string text);
    Routine ShowContinueTextCR();
    Routine TextBoxLifespanCR(float lifespan);

    Ref<Transform> m_parent;  // whom it was shown for
    std::string m_audioTag;
    float m_boxPadding = 0;
    Vector3 m_basePosition;
    Vector3 m_speakerPosition;  // of a hero, who may walk on
    bool m_wasSpeakerSeen = false;
    float m_opacity = 1;
    bool m_isRevealingText = false;
    bool m_isScalingUp = false;
    bool m_isScalingDown = false;
    bool m_skipTextReveal = false;
};
