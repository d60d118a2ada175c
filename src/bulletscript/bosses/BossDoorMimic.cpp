/*
 * Holds attack patterns that share one plan: a script's Top fires bullets with waits between, and
 * the bullet classes look after their own movement from then on. The scripts decide the angles,
 * the places and the rhythm, while the bullets bend, pulse, drift or stand still before they rush.
 * FireRing serves two of the scripts, and the snakes and wind bullets come from elsewhere.
 */
#include "bulletscript/WindBullet.h"
#include "bulletscript/bosses/SnakeBullet.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The door that bites.

// A ring that bends back on itself.
struct BossDoorMimicBurst1 : Script {
    class SpinBullet : public Bullet {
    public:
        SpinBullet() : Bullet("teleport_burst") {}

        Routine Top() override {
            // Just under half a circle, so the shortest turn has a clear side and all the bullets
            // bend the same way, by about one degree a tick.
            ChangeDirection(Relative(179), 180);
            ChangeSpeed(10, 180);
            co_await Wait(600);
            Vanish();
        }
    };

    Routine Top() override {
        constexpr int NumBullets = 36;
        for (int i = 0; i < NumBullets; ++i) Fire(Absolute(10 * static_cast<float>(i) - 60), 6, New<SpinBullet>());
        co_await Wait(30);
    }
};
CLASS(BossDoorMimicBurst1, Script);

// Rings that the wind carries away, each the other way.
struct BossDoorMimicBurst2 : Script {
    Routine Top() override {
        constexpr int NumBursts = 5;
        float drift = RandomAngle();
        for (int burst = 0; burst < NumBursts; ++burst) {
            FireRing(drift, 36);
            // The next ring drifts the opposite way, give or take 60 degrees: after 0 it is
            // somewhere from 120 to 240.
            drift += 180 + Random::Range(-60.0f, 60.0f);
            co_await Wait(90);
        }
        co_await Wait(75);
    }

protected:
    void FireRing(float drift, int numBullets) {
        const float start = RandomAngle();
        // Every bullet of a ring gets the same wind, so the ring is carried off as a whole.
        for (int i = 0; i < numBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, numBullets, i)), 8, New<WindBullet>(DegreesToVector(drift, 4)));
    }
};
CLASS(BossDoorMimicBurst2, Script);

// One of them: it leaps, and sends the next from there.
struct BossDoorMimicBurst3 : BossDoorMimicBurst2 {
    Routine Top() override {
        FireRing(RandomAngle(), 24);
        // Nothing is left to wait for after the one ring, so an empty routine will do.
        return {};
    }
};
CLASS(BossDoorMimicBurst3, BossDoorMimicBurst2);

// Flames out of both eyes.
struct BossDoorMimicFlames1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 70;
        for (int i = 0; i < NumBullets; ++i) {
            // Even shots come from the left eye and odd ones from the right. The aim is taken anew
            // for each, from the script's own position and not from the eye.
            Fire(Offset(i % 2 == 0 ? "left eye" : "right eye"), Aim(Random::Range(-30.0f, 30.0f)), 10,
                 New<Bullet>("flame"));
            co_await Wait(5);
        }
    }
};
CLASS(BossDoorMimicFlames1, Script);

// Two rings that pulse, and snakes between them.
struct BossDoorMimicPuke1 : Script {
    class PulseBullet : public Bullet {
    public:
        explicit PulseBullet(float initialOffest) : Bullet("puke_burst"), m_initialOffest(initialOffest) {}

        Routine Top() override {
            constexpr float SinPeriod = 0.75f, SinMagnitude = 0.75f;
            constexpr int kLifetime = 600, kFadeIn = 60;
            ManualControl = true;
            // The straight flight is kept apart from the pulse; otherwise each surge would be
            // added to the one before.
            Vector2 truePosition = Position, along = DegreesToVector(Direction);
            for (int i = 0; i < kLifetime; ++i) {
                UpdateVelocity();
                truePosition += Velocity / 60;
                // The sine passes half a period in 45 ticks. FirePulse gives offsets of i / 16,
                // from 0 to just under 2, so one full wave runs round the ring of 32.
                float surge = SinMagnitude *
                              Mathf::Sin(Mathf::PI * (m_initialOffest + static_cast<float>(Tick) / 60 / SinPeriod));
                // Fades the pulse in during the first second, or bullets would jump away from
                // where they were fired.
                if (i < kFadeIn) surge *= static_cast<float>(i) / kFadeIn;
                Position = truePosition + along * surge;
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        float m_initialOffest;  // in half periods
    };

    Routine Top() override {
        constexpr int NumInitialSnakes = 8, NumLateSnakes = 6;
        constexpr float kHomingChance = 0.33f;
        float start = RandomAngle();
        FirePulse(start, false);
        // These are all fired in the same tick, so a random delay sets them apart. With a chance
        // of 0 none of them homes.
        for (int i = 0; i < NumInitialSnakes; ++i) FireSnake(Random::Range(0, 10), 0);
        co_await Wait(40);
        // The same start with half a step more: bullets are 11.25 degrees apart, and the second
        // ring lies 5.625 further on, in the gaps.
        FirePulse(start, true);
        for (int i = 0; i < NumLateSnakes; ++i) {
            FireSnake(0, kHomingChance);
            co_await Wait(10);
        }
        co_await Wait(20);
    }

private:
    void FirePulse(float start, bool isBetween) {
        constexpr int NumPulseBullets = 32;
        constexpr float PulseBulletSpeed = 4.5f;
        for (int i = 0; i < NumPulseBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, NumPulseBullets, i, 1, isBetween)), PulseBulletSpeed,
                 New<PulseBullet>(static_cast<float>(i) / 16));
    }

    void FireSnake(int delay, float homingChance) {
        constexpr int NumBulletsInSnake = 5, kTicksBetween = 3;
        constexpr float SnakeBulletSpeed = 8;
        float rotation = RandomAngle();
        // Chosen once for the whole snake, so that its pieces share one target; half of the snakes
        // lead the player.
        Vector2 target = GetPredictedTargetPosition(Random::Value() < 0.5f ? 0 : 1, SnakeBulletSpeed);
        bool shouldHome = homingChance > 0 && Random::Value() < homingChance;
        // All pieces start in one place and differ by their delay: with a delay of 4 they get 4,
        // 7, 10, 13 and 16.
        for (int i = 0; i < NumBulletsInSnake; ++i)
            Fire(Offset(0, 1, rotation), Absolute(rotation), SnakeBulletSpeed,
                 New<SnakeBullet>("puke_snake", delay + kTicksBetween * i, target, shouldHome));
    }
};
CLASS(BossDoorMimicPuke1, Script);

// Doors open around the player, one after the other, and what stands in them comes out.
struct BossDoorMimicDoorways1 : Script {
    class Guest : public Bullet {
    public:
        Guest() : Bullet("teeth_wave") {}
        Routine Top() override {
            co_await Wait(36);  // one sees where the door is
            // Guests are fired with speed 0, so they gain 0.5 a tick until they reach 12.
            ChangeSpeed(12, 24);
        }
    };

    Routine Top() override {
        constexpr int kDoors = 5, kPause = 36;
        int side = Random::Range(0, kSides);
        for (int i = 0; i < kDoors; ++i) {
            // Adds 1 to 3 sides modulo 4, which never picks the last side again: from 3, a step of
            // 2 leads to 1. Open may still change to the opposite one.
            side = (side + Random::Range(1, kSides)) % kSides;
            Open(90 * static_cast<float>(side));
            co_await Wait(kPause);
        }
    }

private:
    static constexpr int kSides = 4;

    // On this side, or on the other one where that leaves more time; nowhere if nobody could get away.
    void Open(float outwards) {
        constexpr int kGuests = 9;
        constexpr float kBetween = 0.8f, kNearest = 5, kAtLeast = 3;
        const Vector2 player = BulletManager->PlayerPosition(), along = DegreesToVector(outwards + 90, kBetween);
        float way = WayToWall(player, outwards);
        const float wayBack = WayToWall(player, outwards + 180);
        // With 2 on this side and 4 on the other, the other is taken, and 4 is enough. With 2 and
        // 2.5 no door opens at all.
        if (way < kNearest && wayBack > way) {
            way = wayBack;
            // The direction must turn too, since both the middle of the door and the way the
            // guests run come from it.
            outwards += 180;
        }
        if (way < kAtLeast) return;
        const Vector2 middle = player + DegreesToVector(outwards, way);
        for (int i = 0; i < kGuests; ++i) {
            // Counts from -4 to 4, so the row of nine is centred on the door; places inside a wall
            // are left out.
            const Vector2 place = middle + along * static_cast<float>(i - kGuests / 2);
            if (!IsPointInTile(place)) Fire(Offset::OverridePosition(place), Absolute(outwards + 180), 0, New<Guest>());
        }
    }

    static float WayToWall(Vector2 from, float direction) {
        // Looks one unit ahead, so the result ends short of the wall: if that begins at 6.2, the
        // way is 5.5. In the open it ends at 14.
        constexpr float kStep = 0.5f, kFarthest = 14, kInFront = 1;
        float way = 0;
        while (way < kFarthest && !IsPointInTile(from + DegreesToVector(direction, way + kInFront))) way += kStep;
        return way;
    }
};
CLASS(BossDoorMimicDoorways1, Script);

// Fans of teeth, the second between the first.
struct BossDoorMimicWaves1 : Script {
    Routine Top() override {
        constexpr int NumWaves = 7, NumBulletsPerWave = 5;
        constexpr float Arc = 60;
        for (int wave = 0; wave < NumWaves; ++wave) {
            bool isBetween = wave % 2 == 1;
            float start = AimDirection() - Arc / 2;
            // Even waves lie at 0, 15, 30, 45 and 60 degrees of the arc, with one shot straight at
            // the player. Odd ones lie at 7.5, 22.5, 37.5 and 52.5; a fifth would be clamped to
            // the edge.
            for (int i = 0; i < NumBulletsPerWave - (isBetween ? 1 : 0); ++i)
                Fire(Absolute(SubdivideArc(start, Arc, NumBulletsPerWave, i, isBetween)), 12,
                     New<Bullet>("teeth_wave"));
            co_await Wait(15);
        }
    }
};
CLASS(BossDoorMimicWaves1, Script);
