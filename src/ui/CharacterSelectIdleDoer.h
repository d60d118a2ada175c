/*
 * Holds the settings of a waiting character as plain data. The component has its core and selected
 * clips, a range of idle times and a list of phases. Each phase names its in, hold and out clips,
 * its own range of hold times, an optional other hold with a chance, and effects that are off by
 * default.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class Texture;
class spkSpriteAnimation;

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

// Moves a character who waits to be chosen.
class CharacterSelectIdleDoer : public OrvikBehaviour {
public:
    std::string coreIdleAnimation = "select_idle";
    std::string onSelectedAnimation;
    float idleMin = 4;
    float idleMax = 10;
    std::vector<CharacterSelectIdlePhase> phases;
    bool IsZodov = false;
    Ref<Texture> ZodovTex;
    std::vector<Ref<spkSpriteAnimation>> AnimationLibraries;
};
