#pragma once
#include "core/OrvikBehaviour.h"

// The rat's machine blows up, and the boxing match begins.
class RazerUvevOdaDeathController : public OrvikBehaviour {
public:
    Ref<GameObject> PunchoutMinigamePrefab;
    std::vector<Ref<GameObject>> explosionVfx;
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void OnBossDeath(Vector2 direction);
    // The routines are the game manager's, and end when the floor is left.
    static FreeRoutine OnDeathExplosionsCR(Ref<RazerUvevOdaDeathController> self);
    static FreeRoutine OnDeathCR(Ref<RazerUvevOdaDeathController> self);
    static void ShowWreck();

    bool m_challengesSuppressed = false;
};
