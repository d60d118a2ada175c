/*
 * Fires rings, sprays and a splitting burst, where the script decides when and where and many of
 * the bullets carry on in a Top of their own. In the splitting attack script and blobs share one
 * schedule: each late blob is told how long after the first it was fired and shortens its life by
 * that. A blob bounces, brakes, steers home by hand and ends in a glide, in that order.
 */
#include "bulletscript/BlobBullets.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;

// The great blob.

struct DudirividBouncingRings1 : Script {
    Routine Top() override {
        constexpr int NumBlobs = 8;
        for (int i = 0; i < NumBlobs; ++i) {
            FireBouncingRing(*this);
            co_await Wait(40);
        }
    }
};
CLASS(DudirividBouncingRings1, Script);

// A stream that sways about the player; at both ends of its way some bullets leave it.
struct DudirividFirehose1 : Script {
    class FirehoseBullet : public Bullet {
    public:
        explicit FirehoseBullet(float direction) : Bullet("firehose"), m_direction(direction) {}

        Routine Top() override {
            co_await Wait(Random::Range(5, 30));
            Direction += m_direction * Random::Range(10.0f, 25.0f);
        }

    private:
        float m_direction;
    };

    Routine Top() override {
        constexpr float SpawnVariance = 0.5f, WobbleRange = 35, BreakAwayChance = 0.2f, kEnd = 0.1f;
        constexpr int kBullets = 210;
        float aim = AimDirection();
        for (int i = 0; i < kBullets; ++i) {
            // The stream follows the player by no more than one degree a tick, so a quick one gets
            // ahead of it.
            aim = Mathf::MoveTowardsAngle(aim, AimDirection(), 1);
            const float sway = Mathf::PingPong(i / 60.0f, 1);
            // A sway from end to end takes 60 ticks; each end is about 6 ticks wide, and a bullet
            // there has one chance in five.
            const bool breaksAway = (sway < kEnd || sway > 1 - kEnd) && Random::Value() < BreakAwayChance;
            // The sign matches the end, so strays turn outward: from -35 they go on to between -45
            // and -60.
            Ref<Bullet> bullet =
                breaksAway ? Ref<Bullet>(New<FirehoseBullet>(sway < kEnd ? -1 : 1)) : New<Bullet>("firehose");
            Fire(Offset(Random::InsideUnitCircle() * SpawnVariance),
                 Absolute(aim + Mathf::SmoothStep(-WobbleRange, WobbleRange, sway)), 14, bullet);
            co_await Wait(1);
        }
    }
};
CLASS(DudirividFirehose1, Script);

struct DudirividMoveSpray1 : Script {
    Routine Top() override {
        constexpr float NumBullets = 30, ArcDegrees = 150;
        for (int i = 0; i < NumBullets; ++i) {
            Fire(Aim(Random::Range(-ArcDegrees / 2, ArcDegrees / 2)), 12, New<Bullet>("spew"));
            co_await Wait(3);
        }
    }
};
CLASS(DudirividMoveSpray1, Script);

// Four rings at once, which rush off one after the other.
struct DudirividSlam1 : Script {
    class SlamBullet : public Bullet {
    public:
        explicit SlamBullet(int spawnDelay) : Bullet("slam"), m_spawnDelay(spawnDelay) {}

        Routine Top() override {
            // The rings start after 1, 41, 81 and 121 ticks. The script itself ends at 80, with
            // two rings still creeping at 0.7.
            co_await Wait(1 + 40 * m_spawnDelay);
            ChangeSpeed(15, 60);
        }

    private:
        int m_spawnDelay;
    };

    Routine Top() override {
        constexpr int NumBullets = 32, NumWaves = 4;
        for (int wave = 0; wave < NumWaves; ++wave) {
            const float start = RandomAngle();
            for (int i = 0; i < NumBullets; ++i) {
                const float angle = SubdivideCircle(start, NumBullets, i);
                Fire(Offset(2, 0, angle), Absolute(angle), 0.7f, New<SlamBullet>(wave));
            }
        }
        co_await Wait(80);
    }
};
CLASS(DudirividSlam1, Script);

// Bursts into blobs, which bounce through the room and come back together.
struct DudirividSplitAttack1 : Script {
    class ReturningSlimelet : public SlimeletBullet {
    public:
        ReturningSlimelet(Vector2 spawnPoint, int spawnDelay, bool doSpawn)
            : m_spawnPoint(spawnPoint), m_spawnDelay(spawnDelay), m_doSpawn(doSpawn) {}

        Routine Top() override {
            constexpr int TotalTime = 352, kStopTime = 145, kReturnTime = 100, kGlideTime = 50;
            constexpr float BulletSpeed = 10, kReach = 20;
            if (Projectile && m_doSpawn) {
                const std::string clip = BankName + "_projectile_spawn";
                // Collides with nothing while the spawn clip plays. Projectile is tested again
                // after the waits, as it can be gone by then.
                Projectile->specRigidbody()->CollideWithOthers = false;
                Projectile->spriteAnimator()->Play(clip);
                while (Projectile && Projectile->spriteAnimator()->IsPlaying(clip)) co_await Wait(1);
                if (Projectile) Projectile->specRigidbody()->CollideWithOthers = true;
            } else if (Projectile) {
                Projectile->spriteAnimator()->Play();
            }
            StartBouncing();
            ChangeSpeed(BulletSpeed, 30);
            // A blob fired 270 ticks late has 82 left, so but for the spawn clip all are due home
            // together. That one starts below kReturnTime and goes straight to the steering.
            int timeLeft = TotalTime - m_spawnDelay;
            for (; timeLeft > kReturnTime; --timeLeft) {
                // Comes to rest over 45 ticks, just as the return begins. A blob that starts with
                // less than 145 left skips this.
                if (timeLeft == kStopTime) ChangeSpeed(0, kStopTime - kReturnTime);
                co_await Wait(1);
            }
            if (Vector2::Distance(m_spawnPoint, Position) > kReach) co_return Splat();

            const Vector2 start = Velocity;
            ManualControl = true;
            for (; timeLeft > kGlideTime; --timeLeft) {
                // The speed that covers the rest in the ticks left: 10 units with 100 to go make 6
                // a second. The loop ends at 50, so the divisor never gets to 0.
                const Vector2 home = (m_spawnPoint - Position) * (60.0f / timeLeft);
                // The 50 is kReturnTime less kGlideTime: the blend starts at the old velocity and
                // is almost fully homeward at 51.
                Velocity = Vector2::Lerp(start, home, (kReturnTime - timeLeft) / 50.0f);
                Position += Velocity / 60;
                co_await Wait(1);
            }
            StopBouncing();
            GlideHome(kGlideTime);
            co_await Wait(kGlideTime);
            Splat();
        }

    private:
        // To just before the point where it began, on the side from which it comes.
        void GlideHome(int ticks) {
            const Vector2 side = (Position - m_spawnPoint).Normalized();
            // From 5 units off with 1 drawn, the way is 4 units inward, which over 50 ticks makes
            // a speed of 4.8.
            const Vector2 way = m_spawnPoint + side * Random::Range(0.5f, 2.0f) - Position;
            Direction = Vector2Extensions::ToAngle(way);
            Speed = way.Magnitude() / ticks * 60;
            ManualControl = false;
        }

        Vector2 m_spawnPoint;
        int m_spawnDelay;
        bool m_doSpawn;
    };

    Routine Top() override {
        constexpr int NumBullets = 32, kLateBullets = 10, kPause = 30;
        for (int i = 0; i < NumBullets; ++i) {
            const float angle = SubdivideCircle(0, NumBullets, i);
            Fire(Offset(1, 0, angle), Absolute(angle), Random::Range(4.0f, 11.0f),
                 New<ReturningSlimelet>(Position, 0, false));
        }
        for (int i = 0; i < kLateBullets; ++i) {
            const float angle = RandomAngle();
            // The delay handed over equals the ticks already waited, 30 for each blob before; wait
            // and delay have to use the same pause.
            Fire(Offset(Random::Range(0.0f, 1.5f), 0, angle), Absolute(angle), 0,
                 New<ReturningSlimelet>(Position, kPause * i, true));
            co_await Wait(kPause);
        }
    }
};
CLASS(DudirividSplitAttack1, Script);
