#pragma once
#include "modes/PunchoutGameActorState.h"

// The boxer changes: the beaten one lies for a moment, then the next stands there behind his guard.
class PunchoutPlayerControllerFakeDeathState : public PunchoutGameActorState {
public:
    void Start() override;
    void Update() override;
    void Stop() override;
    bool CanBeHit(bool isLeft) override { return false; }

private:
    float m_timer = 0;
};
