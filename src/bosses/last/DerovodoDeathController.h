#pragma once
#include "bosses/last/LastBossDeath.h"

class VadedurodoDeathController;

// The last boss's second form dies in explosions; the players fall through the white into the night, under a shower of
// shell casings, of which the third one is made.
class DerovodoDeathController : public LastBossDeath {
public:
    std::vector<Ref<GameObject>> explosionVfx;
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;
    Ref<GameObject> shellCasing;

protected:
    void TakeOver() override;
    void OnBossDeath(Vector2 direction) override;
    OrvikBehaviour* NextForm() const override;
    Routine Transition() override;

private:
    using Self = Ref<DerovodoDeathController>;

    static FreeRoutine OnDeathExplosionsCR(Self self);
    static FreeRoutine OnDeathCR(Self self);
    static Routine WaitWhileAnybodyFalls();
    static bool IsAnyPlayerFalling();
    void SpawnShellCasingAtPosition(Vector3 position) const;

    Ref<VadedurodoDeathController> m_vadedurodo;
};
