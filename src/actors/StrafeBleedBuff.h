#pragma once
#include "actors/StickingBuff.h"

// Marks what a shot hits; the mark bursts when the player ceases to fire that gun, or after its time.
class StrafeBleedBuff : public StickingBuff {
public:
    bool PreventExplosion = false;
    Ref<GameObject> additionalVFX;  // below the first mark
    float CascadeTime = 3;

    void Initialize(AppliedEffectBase* source) override;
    void AddSelfToTarget(GameObject* target) override;
    void DoEffect();

    void EachFrame() override;

private:
    void ShowAdditionalVFX(GameObject* additional);
    void HurtTarget();

    bool m_initialized = false;  // the time runs
    float m_elapsed = 0;
};
