#include "modes/FlameTrapChallengeModifier.h"

CLASS(FlameTrapChallengeModifier, ChallengeModifier, FlameTrap, ChanceToTrap, TrapChanceDecrementPerFloor);

void FlameTrapChallengeModifier::CreateOneForNet(Vector2 targetPos, const std::string& roomNetID) { NotBuiltYet(); }
