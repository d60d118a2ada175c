/*
 * Builds patterns around the king out of bullets that mostly steer themselves. The scripts place
 * the bullets and pick the angles; the bullet classes then run tick by tick, and several switch on
 * manual control and compute their position from a centre, an angle and a radius. Speeds are per
 * second and a second has 60 ticks, hence the divisions by 60. Bullets of one ring share no
 * object: they keep together because each starts from the same values and does the same sums.
 */
#include "bulletscript/Bullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The king on the throne: what it fires from the crown, and all around itself.
namespace {
constexpr Vector2 kCrown(0.0625f, 3.5625f);
}

// A big bullet that bursts into medium ones, which burst into small ones.
struct ZivudaZivaBigBulletUp1 : Script {
    static constexpr int NumMediumBullets = 8, NumSmallBullets = 8;

    class MediumBullet : public Bullet {
    public:
        MediumBullet() : Bullet("quad") {}

        Routine Top() override {
            co_await Wait(30);
            Vanish();
        }

        // The burst sits here and not at the end of Top, so it is tied to the bullet's
        // destruction, whatever the cause, and the caller can suppress it.
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            if (preventSpawningProjectiles) return;
            // Each medium bullet draws its own start angle, so the eight small rings of one big
            // bullet don't line up. Unhindered, a big bullet yields 8 times 8, or 64 small ones.
            float start = RandomAngle();
            for (int i = 0; i < NumSmallBullets; ++i)
                Fire(Absolute(SubdivideCircle(start, NumSmallBullets, i)), 10, New<Bullet>("default_novfx"));
        }
    };

    class BigBullet : public Bullet {
    public:
        explicit BigBullet(bool isHard) : Bullet("bigBullet"), m_isHard(isHard) {}

        Routine Top() override {
            // At speed 3 it climbs about 2 units above the crown in this time.
            co_await Wait(40);
            Vanish();
        }

        // The hard one throws them at the player, the other one all around.
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            if (preventSpawningProjectiles) return;
            // The arc of 240 degrees begins 120 degrees before the player's direction, so it is
            // centred on the player and leaves the 120 degrees behind the bullet free.
            float start = m_isHard ? AimDirection() - 120 : RandomAngle();
            for (int i = 0; i < NumMediumBullets; ++i) {
                float direction = m_isHard ? SubdivideArc(start, 240, NumMediumBullets, i)
                                           : SubdivideCircle(start, NumMediumBullets, i);
                Fire(Absolute(direction), 6, New<MediumBullet>());
            }
        }

    private:
        bool m_isHard;
    };

    Routine Top() override {
        Fire(Offset(kCrown), Absolute(90), 3, New<BigBullet>(IsHard()));
        // There is nothing to wait for: the bullet carries the rest of the pattern.
        return {};
    }

private:
    bool IsHard() const;
};
struct ZivudaZivaBigBulletUpHard1 : ZivudaZivaBigBulletUp1 {};

CLASS(ZivudaZivaBigBulletUp1, Script);
CLASS(ZivudaZivaBigBulletUpHard1, ZivudaZivaBigBulletUp1);

bool ZivudaZivaBigBulletUp1::IsHard() const { return Is<ZivudaZivaBigBulletUpHard1>(this); }

// Six turning arms, and a full ring in the end.
struct ZivudaZivaCrazySpin1 : Script {
    Routine Top() override {
        constexpr int NumWaves = 29, NumBulletsPerWave = 6, NumBulletsFinalWave = 64;
        // The six arms stand 60 degrees apart, so a turn of 37 puts each arm 23 degrees short of
        // where its neighbour was, and the waves don't fall on one another.
        constexpr float AngleDeltaEachWave = 37, kRadius = 1.66f;
        for (int wave = 0; wave < NumWaves; ++wave) {
            for (int i = 0; i < NumBulletsPerWave; ++i) {
                float angle = SubdivideCircle(wave * AngleDeltaEachWave, NumBulletsPerWave, i);
                // Starts on a circle around the king, at the same angle as the flight, so the
                // bullet moves straight outwards.
                Fire(Offset(kRadius, 0, angle), Absolute(angle), 7, New<Bullet>("default_novfx"));
            }
            co_await Wait(6);
        }
        for (int i = 0; i < NumBulletsFinalWave; ++i)
            Fire(Absolute(SubdivideCircle(0, NumBulletsFinalWave, i)), IsHard() ? 13 : 8, New<Bullet>("default_novfx"));
    }

private:
    bool IsHard() const;
};
struct ZivudaZivaCrazySpinHard1 : ZivudaZivaCrazySpin1 {};

CLASS(ZivudaZivaCrazySpin1, Script);
CLASS(ZivudaZivaCrazySpinHard1, ZivudaZivaCrazySpin1);

bool ZivudaZivaCrazySpin1::IsHard() const { return Is<ZivudaZivaCrazySpinHard1>(this); }

// A ring of smoke that spins and drifts after the player.
struct ZivudaZivaHomingRing1 : Script {
    class SmokeBullet : public Bullet {
    public:
        // The angle is the bullet's own place on the ring; only this differs between the 24
        // bullets.
        explicit SmokeBullet(float angle) : Bullet("homingRing", false, false, true), m_angle(angle) {}

        Routine Top() override {
            constexpr float ExpandSpeed = 2, SpinSpeed = 120;
            constexpr int Lifetime = 600, kStart = 60;
            // Every bullet works out the same moving centre for itself, since all start at the
            // crown with the same aim and speed. A lost bullet therefore doesn't disturb the
            // others.
            Vector2 center = Position;
            float radius = 0;
            ManualControl = true;
            for (int tick = 0; tick < Lifetime; ++tick) {
                // The centre turns by at most 1 degree a tick, or 60 a second, so the ring can be
                // outrun by going round it.
                Direction = Mathf::MoveTowardsAngle(Direction, ToAngle(BulletManager->PlayerPosition() - center), 1);
                // Has to come after the turn, or the centre would move by the old direction.
                UpdateVelocity();
                // The drift eases in during the first 60 ticks, while the ring opens.
                center += Velocity / 60 * Mathf::SmoothStep(0, 1, tick / static_cast<float>(kStart));
                // Grows by 2/60 for 60 ticks, which gives a ring of radius 2. The spin of 2
                // degrees a tick makes a full turn in 180 ticks.
                if (tick < kStart) radius += ExpandSpeed / 60;
                m_angle += SpinSpeed / 60;
                Position = center + DegreesToVector(m_angle, radius);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        float m_angle;
    };

    Routine Top() override {
        constexpr int NumBullets = 24;
        EndOnBlank = true;
        float start = RandomAngle();
        for (int i = 0; i < NumBullets; ++i)
            Fire(Offset(kCrown), Aim(), 6, New<SmokeBullet>(SubdivideCircle(start, NumBullets, i)));
        co_await Wait(45);
    }
};
CLASS(ZivudaZivaHomingRing1, Script);

// A ring that grows and turns ever faster.
struct ZivudaZivaSlam1 : Script {
    class SpinningBullet : public Bullet {
    public:
        SpinningBullet(Vector2 centerPoint, float startAngle, bool isHard)
            : Bullet("slam", false, false, isHard), centerPoint(centerPoint), startAngle(startAngle) {}

        Routine Top() override {
            constexpr float RadiusAcceleration = 8, SpinAccelration = 10;
            constexpr int Time = 180;
            ManualControl = true;
            // The radius starts at the bullet's real distance, 1 unit as fired by FireAt, so there
            // is no jump on the first tick.
            float radius = Vector2::Distance(centerPoint, Position), angle = startAngle, spinSpeed = 0;
            for (int tick = 0; tick < Time; ++tick) {
                // Speed serves here as the growth of the radius, and both rates rise each tick.
                // From speed 5, a bullet moves about 51 units outwards in its 180 ticks and turns
                // by about 45 degrees.
                Speed += RadiusAcceleration / 60;
                spinSpeed += SpinAccelration / 60;
                radius += Speed / 60;
                angle += spinSpeed / 60;
                Position = centerPoint + DegreesToVector(angle, radius);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        Vector2 centerPoint;
        float startAngle;
    };

    Routine Top() override {
        constexpr int NumBullets = 36, NumHardBullets = 12;
        EndOnBlank = true;
        float start = RandomAngle();
        for (int i = 0; i < NumBullets; ++i) FireAt(SubdivideCircle(start, NumBullets, i), IsHard() ? 8 : 5);
        // The extra bullets start slower than the hard ring's 8 but gain speed at the same rate,
        // so they keep falling behind it and fill the room inside.
        for (int i = 0; IsHard() && i < NumHardBullets; ++i) {
            float angle = RandomAngle();
            FireAt(angle, Random::Range(3.0f, 5.0f));
        }
        co_await Wait(90);
    }

private:
    bool IsHard() const;
    // Position here is the script's own and becomes the centre, while the bullet itself starts 1
    // unit away from it.
    void FireAt(float angle, float speed) {
        Fire(Offset(1, 0, angle), Absolute(angle), speed, New<SpinningBullet>(Position, angle, IsHard()));
    }
};
struct ZivudaZivaSlamHard1 : ZivudaZivaSlam1 {};

CLASS(ZivudaZivaSlam1, Script);
CLASS(ZivudaZivaSlamHard1, ZivudaZivaSlam1);

bool ZivudaZivaSlam1::IsHard() const { return Is<ZivudaZivaSlamHard1>(this); }

// Rings spiral out, hold, and rush back to where they came from.
struct ZivudaZivaSuck1 : Script {
    // Bullets and script both count to this tick, so the stray shots begin only when the rush
    // does.
    static constexpr int kRushTick = 110;

    class SuckBullet : public Bullet {
    public:
        SuckBullet(Vector2 centerPoint, float startAngle, int i)
            : Bullet("suck"), m_centerPoint(centerPoint), m_startAngle(startAngle), m_index(i) {}

        Routine Top() override {
            ManualControl = true;
            float radius = StartRadius, angle = m_startAngle;
            // A bullet of ring n goes through n - 1 stages, each 1 unit outwards and 10 degrees
            // round. Ring 19 ends at radius 19, half a turn from its start; rings 0 and 1 stay at
            // radius 1.
            for (int ring = 1; ring < m_index; ++ring) {
                // The stages take 12, 10, 8, 6 and then 4 ticks each, so ring 19 arrives after 92.
                // Each further ring adds 4; from ring 24 on, bullets would arrive after kRushTick
                // and rush late.
                int steps = std::max(4, 14 - 2 * ring);
                for (int step = 0; step < steps; ++step) {
                    radius += RadiusPerRing / steps;
                    angle += AngleDeltaPerRing / steps;
                    Position = m_centerPoint + DegreesToVector(angle, radius);
                    co_await Wait(1);
                }
            }
            constexpr int kTellTime = 60;
            // Rings up to 8 are in place by tick 50 and give their warning together. The outer
            // ones arrive later, skip this wait and give it at once.
            if (kRushTick - Tick > kTellTime) co_await Wait(kRushTick - Tick - kTellTime);
            if (Projectile) Projectile->spriteAnimator()->Play("enemy_projectile_small_fire_tell");
            // Whatever the path took, this brings all rings to the same tick.
            if (Tick < kRushTick) co_await Wait(kRushTick - Tick);
            co_await Rush();
        }

    private:
        Routine Rush() {
            constexpr int kLifetime = 240, kSpeedingTime = 40;
            // The way home is measured before manual control ends, from the place the spiral left
            // the bullet in.
            Vector2 toCenter = m_centerPoint - Position;
            float distance = toCenter.Magnitude();
            Direction = ToAngle(toCenter);
            ManualControl = false;
            for (int tick = 0; tick < kLifetime; ++tick) {
                if (tick < kSpeedingTime) Speed += 0.2f;
                // The distance is counted down from the speed, not measured anew, so a bullet
                // can't miss the centre and fly on past it. Those at radius 1 vanish on the first
                // pass.
                distance -= Speed / 60;
                if (distance < 2) break;
                co_await Wait(1);
            }
            Vanish();
        }

        Vector2 m_centerPoint;
        float m_startAngle;
        int m_index;
    };

    Routine Top() override {
        EndOnBlank = true;
        float start = RandomAngle();
        for (int ring = 0; ring < NumBulletRings; ++ring) {
            for (int i = 0; i < BulletsPerRing; ++i) {
                float angle = SubdivideCircle(start, BulletsPerRing, i);
                // No speed is given, since the bullet places itself until the rush. All rings use
                // the same six angles, so their spirals form six arms.
                Fire(Offset::OverridePosition(Position + DegreesToVector(angle, StartRadius)), Absolute(angle),
                     New<SuckBullet>(Position, angle, ring));
            }
        }
        co_await Wait(kRushTick);
        // Fires at 140, 120 and so on down to 0, eight strays in 160 ticks, which fly outwards
        // against the rush.
        for (int ticksLeft = 159; ticksLeft >= 0; --ticksLeft) {
            if (ticksLeft % 20 == 0) {
                float angle = RandomAngle();
                Fire(Offset(StartRadius, 0, angle), Absolute(angle), 7, New<Bullet>("suck"));
            }
            co_await Wait(1);
        }
    }

private:
    static constexpr int NumBulletRings = 20, BulletsPerRing = 6;
    static constexpr float AngleDeltaPerRing = 10, StartRadius = 1, RadiusPerRing = 1;
};
CLASS(ZivudaZivaSuck1, Script);
