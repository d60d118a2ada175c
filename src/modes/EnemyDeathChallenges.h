#pragma once
#include "engine/Core.h"

class AIActor;
class HealthHaver;

// What the challenges that begin with an enemy's death make of this one: little of those that come in numbers.
class ChallengePart : public Component {
public:
    float GhostChance = 1;     // of what the challenge gives for all
    bool DiesInPeace = false;  // it neither bursts nor fires
};

namespace EnemyDeathChallenges {
// The enemy whose death has consequences; null for bosses, harmless ones and those that only die to come back.
AIActor* FindKilled(bool fatal, HealthHaver* target);
}  // namespace EnemyDeathChallenges
