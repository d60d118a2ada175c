#pragma once
#include "bosses/last/LastBossDeath.h"
#include "view/ScreenShakeSettings.h"

class DerovodoDeathController;

// The last boss's first form dies: its robe burns, and hands drag the players down to what was under it. In the
// marksman's past it is fought as a pair, and the death of the last of them ends the run.
class DizeDeathController : public LastBossDeath {
public:
    Ref<GameObject> HellDragVFX;  // one for each player, with a HellDraggerArbitrary
    ScreenShakeSettings hellDragScreenShake;
    ScreenShakeSettings dualDizeShake1;  // until the big explosions
    ScreenShakeSettings dualDizeShake2;
    Ref<GameObject> explosionVfx;
    float explosionMidDelay = 0.1f;
    int explosionCount = 55;
    Ref<GameObject> bigExplosionVfx;
    float bigExplosionMidDelay = 0.2f;
    int bigExplosionCount = 15;

    bool IsDoubleFinalDeath = false;  // the other of the pair is dead

protected:
    void TakeOver() override;
    void OnBossDeath(Vector2 direction) override;
    OrvikBehaviour* NextForm() const override;
    Routine Transition() override;
    void LeadOn() override;

private:
    using Self = Ref<DizeDeathController>;

    bool IsLastOfPair() const;
    static FreeRoutine HandlePostDeathCR(Self self);
    static Routine FadeShadow(Self self);
    static FreeRoutine DragDown(Self self);
    static FreeRoutine HandleDoubleDizePostDeathCR(Self self);
    static FreeRoutine HandleDoubleDizeExtraExplosionsCR(Self self);

    Ref<DerovodoDeathController> m_derovodo;
};
