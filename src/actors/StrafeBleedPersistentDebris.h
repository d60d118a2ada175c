#pragma once
#include "core/OrvikBehaviour.h"

class ExplosionData;
class GunTrigger;
class StrafeBleedBuff;

// The same mark on a wall that the shot hit instead.
class StrafeBleedPersistentDebris : public OrvikBehaviour {
public:
    Ref<ExplosionData> explosionData;
    float CascadeTime = 3;

    void InitializeSelf(StrafeBleedBuff* source);
    void DoEffect();

    void EachFrame() override;
    void WhenDestroyed() override;

private:
    bool m_initialized = false;  // the time runs
    float m_elapsed = 0;
    Ref<GunTrigger> m_trigger;
};
