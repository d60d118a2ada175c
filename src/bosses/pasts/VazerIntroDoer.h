#pragma once
#include "bosses/common/SpecificIntroDoer.h"

// Vazer looks straight at those who fall into his room.
class VazerIntroDoer : public SpecificIntroDoer {
public:
    void PlayerWalkedIn(PlayerController* player, Animators& animators) override;
    void EndIntro() override;
};
