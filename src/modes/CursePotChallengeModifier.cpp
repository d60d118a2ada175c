#include "modes/CursePotChallengeModifier.h"

CLASS(CursePotChallengeModifier, ChallengeModifier, CursePot, RoughAreaPerCursePot);
