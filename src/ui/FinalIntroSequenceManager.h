#pragma once
#include "engine/Core.h"

class FinalIntroSequenceCard;
class Material;
class spkSprite;
class spkSpriteAnimator;
class spkTextMesh;

// The logos and the story with which the game begins. Who has played before may begin a run from here at once.
class FinalIntroSequenceManager : public Component {
public:
    Ref<spkSpriteAnimator> PT1_Brindlecrest_Guy;
    Ref<spkSpriteAnimator> PT1_Brindlecrest_Logo;
    Ref<spkSpriteAnimator> PT2_Vesperon_Logo;
    Ref<spkSpriteAnimator> PT2_Operation_Logo;
    Ref<Material> FadeMaterial;  // covers the screen as far as the alpha of its colour says
    Ref<GameObject> QuickStartObject;
    Ref<spkTextMesh> QuickStartKeyboard;
    Ref<spkSprite> QuickStartController;
    Ref<spkTextMesh> IntroTextMesh;
    std::vector<Ref<FinalIntroSequenceCard>> IntroCards;
    float FirstTextFadeInTime = 3;
    float FirstTextHoldTime = 7;
    float LastTextHoldTime = 7;
    float LastTextFadeOutTime = 3;
    float LastTextSecondStringTriggerTime = 5;

    bool IsDoingIntro = false;
    static inline bool needSkip = false;  // the story; for as long as the program runs

    void TriggerSequence();
    void SetSkipCycle() { m_skipCycle = true; }
    bool QuickStartAvailable() const;
    // Whether the player has seen it, or skipped it, on this computer.
    bool KnowsStory() const;

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenDisabled() override;

private:
    Routine Prepare();
    Routine CoreSequence();
    // One line says that anything that is pressed does this.
    static void OfferSkip(const std::function<void()>& skip);
    Routine OfferStorySkip();

    // --- The story. The captions fade in and out by themselves ---

    Routine LegendCore();
    Routine ShowFirstCaption();
    Routine ShowCards();
    Routine GoToCard(FinalIntroSequenceCard* card, Ref<FinalIntroSequenceCard> previous);
    Routine ShowLastCaptions();
    Routine HandFrameToTitle();
    Routine EndStory();
    void LayOutCards();
    void MoveCamera(const FinalIntroSequenceCard* card, float cardTime) const;
    Routine ContinueMovingPreviousCard(Ref<FinalIntroSequenceCard> previousCard);
    Routine LegendSkippableWait(float dura);
    void UpdateSkipLegend();  // only the skip window does

    void UpdateText(float cardElapsed, const FinalIntroSequenceCard* card);
    void SetIntroString(bool fadePrevious, bool resetToCenter, std::vector<std::string> keys, float customDura = -1);
    Routine SetIntroStringCR(bool fadePrevious, bool resetToCenter, float customDura, std::vector<std::string> keys);
    void TakeCaptionTimes(const FinalIntroSequenceCard* card);
    void HandleOffsetUpdate();
    // --- Logos; a skip ends each of them ---

    Routine SkippableWait(float duration);
    Routine FadeToBlack(float duration, bool startAtCurrent, bool force);
    Routine HandleBrindlecrestLogo();
    Routine HandleVesperonLogo();
    Routine HandleOperationLogo();
    Routine PlayLogo(Ref<spkSpriteAnimator> logo);
    std::array<spkSpriteAnimator*, 4> Logos() const;

    // --- Input, and the quick start ---

    Routine HandleBackgroundSkipChecks();
    void ShowButtonHint() const;
    void ShowQuickStartText() const;
    Routine MoveQuickStart(float height, float duration);
    Routine DoQuickStart();
    Routine BeginRun();

    bool m_inFoyer = false;
    bool m_isDoingQuickStart = false;
    bool m_skipCycle = false;
    bool m_skipLegend = false;
    float customTextFadeInTime = -1, customTextFadeOutTime = -1;  // of the next caption, when they are above 0
    std::string m_cachedLastFirstString;
    std::vector<std::string> m_lastAssignedStrings;
    int m_lastCaption = 0;
    bool m_hasCaption = false;                    // something can be read
    Vector3 m_currentIntroTextMeshLocalPosition;  // relative to the camera
};
