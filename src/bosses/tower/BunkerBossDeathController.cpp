/*
 * Plays the death of a boss that leaves a ruin behind: explosions, flying debris, and a sinking
 * animation with dust and shaking. OnBossDeath starts the three as separate routines that share
 * nothing but the bunker and don't wait for one another. Only the animation routine ends the
 * fight: when its dust time is over it puts the bunker back in place, shows the flag and calls
 * EndBoss, whose callback makes the ruin. Each routine must check its reference to the bunker
 * again after every wait.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/Remains.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/debris/DebrisObject.h"

// A bunker isn't blown away: it sinks into itself, shows a flag, and stays as an obstacle.
class BunkerBossDeathController : public OrvikBehaviour {
public:
    std::vector<Ref<GameObject>> explosionVfx;
    // By default 10 blasts, 0.3 seconds apart, fill 3 seconds.
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;
    std::vector<Ref<GameObject>> debrisObjects;
    float debrisMidDelay = 0;
    int debrisCount = 0;
    int debrisMinForce = 5;
    int debrisMaxForce = 5;
    float debrisAngleVariance = 15;
    std::string deathAnimation;
    float deathAnimationDelay = 0;
    std::vector<Ref<GameObject>> dustVfx;
    float dustTime = 1;
    // At 0 or less no dust rises; shakeMidDelay works the same way for the shaking.
    float dustMidDelay = 0.05f;
    Vector2 dustOffset;  // from the lower left corner
    Vector2 dustDimensions;
    float shakeMidDelay = 0.1f;
    std::string flagAnimation;

    void WhenStarted() override {
        // The death is ended here by EndBoss instead, once the animation routine is through.
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&BunkerBossDeathController::OnBossDeath>(this);
    }

private:
    void OnBossDeath(Vector2) {
        GameManager* game = GameManager::Instance();
        game->StartRoutine(OnDeathExplosionsCR(this));
        game->StartRoutine(OnDeathDebrisCR(this));
        game->StartRoutine(OnDeathAnimationCR(this));
    }

    // The routines are the game manager's, and end by themselves should the bunker go before.

    static FreeRoutine OnDeathExplosionsCR(Ref<BunkerBossDeathController> self) {
        constexpr Vector2 kPadding(1, 1.5f);
        // Measured once, before the first wait, so the blasts keep to the same area while the
        // bunker shakes.
        const Vector2 min = self->specRigidbody()->UnitBottomLeft(), max = self->specRigidbody()->UnitTopRight();
        for (int i = 0; self && i < self->explosionCount && !self->explosionVfx.empty(); ++i) {
            // The last argument is what remains of the series: by default 0.3 * 10 = 3 seconds for
            // the first blast, and 0.3 for the last.
            ExplodeOnBoss(*self, OrvikUtility::RandomElement(self->explosionVfx),
                          OrvikUtility::RandomVector2(min, max, kPadding),
                          self->explosionMidDelay * static_cast<float>(self->explosionCount - i));
            co_await Seconds(self->explosionMidDelay);
        }
        // Also reached when the loop did nothing, for want of effects or with a count of 0.
        if (self) SoundLastBlast(*self);
    }

    static FreeRoutine OnDeathDebrisCR(Ref<BunkerBossDeathController> self) {
        constexpr Vector2 kAlongEdge(-1.5f, -1.5f);
        const SpeculativeRigidbody* body = self->specRigidbody();
        const Vector2 min = body->UnitBottomLeft(), center = body->UnitCenter(), max = body->UnitTopRight();
        for (int i = 0; self && i < self->debrisCount; ++i) {
            self->ThrowDebris(OrvikUtility::RandomVector2(min, max, kAlongEdge), center);
            co_await Seconds(self->debrisMidDelay);
        }
    }

    // Up into the air, or down along the floor.
    void ThrowDebris(Vector2 place, Vector2 center) const {
        DebrisObject* piece = BreakOffBoss(*this, debrisObjects, place);
        if (!piece) return;
        piece->angularVelocity = OrvikUtility::RandomBool() ? 125 : -125;
        piece->angularVelocityVariance = 60;
        // Away from the center, give or take debrisAngleVariance: a piece right of the center, at
        // 0 degrees, leaves between -15 and 15 by default.
        const float angle = ToAngle(place - center) + Random::Range(-debrisAngleVariance, debrisAngleVariance);
        const Vector2 push =
            OrvikMathCollege::DegreesToVector(angle, static_cast<float>(Random::Range(debrisMinForce, debrisMaxForce)));
        // The upward part of the push becomes height, the downward part stays on the floor. With a
        // force of 5, straight up gives (0, 0, 5) and straight down gives (0, -5, 0).
        piece->Trigger({push.x, std::min(push.y, 0.0f), std::max(push.y, 0.0f)}, 1);
    }

    static FreeRoutine OnDeathAnimationCR(Ref<BunkerBossDeathController> self) {
        co_await Seconds(self->deathAnimationDelay);
        if (!self) co_return;
        self->aiAnimator()->PlayUntilFinished(self->deathAnimation);
        const Vector2 dustCorner = self->specRigidbody()->UnitBottomLeft() + self->dustOffset;
        // Both timers start at 0, so the first cloud and the first shift come at once, before any
        // frame has passed.
        float dustTimer = 0, shakeTimer = 0, step = PhysicsEngine::PixelToUnit(1);
        for (float timer = self->dustTime; timer > 0; timer -= OrvikTime::DeltaTime()) {
            // Makes up for long frames: with 0.05 between clouds and 0.05 on the timer, a frame of
            // 0.12 leaves -0.07, and two clouds bring it back to 0.03. The test of dustMidDelay
            // keeps a delay of 0 from looping forever.
            for (; dustTimer <= 0 && self->dustMidDelay > 0; dustTimer += self->dustMidDelay)
                self->RaiseDust(OrvikUtility::RandomVector2(dustCorner, dustCorner + self->dustDimensions));
            for (; shakeTimer <= 0 && self->shakeMidDelay > 0; shakeTimer += self->shakeMidDelay)
                self->Shift(std::exchange(step, -step));
            co_await NextFrame();
            if (!self) co_return;
            dustTimer -= OrvikTime::DeltaTime();
            shakeTimer -= OrvikTime::DeltaTime();
        }
        // A negative step means the last shift went right, and this same step undoes it. After an
        // even number of shifts the step is positive and nothing is owed.
        if (step < 0) self->Shift(step);  // back to where it was
        self->aiAnimator()->SetBaseAnim("ruin");
        self->aiAnimator()->PlayUntilFinished(self->flagAnimation);
        // Both flags must be set before EndBoss ends the fight.
        self->aiActor()->StealthDeath = true;
        self->healthHaver()->persistsOnDeath = true;
        // The callback holds a reference of its own and tests it, as the bunker may be gone by the
        // time it is called.
        EndBoss(*self->healthHaver(), [self] {
            if (self) self->BecomeRuin();
        });
    }

    void RaiseDust(Vector2 place) const {
        constexpr float kHeight = 0.1f;
        if (!dustVfx.empty()) ShowOnBoss(*this, OrvikUtility::RandomElement(dustVfx), place, kHeight);
    }

    void Shift(float way) {
        transform()->SetPosition(transform()->Position() + Vector3(way, 0, 0));
        // The body has to follow, since the transform was moved directly and not through physics.
        specRigidbody()->Reinitialize();
    }

    // Needs at least two pixel colliders: the second is removed, and the first stays as the
    // obstacle.
    void BecomeRuin() {
        constexpr int kSunk = 22;  // pixels
        aiActor()->RemoveAllEffects(true);
        aiActor()->DeregisterOverrideColor("BossTemper");
        SpeculativeRigidbody* body = specRigidbody();
        body->PixelColliders.erase(body->PixelColliders.begin() + 1);
        // Lowers the obstacle by as much as the bunker has sunk; the body is regenerated only
        // after both changes to its colliders.
        body->PixelColliders[0]->ManualHeight -= kSunk;
        body->ForceRegenerate();
        BecomeRemains(*this);
    }
};
CLASS(BunkerBossDeathController, OrvikBehaviour, explosionVfx, explosionMidDelay, explosionCount, debrisObjects,
      debrisMidDelay, debrisCount, debrisMinForce, debrisMaxForce, debrisAngleVariance, deathAnimation,
      deathAnimationDelay, dustVfx, dustTime, dustMidDelay, dustOffset, dustDimensions, shakeMidDelay, flagAnimation);
