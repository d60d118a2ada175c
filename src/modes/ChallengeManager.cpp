#include "modes/ChallengeManager.h"

CLASS(ChallengeManager, OrvikBehaviour);
