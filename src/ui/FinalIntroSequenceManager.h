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

    void WhenCreated() override;
    void WhenStarted() override;

private:
    Routine Prepare();
    Routine CoreSequence();
    Routine LegendCore();  // the story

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
    Routine ContinueRun(Ref<class MidGameSaveData> save);
    Routine BeginRun();

    bool m_inFoyer = false;
    bool m_isDoingQuickStart = false;
    bool m_skipCycle = false;
};
