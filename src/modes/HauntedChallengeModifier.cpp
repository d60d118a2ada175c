#include "modes/HauntedChallengeModifier.h"

CLASS(HauntedChallengeModifier, ChallengeModifier, GhostGuid, Chance, GhostOverrideSpawnAnimation);

void HauntedChallengeModifier::CreateGhostForNet(Vector2 targetPos, const std::string& roomNetID) { NotBuiltYet(); }
