#pragma once
#include "modes/ChallengeModifier.h"

class SkyRocketChallengeModifier : public ChallengeModifier {
public:
    Ref<GameObject> Rocket;
    float TimeBetweenRockets = 3;

    void FireRocketForNet(int flag);
};
