/*
 * Plays out the end of the tank as one routine. BeginDeath first switches the small turrets off;
 * the routine then waits for the bursts, sounds the last blast, throws the debris and hands over
 * to EndBoss with a callback that destroys the tank. The debris has to come before that, because
 * its pieces are placed by the tank's hitbox.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/BurstingDeath.h"
#include "bosses/tank/VareDezudadMiniTurretController.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/debris/DebrisObject.h"
#include "world/debris/ExplosionDebrisLauncher.h"

// The tank bursts, first here and there, then everywhere, and flies apart.
class VareDezudadDeathController : public BurstingDeath {
public:
    std::vector<Ref<GameObject>> debrisObjects;
    int debrisCount = 10;
    int debrisMinForce = 5;
    int debrisMaxForce = 5;
    int debrisUpForce = 8;
    float debrisAngleVariance = 15;
    Ref<ExplosionDebrisLauncher> debrisLauncher;

    void WhenStarted() override {
        constexpr float kKillCamTime = 4.5f;
        BurstingDeath::WhenStarted();
        healthHaver()->OverrideKillCamTime = kKillCamTime;
    }

private:
    void BeginDeath() override {
        for (auto* turret : gameObject()->GetComponentsInChildren<VareDezudadMiniTurretController>())
            turret->SetEnabled(false);
        StartRoutine(OnDeathExplosionsCR());
    }

    Routine OnDeathExplosionsCR() {
        co_await Burst(this, 3, 1.5f);
        SoundLastBlast(*this);
        for (int i = 0; i < debrisCount; ++i) ThrowDebris();
        if (debrisLauncher) debrisLauncher->Launch();
        // The callback holds its own reference to the object instead of this controller, and
        // checks it, since the tank may be gone by the time it is called.
        EndBoss(*healthHaver(), [tank = Ref(gameObject())] {
            if (tank) tank->Destroy();
        });
    }

    void ThrowDebris() const {
        const PixelCollider* body = specRigidbody()->HitboxPixelCollider();
        const Vector2 place = OrvikUtility::RandomVector2(body->UnitBottomLeft(), body->UnitTopRight(), {1, 1});
        DebrisObject* piece = BreakOffBoss(*this, debrisObjects, place);
        // No piece came of it, so this throw is left out and the loop goes on with the next.
        if (!piece) return;
        piece->GravityOverride = 20;
        piece->angularVelocity = 0;
        piece->angularVelocityVariance = 10;
        // Pieces fly outwards from the middle of the body. One that breaks off straight to the
        // right has a bearing of 0 and, with a variance of 15, leaves between -15 and 15 degrees.
        const float angle =
            ToAngle(place - body->UnitCenter()) + Random::Range(-debrisAngleVariance, debrisAngleVariance);
        const auto force = static_cast<float>(Random::Range(debrisMinForce, debrisMaxForce));
        // The force acts along the ground in the direction of the angle, while debrisUpForce is
        // the separate upward part.
        piece->Trigger(ToVector3ZUp(OrvikMathCollege::DegreesToVector(angle, force), static_cast<float>(debrisUpForce)),
                       1);
    }
};
CLASS(VareDezudadDeathController, BurstingDeath, debrisObjects, debrisCount, debrisMinForce, debrisMaxForce,
      debrisUpForce, debrisAngleVariance, debrisLauncher);
