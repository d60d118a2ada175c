#pragma once
#include "modes/ChallengeModifier.h"

class ExplosionData;

class ExplodingEnemiesChallengeModifier : public ChallengeModifier {
public:
    Ref<ExplosionData> explosion;
};
