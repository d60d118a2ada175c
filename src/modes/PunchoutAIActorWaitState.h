#pragma once
#include "modes/PunchoutGameActorState.h"

// Taunts while the other player steps into the ring.
class PunchoutAIActorWaitState : public PunchoutGameActorState {
public:
    std::string AnimName() const override { return "rat_taunt"; }
    float PunishTime() const override { return 1; }
    void Stop() override;
};
