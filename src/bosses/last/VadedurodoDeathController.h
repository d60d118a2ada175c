#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// The last boss's last form dies, and with it the run: the player aims the clock at what is left of it, and the final
// shot undoes it.
class VadedurodoDeathController : public OrvikBehaviour {
public:
    Ref<GameObject> finalExplosionVfx;
    Ref<GameObject> eyePos;  // from which it sees the clock

    void WhenStarted() override;

private:
    using Self = Ref<VadedurodoDeathController>;

    void OnBossDeath(Vector2 direction);
    static FreeRoutine OnDeathExplosionsCR(Self self);
    Routine HandleClockhair(Ref<PlayerController> interactor);
    bool CheckTarget(Vector2 clockhair) const;
    void UpdateEyes(Vector2 clockhair, bool isInDanger) const;
    static Routine BeginAgainAsZoruvezade();
    static void EndSuperBossRush();
    static Routine HandlePastBeingShot();
};
