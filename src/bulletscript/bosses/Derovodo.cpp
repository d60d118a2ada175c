/*
 * Runs each attack as a coroutine: Top fires bullets, waits some ticks with co_await and fires
 * again, while a bullet that needs more than straight flight has a Top of its own. Left and right
 * variants share one body and differ by a sign of 1 or -1, which mirrors positions and headings.
 * Smoke bullets go back to their parent script for an aim, so that script object must outlast its
 * own routine.
 */
#include "bulletscript/BulletLite.h"
#include "bulletscript/bosses/SnakeBullet.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The last boss's second form, which fills the upper wall: it fires from the middle of a room forty units wide.
namespace {
constexpr float kWallSide = 19.5f;

float HeadingFromSide(float side) { return side > 0 ? 0 : 180; }
}  // namespace

struct DerovodoAntiJetpack1 : Script {
    static constexpr int NumBullets = 30, NumLines = 4;
    static constexpr float RoomHalfWidth = 20;

    Routine Top() override {
        EndOnBlank = true;
        for (int line = 0; line < NumLines; ++line) {
            const bool isOffset = line % 2 == 1;
            for (int k = 0; k < NumBullets - (isOffset ? 1 : 0); ++k) {
                // Even lines have 30 bullets and odd ones 29, at the offset places.
                const float x = SubdivideRange(-RoomHalfWidth, RoomHalfWidth, NumBullets, k, isOffset);
                // The last argument falls by 6 a line, 20, 14, 8, 2; a fifth line would pass -4.
                Fire(Offset(x, 7.5f), Absolute(-90), 7, New<SpeedChangingBullet>(8.0f, 60, 20 - 6 * line));
            }
            co_await Wait(10);
        }
        co_await Wait(80);
    }
};
CLASS(DerovodoAntiJetpack1, Script);

struct DerovodoDonkeyKong1 : Script {
    static constexpr int NumWaves = 3, NumLargeWaves = 5, NumLargeBulletsPerWave = 5;

    Routine Top() override {
        for (int wave = 0; wave < NumWaves; ++wave) {
            co_await Wait(6);
            ShootSmallBullets(1, false);
            co_await Wait(36);
            ShootSmallBullets(-1, true);
            co_await Wait(30);
        }
    }

private:
    // From the left wall for 1, from the right one for -1; offset rows roll through the gaps of the others.
    void ShootSmallBullets(float dir, bool isOffset) {
        constexpr int kColumnDelay = 7;
        // All five columns leave in one tick from the same x; just the delays of 0, 7, 14, 21 and
        // 28 set them apart.
        for (int column = 0; column < NumLargeWaves; ++column)
            for (int row = 0; row < NumLargeBulletsPerWave - (isOffset ? 1 : 0); ++row) {
                // The 0.25 is one over the four gaps between five rows, so it has to change with
                // their number. Full rows lie at -0.25, -2.75 and so on down to -10.25, offset
                // ones at -1.5, -4, -6.5 and -9.
                const float y = Mathf::Lerp(0, -10, (static_cast<float>(row) + (isOffset ? 0.5f : 0)) * 0.25f) - 0.25f;
                Fire(Offset(-kWallSide * dir, y), Absolute(HeadingFromSide(dir)), 14,
                     New<DelayedBullet>("frogger", kColumnDelay * column));
            }
    }
};
CLASS(DerovodoDonkeyKong1, Script);

struct DerovodoPound1 : Script {
    static constexpr int NumBurstBullets = 12, NumOtherBullets = 30, NumWallBullets = 60;

    class DyingBullet : public Bullet {
    public:
        DyingBullet(std::string name, bool disappear) : Bullet(std::move(name)), m_disappear(disappear) {}

        Routine Top() override {
            if (!m_disappear) co_return;
            // Only the way along x counts. At 14 units a second a bullet that draws 7 vanishes
            // after about half a second.
            const float startX = Position.x, deathDistance = Random::Range(7.0f, kWallSide);
            while (true) {
                if (std::abs(Position.x - startX) > deathDistance) {
                    Vanish();
                    co_return;
                }
                co_await Wait(1);
            }
        }

    private:
        bool m_disappear;
    };

    // 1 for the fist on the left, -1 for its mirror image.
    virtual float FireDirection() const = 0;

    Routine Top() override {
        const float side = FireDirection();
        // The arc gets 170 and 45 on the left, 10 and -45 on the right: each is the other mirrored
        // about 90 degrees.
        for (int i = 0; i < NumBurstBullets; ++i)
            Fire(Absolute(SubdivideArc(90 + 80 * side, 45 * side, NumBurstBullets, i)), 20, New<Bullet>("poundLarge"));
        for (int i = 0; i < NumOtherBullets; ++i) {
            const float angle = 90 + side * Random::Range(115.0f, 270.0f);
            Fire(Absolute(angle), static_cast<float>(Random::Range(7, 14)), New<Bullet>("poundSmall"));
        }
        co_await Wait(60);
        for (int i = 0; i < NumWallBullets; ++i) {
            // About a third are large and keep flying; the small ones die on the way.
            const bool isLarge = Random::Value() < 0.33f;
            const float y = Random::Range(-12.0f, 0.0f);
            Fire(Offset(-kWallSide * side, y), Absolute(HeadingFromSide(side)), 14,
                 New<DyingBullet>(isLarge ? "poundLarge" : "poundSmall", !isLarge));
            co_await Wait(1);
        }
        co_await Wait(60);
    }
};
CLASS(DerovodoPound1, Script);

struct DerovodoPoundLeft1 : DerovodoPound1 {
    float FireDirection() const override { return 1; }
};
CLASS(DerovodoPoundLeft1, DerovodoPound1);

struct DerovodoPoundRight1 : DerovodoPound1 {
    float FireDirection() const override { return -1; }
};
CLASS(DerovodoPoundRight1, DerovodoPound1);

struct DerovodoSmokeRings1 : Script {
    static constexpr int NumRings = 4, NumBullets = 24;

    // One of a ring that grows, then flies at the player as a whole; now and then one breaks away.
    class SmokeBullet : public Bullet {
    public:
        static constexpr float ExpandSpeed = 4.5f, SpinSpeed = 40;

        SmokeBullet(DerovodoSmokeRings1* parent, float angle) : Bullet("ring"), m_parent(parent), m_angle(angle) {}

        Routine Top() override {
            constexpr int kLifetime = 300, kGrown = 40, kFirstBreak = 51, kLastBreak = 119;
            ManualControl = true;
            // Centre and arm are kept apart: the centre travels with Velocity, the arm turns and
            // grows about it.
            Vector2 center = Position;
            float radius = 0;
            m_spinSpeed = SpinSpeed;
            for (int tick = 0; tick < kLifetime; ++tick) {
                if (tick == kGrown) {
                    ChangeSpeed(18, 120);
                    // Asked of the parent, since the bullets now sit on all sides of the centre, 3
                    // units out, and aims of their own would tear the ring apart.
                    ChangeDirection(Absolute(m_parent->GetAimDirection(1, 10)), 20);
                    StartTask(ChangeSpinSpeedTask(180, 240));
                }
                // Over these 69 ticks the chance adds up to about 13 percent, or three bullets of
                // a ring's 24.
                if (tick >= kFirstBreak && tick <= kLastBreak && Random::Value() < 0.002f) {
                    Direction = AimDirection();
                    Speed = 12;
                    ManualControl = false;
                    // From here it flies alone: the lifetime and the Vanish below no longer reach
                    // it.
                    co_return;
                }
                UpdateVelocity();
                center += Velocity / 60;
                if (tick < kGrown) radius += ExpandSpeed / 60;
                m_angle += m_spinSpeed / 60;
                Position = center + DegreesToVector(m_angle, radius);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        Routine ChangeSpinSpeedTask(float newSpinSpeed, int term) {
            // From 40 to 180 in 240 ticks makes 0.58 a tick. A term of 0 runs no step and leaves
            // the spin as it was.
            const float step = (newSpinSpeed - m_spinSpeed) / static_cast<float>(term);
            for (int i = 0; i < term; ++i) {
                m_spinSpeed += step;
                co_await Wait(1);
            }
        }

        Ref<DerovodoSmokeRings1> m_parent;
        float m_angle;
        float m_spinSpeed = 0;
    };

    Routine Top() override {
        EndOnBlank = true;
        const float start = RandomAngle();
        for (int ring = 0; ring < NumRings; ++ring) {
            if (ring > 0) co_await Wait(45);
            // 24 times 15 closes the circle. With speed 0 the centre stays put until tick 40.
            for (int k = 0; k < NumBullets; ++k)
                Fire(Absolute(-90), 0, New<SmokeBullet>(this, start + 15 * static_cast<float>(k)));
        }
    }
};
CLASS(DerovodoSmokeRings1, Script);

struct DerovodoSpew1 : Script {
    static constexpr int NumInitialSnakes = 20, NumLateSnakes = 20, NumBullets = 5, BulletSpeed = 12;

    Routine Top() override {
        for (int i = 0; i < NumInitialSnakes; ++i) {
            const float angle = SubdivideArc(-165, 150, NumInitialSnakes, i) + Random::Range(-3.0f, 3.0f);
            const Vector2 target = DrawTarget();
            FireSnake({}, angle, Random::Range(0, 10), target, false);
        }
        co_await Wait(40);
        for (int i = 0; i < NumLateSnakes; ++i) {
            const float angle = Random::Range(-165.0f, -15.0f);
            const Vector2 offset = Random::InsideUnitCircle();
            const Vector2 target = DrawTarget();
            FireSnake(offset, angle, 0, target, Random::Value() < 0.33f);
            co_await Wait(10);
        }
        co_await Wait(20);
    }

private:
    Vector2 DrawTarget() const { return GetPredictedTargetPosition(Random::Value() < 0.5f ? 0 : 1, BulletSpeed); }

    void FireSnake(Vector2 offset, float angle, int delay, Vector2 target, bool shouldHome) {
        constexpr int kGap = 3;
        // The target is drawn once a snake, so the five bullets share it while their delays rise
        // by 3; a delay of 4 gives 4, 7, 10, 13, 16.
        for (int i = 0; i < NumBullets; ++i)
            Fire(Offset(offset), Absolute(angle), BulletSpeed,
                 New<SnakeBullet>("spew", delay + kGap * i, target, shouldHome));
    }
};
CLASS(DerovodoSpew1, Script);
