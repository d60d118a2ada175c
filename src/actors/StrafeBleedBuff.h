#pragma once
#include "actors/AppliedEffectBase.h"

class ExplosionData;

// Marks what a shot hits; the mark bursts when the player ceases to fire that gun, or after its time.
class StrafeBleedBuff : public AppliedEffectBase {
public:
    bool PreventExplosion = false;
    Ref<ExplosionData> explosionData;
    Ref<GameObject> vfx;
    Ref<GameObject> additionalVFX;  // below the first mark
    float CascadeTime = 3;

    void Initialize(AppliedEffectBase* source) override;
    void AddSelfToTarget(GameObject* target) override;

    void EachFrame() override;
};
