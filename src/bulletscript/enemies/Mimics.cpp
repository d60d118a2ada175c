/*
 * Five attacks, each a script whose Top fires its bullets at once or spread over Wait calls.
 * Several of the bullets have a Top of their own, which steers them, changes their speed or ends
 * them. Where a bullet splits, this happens in OnBulletDestruction and not in Top, and it is
 * skipped when the caller passes preventSpawningProjectiles. The attacks share no state while they
 * run; two of them use the same eight-way ring from BurstDirection and NewBurstBullet. A Top
 * without co_await is a plain function and has to return an empty Routine itself.
 */
#include "actors/AIBulletBank.h"
#include "bulletscript/BulletLite.h"
#include "bulletscript/enemies/BlackBurstBullet.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;

// What seemed to be a chest, a pedestal or a shopkeeper.
namespace {
constexpr int kBurstBullets = 8;

// Eight bullets leave gaps of 45 degrees: i = 0, 1, 2 gives 0, 45, 90, and i = 7 gives 315.
float BurstDirection(int i) { return Bullet::SubdivideCircle(0, kBurstBullets, i); }
Ref<Bullet> NewBurstBullet() { return New<SpeedChangingBullet>(10, 120, 600); }
}  // namespace

// A gun in each hand, and lines of big bullets in between.
struct MimicBlackMiniguns1 : Script {
    // The guns take turns, left first. After bursts 2, 5 and 8 a quad shot follows with 6 ticks on
    // either side, so those pauses last 24 ticks instead of 12, and the whole runs for 10 * 12 + 3
    // * 12 = 156 ticks.
    Routine Top() override {
        constexpr int NumBursts = 10;
        for (int i = 0; i < NumBursts; ++i) {
            FireBurst(i % 2 == 0 ? "left gun" : "right gun");
            if (i % 3 == 2) {
                co_await Wait(6);
                float direction = AimDirection() + Random::Range(-60.0f, 60.0f);
                const char* transform = OrvikUtility::RandomBool() ? "left gun" : "right gun";
                QuadShot(direction, transform, Random::Range(9.0f, 11.0f));
                co_await Wait(6);
            }
            co_await Wait(12);
        }
    }

private:
    void FireBurst(const char* transform) {
        constexpr int NumBulletsInBurst = 16;
        // A new random start for each ring keeps the 22.5 degree gaps of one burst from lining up
        // with those of the next.
        float start = RandomAngle();
        for (int i = 0; i < NumBulletsInBurst; ++i)
            Fire(Offset(transform), Absolute(SubdivideCircle(start, NumBulletsInBurst, i)), 9);
    }
    // Four bullets share one heading but not their starting speed: 10 gives 10, 8.5, 7 and 5.5.
    // They draw apart into a line and hold it once all have reached the same speed. Keep speed
    // above 4.5, or the last one would not start forwards; the caller passes 9 to 11.
    void QuadShot(float direction, const char* transform, float speed) {
        for (int i = 0; i < 4; ++i)
            Fire(Offset(transform), Absolute(direction), speed - 1.5f * i,
                 New<SpeedChangingBullet>("bigBullet", speed, 120));
    }
};
CLASS(MimicBlackMiniguns1, Script);

struct MimicIntroFire1 : Script {
    class BigBullet : public BlackBurstBullet {
    public:
        explicit BigBullet(const Script& pattern) : BlackBurstBullet("bigbullet", pattern) {}

        // Only limits the life of the bullet to 80 ticks. The ring belongs to the destruction
        // handler, so it does not depend on this routine getting to its end.
        Routine Top() override {
            co_await Wait(80);
            Vanish();
        }

        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            if (preventSpawningProjectiles) return;
            for (int i = 0; i < kBurstBullets; ++i) FireOut(BurstDirection(i), 8, NewBurstBullet());
        }
    };

    Routine Top() override {
        Fire(Aim(), 8, New<BigBullet>(*this));
        return {};
    }
};
CLASS(MimicIntroFire1, Script);

// Rockets that leave to all sides and curve in on the player.
struct MimicRatRockets1 : Script {
    class ArcBullet : public Bullet {
    public:
        ArcBullet(Vector2 target, float offsetAngle) : m_target(target), m_offsetAngle(offsetAngle) {}

        Routine Top() override {
            constexpr int kHomingTicks = 120;
            // A circular path that leaves at an angle a to the straight line turns by 2a before it
            // meets the target. With 45 degrees, 10 units to go and speed 10, the flight takes
            // about one second and the turn rate is 90 degrees a second. Speed is a divisor here,
            // so it must not be zero.
            Direction += m_offsetAngle;
            const float flightTime = Vector2::Distance(Position, m_target) / Speed;
            const float turnRate = std::abs(2 * m_offsetAngle) / flightTime;
            for (int i = 0; i < kHomingTicks; ++i) {
                float aim = ToAngle(m_target - Position);
                // Without this stop the rocket would turn round and circle the target. After it
                // the last heading stays.
                if (OrvikMathCollege::AbsAngleBetween(Direction, aim) > 145) co_return;  // it is past its target
                // The aim is taken anew from the present position, so small errors do not add up.
                // A turn rate of 90 gives a step of 90 / 75 = 1.2 degrees.
                ChangeDirection(Absolute(aim, turnRate / 75));
                co_await Wait(1);
            }
        }

    private:
        Vector2 m_target;
        float m_offsetAngle;
    };

    Routine Top() override {
        FireRockets("left gun");
        co_await Wait(42);
        FireRockets("right gun");
    }

private:
    void FireRockets(const std::string& transform) {
        Vector2 gun = BulletManager->TransformOffset(Position, transform);
        // Four starting points, the corners of a square around the gun, 5/16 of a unit off on both
        // axes.
        for (float x : {-5, 5})
            for (float y : {-5, 5}) FireRocket(gun + Vector2(x, y) / 16);
    }
    void FireRocket(Vector2 start) {
        // The sign of i is the side to which the path bulges, and 0 flies without a bulge. The
        // middle one is dropped half the time, so a starting point sends two or three rockets and
        // a gun eight to twelve.
        for (int i = -1; i <= 1; ++i) {
            if (i == 0 && OrvikUtility::RandomBool()) continue;
            Vector2 target =
                OrvikUtility::RandomBool() ? BulletManager->PlayerPosition() : GetPredictedTargetPosition(1, 14);
            float scatter = RandomAngle();
            target += OrvikMathCollege::DegreesToVector(scatter, Random::Range(0.0f, 2.5f));
            float arc = Random::Range(25.0f, 90.0f);
            Fire(Offset::OverridePosition(start), Aim(), Random::Range(10.0f, 11.0f), New<ArcBullet>(target, arc * i));
        }
    }
};
CLASS(MimicRatRockets1, Script);

// It throws what lay on it.
struct PedestalMimicThrowStuff1 : Script {
    // Serves both as launch speed and as the speed for the lead in HomingShot, which is only right
    // while the two agree.
    static constexpr float HomingSpeed = 12;

    class AcceleratingBullet : public Bullet {
    public:
        Routine Top() override {
            ChangeSpeed(12, 20);
            return {};
        }
    };

    class HomingShot : public Bullet {
    public:
        using Bullet::Bullet;

        Routine Top() override {
            constexpr int kHomingTicks = 180;
            for (int i = 0; i < kHomingTicks; ++i) {
                // Brings the difference to the short way round, so that 350 becomes -10; otherwise
                // the shot would turn the long way. The clamp then allows 1 degree per tick.
                float turn = OrvikMathCollege::ClampAngle180(GetAimDirection(1, HomingSpeed) - Direction);
                if (std::abs(turn) > 100) co_return;
                Direction += Mathf::Clamp(turn, -1.0f, 1.0f);
                co_await Wait(1);
            }
        }

        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            if (preventSpawningProjectiles) return;
            for (int i = 0; i < kBurstBullets; ++i) Fire(Absolute(BurstDirection(i)), 8, NewBurstBullet());
        }
    };

    Routine Top() override {
        static constexpr const char* BulletNames[] = {"boot", "gun", "sponge"};
        constexpr int kBullets = 20;
        int next = Random::Range(0, 3);
        for (int i = 0; i < kBullets; ++i) {
            // 34 does not divide 360: eleven steps make 374, so the second round falls 14 degrees
            // beside the first. The offset turns with the angle, which lets each bullet start 1.5
            // units out and fly straight outwards.
            float angle = 34.0f * i - 180;
            Fire(Offset(1.5f, 0, angle), Absolute(angle), 4, New<AcceleratingBullet>());
            co_await Wait(4);
            // Happens at i = 9 and i = 19. As next moves on by one, the two shots never look the
            // same, and the remainder keeps the index within the three names.
            if (i % 10 == 9) Fire(Aim(), HomingSpeed, New<HomingShot>(BulletNames[next++ % 3]));
        }
    }
};
CLASS(PedestalMimicThrowStuff1, Script);

// The shopkeeper has had enough: both barrels, and a salvo whose first bullet bursts.
struct ShopkeepBlast1 : Script {
    static constexpr int NumBulletsInBurst = 16;

    class BurstBullet : public Bullet {
    public:
        BurstBullet(float newSpeed, int term) : Bullet("burstBullet", true), m_newSpeed(newSpeed), m_term(term) {}

        Routine Top() override {
            ChangeSpeed(m_newSpeed, m_term);
            return {};
        }

        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            if (preventSpawningProjectiles) return;
            float start = RandomStart();
            for (int i = 0; i < NumBulletsInBurst; ++i)
                Fire(Relative(SubdivideCircle(start, NumBulletsInBurst, i)), 9, New<Bullet>("default", true));
        }

    private:
        float m_newSpeed;
        int m_term;
    };

    Routine Top() override {
        FireBurst("left barrel");
        FireBurst("right barrel");
        float direction = AimDirection() + Random::Range(-60.0f, 60.0f);
        const char* transform = OrvikUtility::RandomBool() ? "left barrel" : "right barrel";
        QuadShot(direction, transform, Random::Range(9.0f, 11.0f));
        return {};
    }

private:
    // Half of the 22.5 degree gap between 16 bullets, to either side, which covers every distinct
    // position of the ring. It has to follow NumBulletsInBurst: 12 bullets would need 15. Being
    // static, it can be called from BurstBullet without a script at hand.
    static float RandomStart() { return Random::Range(-11.25f, 11.25f); }
    void FireBurst(const char* transform) {
        float start = RandomStart();
        for (int i = 0; i < NumBulletsInBurst; ++i)
            Fire(Offset(transform), Relative(SubdivideCircle(start, NumBulletsInBurst, i)), 9,
                 New<Bullet>("default", i > 0));
    }
    void QuadShot(float direction, const char* transform, float speed) {
        constexpr int kTerm = 120;
        // Number 0 starts at the full speed and so leads the line, and it is the one that bursts.
        // The other three start slower and come up to its speed within kTerm.
        for (int i = 0; i < 4; ++i) {
            Ref<Bullet> bullet = New<BurstBullet>(speed, kTerm);
            if (i > 0) bullet = New<SpeedChangingBullet>("bigBullet", speed, kTerm, -1, true);
            Fire(Offset(transform), Absolute(direction), speed - 1.5f * i, bullet);
        }
    }
};
CLASS(ShopkeepBlast1, Script);
