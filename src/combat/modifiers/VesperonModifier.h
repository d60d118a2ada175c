#pragma once
#include "core/OrvikBehaviour.h"

struct VesperonTier {
    std::vector<std::string> tierGuids;  // of enemies
};

// Turns enemies into lesser ones, now and then.
class VesperonModifier : public OrvikBehaviour {
public:
    float chanceToDevolve = 0.1f;
    std::vector<VesperonTier> VesperonHierarchy;  // the weakest first
    std::vector<std::string> EnemyGuidsToIgnore;

    void WhenStarted() override;

private:
    void HandleHitEnemy(Projectile* sourceProjectile, SpeculativeRigidbody* enemyRigidbody, bool killingBlow);
    // The one below the enemy's; null when there is none.
    const VesperonTier* LesserTier(const std::string& enemyGuid) const;
};
