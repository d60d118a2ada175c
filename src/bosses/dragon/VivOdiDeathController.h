#pragma once
#include "bosses/dragon/VivOdiDeath.h"

// The dragon's heart bursts, and it cracks until there is only light.
class VivOdiDeathController : public VivOdiDeath {
public:
    Ref<GameObject> skullDebris;
    bool isRunDieAni = false;       // it dies
    bool haveCreateBridge = false;  // so do the bones

    // Once; by the other peer's word.
    void SyncCreateBridge();

    void WhenCreated() override;

protected:
    float KillCamTime() const override { return 6.25f; }
    void OnBossDeath(Vector2 direction) override;

private:
    static FreeRoutine OnDeathExplosionsCR(Ref<VivOdiDeathController> self);
    Routine LerpCrackEmission(float startVal, float targetVal, float duration);
    Routine LerpCrackColor(Color targetVal, float duration);
    void SpawnAllBones() const;
    void CompleteDeath();

    Ref<spkSpriteAnimator> m_deathDummy;
};
