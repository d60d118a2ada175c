#pragma once
#include "engine/Core.h"

class FinalIntroSequenceCard;
class Material;
class spkSprite;
class spkSpriteAnimator;
class spkTextMesh;

// The logos and the story with which the game begins.
class FinalIntroSequenceManager : public Component {
public:
    Ref<spkSpriteAnimator> PT1_Brindlecrest_Guy;
    Ref<spkSpriteAnimator> PT1_Brindlecrest_Logo;
    Ref<spkSpriteAnimator> PT2_Vesperon_Logo;
    Ref<spkSpriteAnimator> PT2_Operation_Logo;
    Ref<Material> FadeMaterial;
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
    static inline bool needSkip = false;

    void TriggerSequence();
    bool QuickStartAvailable() const;
};
