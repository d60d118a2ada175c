#pragma once
#include "modes/PunchoutGameActor.h"

// The rat in the ring.
class PunchoutAIActor : public PunchoutGameActor {
public:
    bool IsDead() const override;
    void ManualUpdate() override;
    void Hit(bool isLeft, float damage, int starsUsed = 0, bool skipProcessing = false) override;
    void DoFadeOut();  // ends the match with a bomb
};
