#include "modes/ChallengeManager.h"

CLASS(ChallengeManager, OrvikBehaviour);
ChallengeModeType ChallengeManager::ChallengeModeType() { return NotBuiltYet(); }
void ChallengeManager::SetChallengeModeType(::ChallengeModeType value) { NotBuiltYet(); }
