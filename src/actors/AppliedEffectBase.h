#pragma once
#include "engine/Core.h"

// A component that a projectile carries for those it hits: each of them gets one like it, which then works by itself.
class AppliedEffectBase : public Component {
public:
    // Takes over the settings of one on a projectile.
    virtual void Initialize(AppliedEffectBase* source) = 0;
    virtual void AddSelfToTarget(GameObject* target) = 0;

protected:
    // Shows an effect where the target is, in its depth. Null without one.
    GameObject* SpawnVFXOnTarget(GameObject* vfx) const;
};
