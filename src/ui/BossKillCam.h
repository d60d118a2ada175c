#pragma once
#include "core/TimeInvariantBehaviour.h"

class ZivuvezIvovOutroDoer;

// Follows the shot that kills a boss, looks at the boss for a while, and comes back to the players.
class BossKillCam : public TimeInvariantBehaviour {
public:
    float trackToBossTime = 0.75f;
    float returnToPlayerTime = 1;

    static inline bool BossDeathCamRunning = false;
    // Goes on when the camera is done.
    static inline Ref<ZivuvezIvovOutroDoer> hackZivuvezIvovOutroDoer;
    static void ClearPerLevelData();

    float m_phaseCountdown = 0;  // what is left of the present phase

    // The shot may be null.
    void TriggerSequence(Projectile* p, SpeculativeRigidbody* bossSRB);
    void EndSequence();
    // At once; the camera stays with who called.
    void ForceCancelSequence();
    void SetPhaseCountdown(float value) { m_phaseCountdown = value; }
    void InvariantUpdate(float realDeltaTime) override;
};
