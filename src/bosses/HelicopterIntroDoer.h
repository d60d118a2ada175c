/*
 * Declares the helicopter's intro hooks. OverrideExitBasePosition is not among them, so the base
 * class leaves the door cell unchanged.
 */
#pragma once
#include "bosses/SpecificIntroDoer.h"

class HelicopterIntroDoer : public SpecificIntroDoer {
public:
    void PlayerWalkedIn(PlayerController* player, Animators& animators) override;
    void StartIntro(Animators& animators) override;
    bool IsIntroFinished() override;
    std::optional<Vector2> OverrideOutroPosition() override;
    void WhenDestroyed() override;
};
