#include "modes/ExplodingEnemiesChallengeModifier.h"

CLASS(ExplodingEnemiesChallengeModifier, ChallengeModifier, explosion);
