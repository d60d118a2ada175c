#include "modes/SkyRocketChallengeModifier.h"

CLASS(SkyRocketChallengeModifier, ChallengeModifier, Rocket, TimeBetweenRockets);

void SkyRocketChallengeModifier::FireRocketForNet(int flag) { NotBuiltYet(); }
