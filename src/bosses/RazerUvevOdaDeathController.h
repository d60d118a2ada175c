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
};
