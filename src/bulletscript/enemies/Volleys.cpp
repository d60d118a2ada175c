/*
 * Fires the small attacks of several enemies and a turret. A script whose Top returns an empty
 * Routine lets its whole volley go in one tick; the ones that co_await spread it over time, and
 * those of them that aim do so anew for each shot or pair. Aiming once and firing Absolute keeps
 * bullets parallel, so a formation holds, while a different angle for each gives a fan. Bullets
 * that take ManualControl add their own pattern to a straight flight of Speed / 60 a tick.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "ai/BehaviorSpeculator.h"
#include "bulletscript/BulletLite.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"

using namespace Orvik::BulletScript;

// Small volleys at the player.

struct BulletManShroomed : Script {
    Routine Top() override {
        for (float side : {-20, 20}) Fire(Aim(side), 9);
        return {};
    }
};
CLASS(BulletManShroomed, Script);

struct TridentShot1 : Script {
    Routine Top() override {
        for (float side : {-12, 0, 12}) Fire(Aim(side), 10);
        return {};
    }
};
CLASS(TridentShot1, Script);

struct R2G2Burst1 : Script {
    Routine Top() override {
        for (int i = 0; i < 6; ++i) {
            Fire(Aim(static_cast<float>(Random::Range(-10, 10))), 9);
            co_await Wait(10);
        }
    }
};
CLASS(R2G2Burst1, Script);

// Peeps out from under the helmet three times, unless it sees stars.
struct MetBurst1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 3, kBursts = 3;
        constexpr float kSpread = 50, kSpeed = 9;
        for (int burst = 0; burst < kBursts; ++burst) {
            if (AIBulletBank* bank = BulletBank()) {
                // Looked at only as a burst begins: a stun during the 18 ticks of the clip does
                // not hold back its four bullets. Without a bank there is no check and no clip,
                // but the bullets still come.
                if (bank->behaviorSpeculator() && bank->behaviorSpeculator()->IsStunned()) co_return;
                if (bank->aiAnimator()) bank->aiAnimator()->PlayUntilFinished("fire", true);
            }
            co_await Wait(18);
            Fire(Aim(), kSpeed);
            for (int i = 0; i < NumBullets; ++i) Fire(Aim(Random::Range(-kSpread, kSpread)), kSpeed);
            co_await Wait(24);
        }
    }
};
CLASS(MetBurst1, Script);

// A short arc that bulges towards the player.
struct SunburstBlueWave1 : Script {
    Routine Top() override {
        constexpr float kReach = 0.66f;
        const float aim = AimDirection();
        for (Vector2 place : {Vector2(0, kReach), Vector2(kReach, 0), Vector2(0, -kReach)})
            Fire(Offset(place, aim), Absolute(aim), 9);
        return {};
    }
};
CLASS(SunburstBlueWave1, Script);

// Opens into a cross on its way.
struct TombstoneCrossAttack1 : Script {
    class CrossBullet : public Bullet {
    public:
        CrossBullet(Vector2 offset, int setupDelay, int setupTime)
            : m_offset(offset), m_setupDelay(setupDelay), m_setupTime(setupTime) {}

        Routine Top() override {
            constexpr int kLifetime = 360;
            ManualControl = true;
            // The whole offset, turned into the direction of flight and cut into equal steps, one
            // for each of m_setupTime ticks, which must not be 0.
            const Vector2 step = Rotate(m_offset, Direction) / m_setupTime;
            for (int i = 0; i < kLifetime; ++i) {
                // Exactly m_setupTime ticks pass this test, so the steps add up to the offset:
                // with a delay of 18 and a time of 15 they are ticks 19 to 33.
                if (i > m_setupDelay && i <= m_setupDelay + m_setupTime) Position += step;
                Position += OrvikMathCollege::DegreesToVector(Direction, Speed / 60);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        Vector2 m_offset;
        int m_setupDelay, m_setupTime;
    };

    Routine Top() override {
        constexpr float BulletSpeed = 10, GapDist = 0.7f;
        const float aim = GetAimDirection(Random::Value() < 0.25f ? 1 : 0, BulletSpeed);
        // The upright is 2.1 units long, from 0.7 ahead to 1.4 behind, and opens during ticks 1 to
        // 20; the arms start at tick 19, when it is nearly done.
        for (int along : {1, 0, -1, -2})
            Fire(Absolute(aim), BulletSpeed, New<CrossBullet>(Vector2(GapDist * along, 0), 0, 20));
        for (int across : {1, -1})
            Fire(Absolute(aim), BulletSpeed, New<CrossBullet>(Vector2(0, GapDist * across), 18, 15));
        return {};
    }
};
CLASS(TombstoneCrossAttack1, Script);

// Now one of them looks at the player, now another.
struct SpectreGroupShot : Script {
    Routine Top() override {
        constexpr int NumBullets = 4;
        for (int i = 0; i < NumBullets; ++i) {
            co_await Wait(30);
            FireFrom("eyes " + std::to_string(Random::Range(1, 4)));
        }
    }

private:
    void FireFrom(const std::string& transform) {
        constexpr float kSpeed = 8;
        // One aim for both bullets, taken from the eye itself, lets them fly side by side instead
        // of meeting at the player.
        const float aim = GetAimDirection(transform, static_cast<float>(Random::Range(0, 2)), kSpeed);
        for (int pixels : {4, -4})
            Fire(Offset(PhysicsEngine::PixelToUnit(pixels), 0, 0, transform), Absolute(aim), kSpeed,
                 New<Bullet>("eyeBullet"));
    }
};
CLASS(SpectreGroupShot, Script);

// A wide fan of slow and fast lanes, in which two lanes are full.
struct DezuveredBasicAttack1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 21, NumPlugs = 2;
        for (int i = 0; i < NumBullets; ++i) FireLane(SubdivideRange(-80, 80, NumBullets, i), i % 2 == 0);
        for (int i = 0; i < NumPlugs; ++i) {
            int lane = Random::Range(0, NumBullets);
            // The test is the reverse of the one above, so the lane gets the speed it lacks: lane
            // 4 was slow and now gets a fast bullet. Both picks may fall on the same lane.
            FireLane(SubdivideRange(-80, 80, NumBullets, lane), lane % 2 == 1);
        }
        return {};
    }

private:
    void FireLane(float side, bool isSlow) {
        constexpr float kSpeed = 10;
        // Slow lanes start at 4 and speed up to 10; fast ones start at 10 already, so the change
        // does nothing to them.
        Fire(Aim(side), isSlow ? 4 : kSpeed, New<SpeedChangingBullet>(kSpeed, 60, 180));
    }
};
CLASS(DezuveredBasicAttack1, Script);

// From each wart at once.
struct ShotgunCreeplingUglyCircle1 : Script {
    class CreeplingBullet : public Bullet {
    public:
        Routine Top() override {
            ChangeSpeed(12, 60);
            return {};
        }
    };

    Routine Top() override {
        constexpr int NumBulletNodes = 7, NumBulletsPerNode = 2;
        for (int i = 0; i < NumBulletNodes * NumBulletsPerNode; ++i) {
            float direction = RandomAngle();
            // Two bullets for each point, counted from 1: i = 0 and 1 use shoot point 1, i = 12
            // and 13 use shoot point 7.
            Fire(Offset("shoot point " + std::to_string(i / NumBulletsPerNode + 1)), Absolute(direction),
                 static_cast<float>(Random::Range(8, 12)), New<CreeplingBullet>());
        }
        return {};
    }
};
CLASS(ShotgunCreeplingUglyCircle1, Script);

// Leaves together, fans out, and bursts into grubs.
struct GungrubManAttack1 : Script {
    class GrubBullet : public Bullet {
    public:
        GrubBullet() : Bullet("default", true) {}

        Routine Top() override {
            constexpr int kLifetime = 360;
            constexpr float GrubMagnitude = 0.75f, GrubPeriod = 3;
            ManualControl = true;
            Vector2 base = Position;
            const float phase = Random::Value();
            for (int i = 0; i < kLifetime; ++i) {
                base += OrvikMathCollege::DegreesToVector(Direction, Speed / 60);
                // Runs from 0 to 1 and back in 40 ticks, as 3 * 40 / 60 = 2; the random phase
                // keeps the grubs out of step.
                float wave = Mathf::PingPong(GrubPeriod * i / 60 + phase, 1);
                float wriggle = Mathf::SmoothStep(-GrubMagnitude, GrubMagnitude, wave);
                Position = base + OrvikMathCollege::DegreesToVector(Direction - 90, wriggle);
                co_await Wait(1);
            }
            Vanish();
        }
    };

    class GrossBullet : public Bullet {
    public:
        explicit GrossBullet(float deltaAngle) : Bullet("gross"), deltaAngle(deltaAngle) {}

        Routine Top() override {
            co_await Wait(20);
            // Until here the five flew as one for 3 units; the angles, 9 degrees from one to the
            // next, and the uneven speeds now pull them apart.
            Direction += deltaAngle;
            Speed += Random::Range(-1.0f, 1.0f);
        }

        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            constexpr int NumDeathBullets = 6;
            // The burst comes however the bullet ends, unless the caller forbids it.
            if (preventSpawningProjectiles) return;
            float start = RandomAngle();
            for (int i = 0; i < NumDeathBullets; ++i)
                Fire(Absolute(SubdivideCircle(start, NumDeathBullets, i)), 8, New<GrubBullet>());
        }

    private:
        float deltaAngle;
    };

    Routine Top() override {
        constexpr int NumBullets = 5;
        constexpr float Spread = 45;
        for (int i = 0; i < NumBullets; ++i) Fire(Aim(), 9, New<GrossBullet>(Spread / NumBullets * i - Spread / 2));
        return {};
    }
};
CLASS(GungrubManAttack1, Script);

// The turret that waits for somebody to use a blank. Its streams keep to rows of pixels.
struct TutorialTurretBlankRoom : Script {
    class WarpBullet : public Bullet {
    public:
        explicit WarpBullet(bool doWarp) : m_doWarp(doWarp) {}

        Routine Top() override {
            // Bullets follow each other at 6 * 15 / 60 = 1.5 units, so this shift along the flight
            // puts a warped stream half a gap ahead of the others.
            if (m_doWarp) Position.x -= 0.75f;
            Position.y = OrvikMathCollege::QuantizeFloat(Position.y, 0.0625f);
            return {};
        }

    private:
        bool m_doWarp;
    };

    Routine Top() override {
        // The fraction of y decides, once for the whole stream: 3.75 warps and 3.25 does not. fmod
        // keeps the sign, so abs lets -3.75 count as 0.75.
        const bool doWarp = std::abs(std::fmod(Position.y, 1.0f)) > 0.5f;
        co_await Wait(20);
        while (IsOwnerEnabled()) {
            Fire(Absolute(180), 6, New<WarpBullet>(doWarp));
            co_await Wait(15);
        }
    }

private:
    // Without a bank or an actor there is nobody to be disabled, so the stream goes on.
    bool IsOwnerEnabled() const {
        AIActor* owner = BulletBank() ? BulletBank()->aiActor() : nullptr;
        return !owner || owner->IsEnabled();
    }
};
CLASS(TutorialTurretBlankRoom, Script);
