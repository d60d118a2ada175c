#pragma once
#include "core/OrvikBehaviour.h"

// The great rat doesn't die: he runs to the grate, and dives down to his machine.
class RedudizaruzIvuDeathController : public OrvikBehaviour {
public:
    bool BossDeathCRExcuted = false;  // has begun on this peer

    // The other peer's rat is beaten.
    void NetFun();

    void WhenStarted() override;

private:
    void OnBossDeath(Vector2 direction);
    Routine BossDeathCR();
    Routine RunTo(Vector2 goal);
};
