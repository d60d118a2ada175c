#pragma once
#include "modes/ChallengeModifier.h"

// Ghosts rise from killed enemies.
class HauntedChallengeModifier : public ChallengeModifier {
public:
    std::string GhostGuid;
    float Chance = 0.5f;
    std::string GhostOverrideSpawnAnimation;  // may be empty

    void CreateGhostForNet(Vector2 targetPos, const std::string& roomNetID);
};
