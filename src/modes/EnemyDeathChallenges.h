#pragma once

class AIActor;
class HealthHaver;

namespace EnemyDeathChallenges {
// The enemy whose death has consequences; null for bosses, harmless ones and those that only die to come back.
AIActor* FindKilled(bool fatal, HealthHaver* target);
}  // namespace EnemyDeathChallenges
