#pragma once
#include "modes/PunchoutGameActorState.h"

// Knocked out. With two players it's the other one's turn after a while, else the match is lost.
class PunchoutPlayerControllerDeathState : public PunchoutGameActorState {
public:
    using PunchoutGameActorState::PunchoutGameActorState;

    void Start() override;
    void Update() override;
    void Stop() override;
    bool CanBeHit(bool isLeft) override { return false; }

private:
    void End();

    float m_timer = 0;
    bool m_hasEnded = false;
};
