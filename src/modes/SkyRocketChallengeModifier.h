/*
 * Sends rockets at players on a timer, with FireRocketForNet as the entry for those that the host
 * has launched.
 */
#pragma once
#include "modes/ChallengeModifier.h"

class SpeculativeRigidbody;

// Rockets come down on the players.
class SkyRocketChallengeModifier : public ChallengeModifier {
public:
    Ref<GameObject> Rocket;
    float TimeBetweenRockets = 3;

    void FireRocketForNet(int flag);

    bool BelongsToFight() const override { return true; }
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void FireRocket();
    void Launch(SpeculativeRigidbody* target);
    void Cleanup();

    float m_elapsedSinceRocket = 0;
    // Not lowered when a rocket is spent; just whether it is above 0 counts.
    int m_spawnedRockets = 0;
};
