/*
 * Declares an intro doer that overrides two hooks of its base and adds no state.
 */
#pragma once
#include "bosses/SpecificIntroDoer.h"

class VazerIntroDoer : public SpecificIntroDoer {
public:
    void PlayerWalkedIn(PlayerController* player, Animators& animators) override;
    void EndIntro() override;
};
