#pragma once
#include "core/OrvikBehaviour.h"

class spkSpriteAnimationClip;

// When health has run out, when the death is complete, or on a frame of the death animation.
ENUM(OnDeathBehaviorDeathType, PreDeath = 0, Death = 1, DeathAnimTrigger = 2);

// Does something when its enemy dies.
class OnDeathBehavior : public OrvikBehaviour {
public:
    using DeathType = OnDeathBehaviorDeathType;

    DeathType deathType = DeathType::Death;
    float preDeathDelay = 0;  // seconds from the end of its health on
    std::string triggerName;  // of that frame

    void WhenStarted() override;

protected:
    // With the direction of the hit that killed it.
    virtual void OnTrigger(Vector2 dirVec) = 0;

private:
    void HandlePreDeath(Vector2 direction);
    void HandleDeath(Vector2 direction);
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    Routine TriggerLater();

    Vector2 m_deathDir;
};
