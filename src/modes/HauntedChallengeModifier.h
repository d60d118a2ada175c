/*
 * Declares a challenge that hears of killing hits through its players' events and spawns ghosts,
 * with a separate entry point for requests that come over the net.
 */
#pragma once
#include "modes/ChallengeModifier.h"

class AIActor;
class HealthHaver;

// Ghosts rise from killed enemies.
class HauntedChallengeModifier : public ChallengeModifier {
public:
    std::string GhostGuid;
    // Rolled once for each killing hit; an enemy's own GhostChance can only lower the result.
    float Chance = 0.5f;
    std::string GhostOverrideSpawnAnimation;  // may be empty

    void CreateGhostForNet(Vector2 targetPos, const std::string& roomNetID);

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void HandleDamage(float damage, bool fatal, HealthHaver* target);
    bool Haunts(const AIActor& enemy) const;
    void Rise(Vector2 place, RoomHandler* room) const;
};
