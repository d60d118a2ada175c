/*
 * Three attacks for one boss: a sweep of shots along an ellipse, five lines of lightning, and a
 * shot that is either real and reflectable or a spinning ring of decoys. Each attack is a Top
 * routine that fires and then waits in ticks, sixty to the second, while bullets with a Top of
 * their own steer themselves once fired. The attacks share no state, but the reflectable one
 * remembers its last choice from one run to the next.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/BulletLite.h"
#include "bulletscript/LightningBullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "physics/SpeculativeRigidbody.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The sorter of the bullet's past.

// A sweep from one side to the other below it.
struct BossFinalBulletVirereArc1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 19, ArcTime = 15, kWaves = 3;
        constexpr float EllipseA = 2.25f, EllipseB = 1.5f, kSweep = 160, kSpread = 25;
        constexpr float kTimeStep = static_cast<float>(ArcTime) / NumBullets;
        const bool isRight = OrvikMathCollege::AbsAngleBetween(BulletBank()->aiAnimator()->FacingDirection(), 0) < 90;
        // Facing right, the angles run from -10 downwards in steps of 160 / 19, about 8.4, so the
        // last of the 19 is near -161.6. Facing left mirrors this, from -170 upwards.
        const float start = isRight ? -10.0f : -170.0f, step = (isRight ? -kSweep : kSweep) / NumBullets;
        float time = 0;
        for (int i = 0; i < NumBullets; ++i) {
            const float angle = start + step * static_cast<float>(i);
            // Carries the fraction of a tick over. Each place adds 15 / 19, about 0.79: the first
            // has no wait, the second reaches 1.58, waits one tick and keeps 0.58, and the fifth,
            // at 0.95, again has none.
            for (time += kTimeStep; time > 1; --time) co_await Wait(1);
            const Vector2 place = OrvikMathCollege::GetEllipsePoint({}, EllipseA, EllipseB, angle);
            for (int wave = 0; wave < kWaves; ++wave)
                Fire(Offset(place), Absolute(angle + Random::Range(-kSpread, kSpread)),
                     Random::Range(10.0f, 14.0f) - static_cast<float>(wave), New<DelayedBullet>("default", 9 * wave));
        }
    }
};
CLASS(BossFinalBulletVirereArc1, Script);

// Forks of standing bullets that grow towards the player and fade behind.
struct BossFinalBulletVirereLightning1 : Script {
    Routine Top() override {
        const float direction = OrvikMathCollege::QuantizeFloat(AimDirection(), 45);
        const bool isThirdLeft = OrvikUtility::RandomBool();
        StartFork(true, direction, -4);
        StartFork(true, direction, 4);
        // Whichever side is drawn, this call repeats the arguments of the second or the fourth
        // fork, so one hand starts three and the other two.
        StartFork(isThirdLeft, direction, 4);
        StartFork(false, direction, 4);
        StartFork(false, direction, -4);
        // With no wait in it, this Top is an ordinary function: the forks start within the call
        // itself, and an empty Routine goes back.
        return {};
    }

private:
    void StartFork(bool isLeft, float direction, int timeSinceLastTurn) {
        constexpr int MaxBulletDepth = 30;
        Fire(Offset(isLeft ? "lightning left shoot point" : "lightning right shoot point"),
             New<LightningBullet>(direction, isLeft ? -1.0f : 1.0f, MaxBulletDepth, timeSinceLastTurn));
    }
};
CLASS(BossFinalBulletVirereLightning1, Script);

// A shot that players may bat back with a sword, or a ring that only looks like it.
struct BossFinalBulletVirereReflect1 : Script {
    // Static, so that a run can see what the run before it chose.
    static inline bool WasLastShotFake = false;

    class RingBullet : public Bullet {
    public:
        explicit RingBullet(float angle) : Bullet("ring"), m_angle(angle) {}

        Routine Top() override {
            constexpr float FakeRadius = 0.55f, FakeSpinSpeed = 450;
            constexpr int kLifeTime = 300;
            ManualControl = true;
            if (Projectile) Projectile->IgnoreTileCollisionsFor(kFreeTime);
            Vector2 center = Position;
            for (int i = 0; i < kLifeTime; ++i) {
                // Under ManualControl the centre is carried forward by hand, a sixtieth of the
                // velocity per tick, and the bullet is set on a circle around it. 450 / 60 turns
                // it 7.5 degrees a tick, a full circle in 48.
                UpdateVelocity();
                center += Velocity / 60;
                m_angle += FakeSpinSpeed / 60;
                Position = center + DegreesToVector(m_angle, FakeRadius);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        float m_angle;
    };

    Routine Top() override {
        constexpr float FakeChance = 0.33f;
        co_await Wait(48);
        // A fake never follows a fake: after one, the first test fails and the next shot is real.
        WasLastShotFake = !WasLastShotFake && Random::Value() < FakeChance;
        if (WasLastShotFake) {
            constexpr int FakeNumBullets = 5;
            // The five leave in one tick with the same heading and speed, 72 degrees apart, so the
            // ring holds together.
            for (int i = 0; i < FakeNumBullets; ++i)
                Fire(Absolute(AimDirection()), 10, New<RingBullet>(SubdivideCircle(0, FakeNumBullets, i)));
            co_await Wait(60);
            co_return;
        }
        Ref shot = New<Bullet>("reflect");
        Fire(Aim(), 12, shot);
        if (shot->Projectile) {
            shot->Projectile->IsReflectedBySword = true;
            shot->Projectile->IgnoreTileCollisionsFor(kFreeTime);
        }
        // Sent back, it is no longer the pattern's, but still flies.
        do co_await Wait(1);
        while (shot->Projectile && shot->Projectile->gameObject()->IsActive());
        // Reached only once the real shot is gone, so the attack lasts as long as its flight and
        // 24 ticks more.
        co_await Wait(24);
    }

private:
    static constexpr float kFreeTime = 0.6f;  // before walls stop them
};
CLASS(BossFinalBulletVirereReflect1, Script);
WORLD_STATIC(BossFinalBulletVirereReflect1::WasLastShotFake);
