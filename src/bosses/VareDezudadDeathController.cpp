/*
 * Stages the tank's death from the last blow to the end of the fight. WhenStarted hooks
 * OnBossDeath to the health, which stops the tank and its turrets and starts a routine. That
 * routine awaits a round of small explosions, then one of big ones, throws the debris and calls
 * EndBoss, which gets the callback that destroys the tank.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/BossEnd.h"
#include "bosses/BossExplosions.h"
#include "bosses/VareDezudadMiniTurretController.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/DebrisObject.h"
#include "world/ExplosionDebrisLauncher.h"

// The tank bursts, first here and there, then everywhere, and flies apart.
class VareDezudadDeathController : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> explosionVfx;
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;
    std::vector<Ref<GameObject>> bigExplosionVfx;
    float bigExplosionMidDelay = 0.3f;
    int bigExplosionCount = 10;
    std::vector<Ref<GameObject>> debrisObjects;
    int debrisCount = 10;
    // Both bound the push along the ground, drawn anew for each piece; debrisUpForce is the fixed
    // push upward.
    int debrisMinForce = 5;
    int debrisMaxForce = 5;
    int debrisUpForce = 8;
    float debrisAngleVariance = 15;
    Ref<ExplosionDebrisLauncher> debrisLauncher;

    void WhenStarted() override {
        constexpr float kKillCamTime = 4.5f;
        // The death is handled here, so the tank has to last until the routine has reached
        // EndBoss.
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&VareDezudadDeathController::OnBossDeath>(this);
        healthHaver()->OverrideKillCamTime = kKillCamTime;
    }

private:
    void OnBossDeath(Vector2) {
        behaviorSpeculator()->SetEnabled(false);
        // With its behaviours off, nothing would set a new velocity, so a zero one is forced on
        // the tank.
        aiActor()->BehaviorOverridesVelocity = true;
        aiActor()->BehaviorVelocity = {};
        // The turrets are components of their own on child objects, so they have to be switched
        // off one by one.
        for (auto* turret : gameObject()->GetComponentsInChildren<VareDezudadMiniTurretController>())
            turret->SetEnabled(false);
        StartRoutine(OnDeathExplosionsCR());
    }

    Routine OnDeathExplosionsCR() {
        // With the defaults, ten explosions have nine pauses of 0.3 s between them, about 2.7 s a
        // round and 5.4 s for both.
        co_await Explode(explosionVfx, explosionCount, explosionMidDelay, 0.5f);
        co_await Explode(bigExplosionVfx, bigExplosionCount, bigExplosionMidDelay, 1);
        for (int i = 0; i < debrisCount; ++i) ThrowDebris();
        if (debrisLauncher) debrisLauncher->Launch();
        // The callback holds a reference to the object instead of this controller, and checks it
        // because the tank may be gone by then.
        EndBoss(*healthHaver(), [tank = Ref(gameObject())] {
            if (tank) tank->Destroy();
        });
    }

    Vector2 PointOnBody(float padding) const {
        const PixelCollider* body = specRigidbody()->HitboxPixelCollider();
        return OrvikUtility::RandomVector2(body->UnitBottomLeft(), body->UnitTopRight(), {padding, padding});
    }

    // The list is taken by value, so the routine keeps its own copy across the pauses. With an
    // empty list the pauses still pass, but nothing bursts.
    Routine Explode(std::vector<Ref<GameObject>> effects, int count, float pause, float padding) {
        for (int i = 0; i < count; ++i) {
            if (i > 0) co_await Seconds(pause);
            if (!effects.empty())
                ExplodeOnBoss(*this, OrvikUtility::RandomElement(effects), PointOnBody(padding),
                              Random::Range(3.0f, 4.5f));
        }
    }

    void ThrowDebris() const {
        const Vector2 place = PointOnBody(1);
        DebrisObject* piece = BreakOffBoss(*this, debrisObjects, place);
        if (!piece) return;
        piece->GravityOverride = 20;
        piece->angularVelocity = 0;
        piece->angularVelocityVariance = 10;
        // Pieces fly away from the middle of the hit box: one that starts straight to the right
        // has angle 0 and leaves between -15 and 15 degrees.
        const float angle = ToAngle(place - specRigidbody()->HitboxPixelCollider()->UnitCenter()) +
                            Random::Range(-debrisAngleVariance, debrisAngleVariance);
        const auto force = static_cast<float>(Random::Range(debrisMinForce, debrisMaxForce));
        // At angle 0 with a force of 5 and the default upward push, the vector is (5, 0, 8).
        piece->Trigger(ToVector3ZUp(OrvikMathCollege::DegreesToVector(angle, force), static_cast<float>(debrisUpForce)),
                       1);
    }
};
CLASS(VareDezudadDeathController, OrvikBehaviour, explosionVfx, explosionMidDelay, explosionCount, bigExplosionVfx,
      bigExplosionMidDelay, bigExplosionCount, debrisObjects, debrisCount, debrisMinForce, debrisMaxForce,
      debrisUpForce, debrisAngleVariance, debrisLauncher);
