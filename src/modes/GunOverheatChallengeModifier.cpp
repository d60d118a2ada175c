#include "modes/GunOverheatChallengeModifier.h"

CLASS(GunOverheatChallengeModifier, ChallengeModifier, Goop, Radius);

void GunOverheatChallengeModifier::ForceGoop(PlayerController* player) { NotBuiltYet(); }
void GunOverheatChallengeModifier::CreateFireCircleForNet(Vector2 targetPos, float radius) { NotBuiltYet(); }
