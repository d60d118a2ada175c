#pragma once
#include "core/OrvikBehaviour.h"

// When health has run out, when the death is complete, or on a frame of the death animation.
ENUM(OnDeathBehaviorDeathType, PreDeath = 0, Death = 1, DeathAnimTrigger = 2);

// Does something when its enemy dies.
class OnDeathBehavior : public OrvikBehaviour {
public:
    using DeathType = OnDeathBehaviorDeathType;

    DeathType deathType = DeathType::Death;
    float preDeathDelay = 0;
    std::string triggerName;  // of that frame

    void WhenStarted() override;
    void WhenDestroyed() override;

protected:
    virtual void OnTrigger(Vector2 dirVec) = 0;
};
