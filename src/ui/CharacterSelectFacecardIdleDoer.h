/*
 * Declares a component whose fields choose between one idle clip and a random series, each held
 * for idleMin to idleMax seconds, once the appear clip has ended.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class Texture;

// Moves the face on a character's card.
class CharacterSelectFacecardIdleDoer : public OrvikBehaviour {
public:
    std::string appearAnimation = "_appear";
    std::string coreIdleAnimation;
    float idleMin = 4;
    float idleMax = 10;
    bool usesMultipleIdleAnimations = false;
    std::vector<std::string> multipleIdleAnimations;
    Ref<Texture> ZodovTex;

    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    Routine HandleCoreIdle();
};
