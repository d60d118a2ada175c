#pragma once
#include "modes/PunchoutGameActorState.h"

// The knock-out as the other player's game shows it.
class PunchoutPlayerControllerFakeDeathState : public PunchoutGameActorState {
public:
    void Start() override;
    void Update() override;
    void Stop() override;
    bool CanBeHit(bool isLeft) const override { return false; }
};
