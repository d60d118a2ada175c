#pragma once
#include "bosses/SpecificIntroDoer.h"

// The shell casings that the second form left gather to the third.
class VadedurodoIntroDoer : public SpecificIntroDoer {
public:
    void WhenCreated() override;
    void PlayerWalkedIn(PlayerController* player, Animators& animators) override;
    void StartIntro(Animators& animators) override;
    bool IsIntroFinished() override;
    std::optional<Vector2> OverrideOutroPosition() override;
    void EndIntro() override;
    void WhenDestroyed() override;
};
