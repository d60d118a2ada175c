#pragma once
#include "core/OrvikBehaviour.h"

class Texture;
class spkSpriteAnimation;
class spkSpriteAnimationClip;

ENUM(CharacterSelectIdlePhaseVFXPhaseTrigger, NONE = 0, IN = 1, HOLD = 2, OUT = 3);

// One thing that a character does to pass the time.
struct CharacterSelectIdlePhase {
    using VFXPhaseTrigger = CharacterSelectIdlePhaseVFXPhaseTrigger;

    float holdMin = 4;
    float holdMax = 10;
    std::string inAnimation;
    std::string holdAnimation;
    float optionalHoldChance = 0.5f;
    std::string optionalHoldIdleAnimation;
    std::string outAnimation;
    VFXPhaseTrigger vfxTrigger = VFXPhaseTrigger::NONE;
    float vfxHoldPeriod = 1;
    Ref<spkSpriteAnimator> vfxSpriteAnimator;
    Ref<spkSpriteAnimator> endVFXSpriteAnimator;
};

// Moves a character who waits to be chosen: it stands there, and now and then does something.
class CharacterSelectIdleDoer : public OrvikBehaviour {
public:
    std::string coreIdleAnimation = "select_idle";
    std::string onSelectedAnimation;
    float idleMin = 4;
    float idleMax = 10;
    std::vector<CharacterSelectIdlePhase> phases;
    bool IsZodov = false;
    Ref<Texture> ZodovTex;
    std::vector<Ref<spkSpriteAnimation>> AnimationLibraries;  // he is somebody else every few seconds

    static inline bool HasSelected = false;  // on the screen where one chooses

    static void ShowZodovLook(spkBaseSprite* sprite, Texture* texture, const char* shaderName);

    void WhenEnabled() override;
    void EachFrame() override;
    void WhenDisabled() override;

private:
    Routine HandleCoreIdle();
    Routine HandlePhase(CharacterSelectIdlePhase phase);
    Routine Hold(CharacterSelectIdlePhase phase);
    // Nobody begins anything when the choice was made.
    void Play(const std::string& clip);
    spkSpriteAnimationClip* FindClip(const std::string& clip) const;

    void TriggerVFX(const CharacterSelectIdlePhase& phase);
    void TriggerEndVFX(const CharacterSelectIdlePhase& phase);
    void DeactivateVFX(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);

    int lastPhase = -1;
    float m_lastZodovSwitchTime = 0;
};
