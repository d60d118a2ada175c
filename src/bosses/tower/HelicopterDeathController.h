#pragma once
#include "core/OrvikBehaviour.h"
#include "view/ScreenShakeSettings.h"

// The helicopter goes down, and the pits of its room lead to the next floor.
class HelicopterDeathController : public OrvikBehaviour {
public:
    ScreenShakeSettings screenShake;  // during the big explosions
    Ref<GameObject> explosionVfx;
    float explosionMidDelay = 0.1f;
    int explosionCount = 35;
    Ref<GameObject> bigExplosionVfx;
    float bigExplosionMidDelay = 0.2f;
    int bigExplosionCount = 10;

    void WhenStarted() override;
    void WhenDestroyed() override;

    // From now on the floor's pits lead to the next one, also those who fly.
    static void LeadDownPits();

private:
    void OnBossDeath(Vector2 direction);
    Vector2 RandomExplosionPos() const;
    void LaunchDebris() const;
    void End();
    void LeadOn() const;

    // The routines are the game manager's. Each ends by itself when the helicopter is gone.
    static FreeRoutine HandleBossDeath(Ref<HelicopterDeathController> self);
    static FreeRoutine HandleLittleExplosionsCR(Ref<HelicopterDeathController> self);
    static FreeRoutine HandleBigExplosionsCR(Ref<HelicopterDeathController> self);
    static FreeRoutine SinkCR(Ref<HelicopterDeathController> self);
    static FreeRoutine HandleFlightPitfall();

    bool m_isDying = false;
    bool m_isDestroyed = false;
};
