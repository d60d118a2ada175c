#pragma once
#include "ai/BehaviorBase.h"

class BehaviorSpeculator;
class FleePlayerData;
class PlayerController;
class spkSpriteAnimator;

// A behaviour that moves the creature. Those that call this Update first, and return what it says unless that is
// Continue, run away from a player whom the creature fears.
class MovementBehaviorBase : public BehaviorBase {
public:
    static inline float FleePathInterval = 0.25f;

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    void OnActorPreDeath() override;
    // How far from its target the creature wants to be; negative when this behaviour doesn't mind.
    virtual float DesiredCombatDistance() const { return -1; }
    virtual bool AllowFearRunState() const { return false; }

protected:
    virtual void UpdateFearVFX();
    bool ShouldFleePlayer() const;
    // In co-op, the player whom it doesn't fight while it fights the other; else null.
    PlayerController* OtherPlayer() const;

    Ref<BehaviorSpeculator> m_behaviorSpeculator;
    Ref<spkSpriteAnimator> m_extantFearVFX;
    float m_fleeRepathTimer = 0;
    bool m_isFleeing = false;

private:
    void Flee(const FleePlayerData& fear);
};
