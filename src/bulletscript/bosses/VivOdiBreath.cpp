/*
 * Fires the dragon's breath, nose shots, wing bullets and heartbeats as series of timed shots. A
 * script's Top fires, waits some ticks with co_await and goes on, while bullets with a Top of
 * their own steer themselves once fired. Where Top has no wait it returns an empty routine, and
 * the whole volley leaves at once. The height where flames stop and the cells for the traps are
 * static, and both are set before the bullets that depend on them are fired. The sweeping breaths
 * and the first heartbeat loop without an end and run until something else stops them.
 */
#include "actors/AIAnimator.h"
#include "bulletscript/BulletLite.h"
#include "bulletscript/bosses/VivOdiRoom.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikUtility.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "modes/ChallengeManager.h"
#include "render/spkSprite.h"

using namespace Orvik::BulletScript;

// The dragon: what comes from its mouth and nose, and from below its wings.

struct VivOdiFlameBreath1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 80;
        for (int i = 0; i < NumBullets; ++i) {
            // The aim is taken anew for each flame, so the stream follows the player through its
            // 80 * 3 = 240 ticks.
            Fire(Aim(Random::Range(-20.0f, 20.0f)), 14, New<Bullet>("Breath"));
            co_await Wait(3);
        }
    }
};
CLASS(VivOdiFlameBreath1, Script);

// A broad stream with a gap in it, now on this side of the player and now on that. The flames pile up along a line.
struct VivOdiFlameBreath2 : Script {
    static constexpr int NumBullets = 120, NumWaveBullets = 12, PocketResetTime = 30;
    static constexpr float Spread = 30, PocketWidth = 5;
    // Static, so that a flame can read it without a link to its script. Runs that overlap share
    // this one height.
    static inline float StopYHeight = 0;

    class FlameBullet : public Bullet {
    public:
        FlameBullet() : Bullet("Breath") {}

        Routine Top() override {
            while (Position.y > StopYHeight) co_await Wait(1);
            // A flame that starts at or below the line slows down at once. The 60 ticks below
            // count from here and so include the 12 of slowing.
            ChangeSpeed(0.33f, 12);
            co_await Wait(60);
            Vanish();
        }
    };

    Routine Top() override {
        constexpr float kHeightInRoom = 21;
        constexpr int kTimeBetweenWaves = 40, kFirstWave = 27;
        // Must be set before the first shot, since the flames compare their height with it from
        // their first tick.
        StopYHeight = PatternRoom::CornerOf(*this).y + kHeightInRoom;
        int pocketTimer = 0;
        float pocketAngle = 0;
        int pocketSign = OrvikUtility::RandomSign();
        for (int i = 0; i < NumBullets; ++i) {
            // True for i = 27, 67 and 107, which makes three waves in the 120 shots.
            if (i % kTimeBetweenWaves == kFirstWave) FireWave();
            float angle = Random::Range(-Spread, Spread);
            // The timer starts at 29 and loses one with each later shot, so a new pocket is chosen
            // at i = 0, 30, 60 and 90. The sign flips each time, which moves the gap to the other
            // side of the aim.
            if (pocketTimer == 0) {
                pocketAngle = pocketSign * Random::Range(0.0f, Spread / 2);
                pocketSign = -pocketSign;
                pocketTimer = PocketResetTime - 1;
            } else {
                --pocketTimer;
            }
            // Angles within 5 degrees of the pocket are pushed outwards by 5, which leaves a gap
            // 10 degrees wide and thicker fire beside it. With the pocket at 10, an angle of 8
            // becomes 3 and 12 becomes 17.
            if (angle >= pocketAngle - PocketWidth && angle <= pocketAngle)
                angle -= PocketWidth;
            else if (angle > pocketAngle && angle <= pocketAngle + PocketWidth)
                angle += PocketWidth;
            Fire(Aim(angle), 14, New<FlameBullet>());
            co_await Wait(2);
        }
    }

private:
    // Spreads its flames evenly over the whole arc and takes no heed of the pocket, so a wave
    // closes the gap for a moment.
    void FireWave() {
        for (int i = 0; i < NumWaveBullets; ++i)
            Fire(Aim(SubdivideArc(-Spread, 2 * Spread, NumWaveBullets, i)), 14, New<FlameBullet>());
    }
};
CLASS(VivOdiFlameBreath2, Script);

// The sweeping head aims; the breath lasts until it is stopped.
struct VivOdiSweepFlameBreath1 : Script {
    Routine Top() override {
        while (true) {
            Fire(Relative(Random::Range(-45.0f, 45.0f)), 14, New<Bullet>("Sweep"));
            co_await Wait(1);
        }
    }
};
CLASS(VivOdiSweepFlameBreath1, Script);

struct VivOdiSweepFlameBreath2 : Script {
    Routine Top() override {
        while (true) {
            Fire(Relative(Random::Range(-45.0f, 45.0f)), 14, New<Bullet>("Sweep"));
            // On odd ticks a second flame joins in a narrower cone. It starts slowly and reaches
            // the common speed of 14 over 120 ticks, so it trails behind the others.
            if (Tick % 2 == 1) {
                DirectionValue direction = Relative(Random::Range(-15.0f, 15.0f));
                int speed = Random::Range(2, 8);
                Fire(direction, speed, New<SpeedChangingBullet>("Sweep", 14, 120));
            }
            co_await Wait(1);
        }
    }
};
CLASS(VivOdiSweepFlameBreath2, Script);

struct VivOdiFlameKnifeSpray1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 12;
        int sign = OrvikUtility::RandomSign();
        for (int i = 0; i < NumBullets; ++i) {
            // Without the random part the angle goes from -45 at i = 0 to 32 at i = 11. The sign
            // mirrors the whole sweep, so it may start on either side.
            Fire(Relative(sign * (7 * i - 45 + Random::Range(-5, 5))), 12);
            co_await Wait(2);
        }
    }
};
CLASS(VivOdiFlameKnifeSpray1, Script);

struct VivOdiBigNoseShot : Script {
    Routine Top() override {
        for (float angle : {-90, -110, -130, -70, -50}) Fire(Absolute(angle), 6, New<Bullet>("homing"));
        // These four angles lie midway between the five above and make a fan with steps of 10
        // degrees from -130 to -50.
        if (ChallengeManager::CHALLENGE_MODE_ACTIVE)
            for (float angle : {-60, -80, -100, -120}) Fire(Absolute(angle), 6, New<Bullet>("homing"));
        return {};
    }
};
CLASS(VivOdiBigNoseShot, Script);

// Sends its young out, which hover over the room and shoot for some time.
struct VivOdiBigNoseShot2 : Script {
    int NumTraps = 5;
    static inline PatternRoom::ScatteredCells s_cells;

    class EnemyBullet : public Bullet {
    public:
        static constexpr int StartShootDelay = 60, MinShootTime = 45, MaxShootTime = 90;
        static constexpr int LifeTimeMin = 480, LifeTimeMax = 600;

        explicit EnemyBullet(Vector2 goalPos) : Bullet("homing"), m_goalPos(goalPos) {}

        Routine Top() override {
            constexpr int kTellTime = 30;
            // From here on the routine sets Position itself, so the bullet's speed serves just to
            // work out the travel time.
            ManualControl = true;
            const Vector2 start = Position;
            // In ticks, with speed in units per second: 20 units at speed 8 take 20 / 8 * 60 =
            // 150. With a distance of zero the travel loop is skipped, and so is its division by
            // travelTime.
            const int travelTime = static_cast<int>(Vector2::Distance(start, m_goalPos) / Speed * 60);
            const int lifeTime = Random::Range(LifeTimeMin, LifeTimeMax);
            // Counted on Tick, as the lifetime is, so both run during the flight too. A trap that
            // flies for longer than this shoots as soon as it arrives.
            int nextShot = StartShootDelay + Random::Range(MinShootTime, MaxShootTime);
            m_animator = Projectile ? Projectile->sprite()->GetComponent<AIAnimator>() : nullptr;
            for (int i = 0; i < travelTime; ++i) {
                Position = start + (m_goalPos - start) * (i / static_cast<float>(travelTime));
                Face(-90);
                co_await Wait(1);
            }
            // Checked between shots, so an attack begun just before the end is still carried out.
            while (Tick < lifeTime) {
                if (Tick >= nextShot) {
                    if (m_animator) m_animator->PlayUntilFinished("attack");
                    // The animation gives 30 ticks of warning. The aim is taken after them, so the
                    // shot goes to where the player is by then.
                    co_await Wait(kTellTime);
                    Fire(Aim(), 12);
                    nextShot = Tick + Random::Range(MinShootTime, MaxShootTime);
                }
                Face(AimDirection());
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        void Face(float angle) const {
            if (m_animator) m_animator->SetFacingDirection(angle);
        }

        Vector2 m_goalPos;
        Ref<AIAnimator> m_animator;
    };

    Routine Top() override {
        constexpr Vector2 kCorner(1, 20), kSize(34, 11);
        const Vector2 corner = PatternRoom::CornerOf(*this) + kCorner;
        // The cells must be shuffled before points are drawn from them. No wait comes between, so
        // another run can't reshuffle the shared cells halfway. Each cell measures 34 / 5 = 6.8 by
        // 11 / 5 = 2.2.
        s_cells.Shuffle(NumTraps);
        for (int i = 0; i < NumTraps; ++i)
            Fire(Absolute(-90), 8, New<EnemyBullet>(corner + s_cells.RandomPointIn(i, kSize / NumTraps)));
        return {};
    }
};
CLASS(VivOdiBigNoseShot2, Script);
WORLD_STATIC(VivOdiBigNoseShot2::s_cells);

// The wings blow bullets down both sides of the room, and then across it.
struct VivOdiWingFlap1 : Script {
    class WindProjectile : public Bullet {
    public:
        explicit WindProjectile(float sign) : m_sign(sign) {}

        Routine Top() override {
            // The random wait spreads the turns over many heights: at speed 12 a bullet has fallen
            // about 12 to 25 units by then.
            co_await Wait(Random::Range(60, 126));
            // Sign 1 gives 0 degrees, to the right, and sign -1 gives -180, to the left.
            ChangeDirection(Absolute(m_sign * 90 - 90), 30);
        }

    private:
        float m_sign;  // 1 on the left side, where they turn to the right
    };

    Routine Top() override {
        constexpr int NumBullets = 30;
        EndOnBlank = true;
        for (int i = 0; i < NumBullets; ++i) {
            for (float sign : {1, -1}) {
                // Sign 1 gives -17 to -12, along the left wall, and sign -1 mirrors that to the
                // right wall.
                const float x = sign * (-17 + Random::Range(0.0f, 5.0f));
                Fire(Offset(x, 18), Absolute(-90), 12, New<WindProjectile>(sign));
            }
            co_await Wait(8);
        }
        co_await Wait(60);
    }
};
CLASS(VivOdiWingFlap1, Script);

// The ceiling comes down on those who keep too near to the top of the room.
struct VivOdiAntiJetpack1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 30, NumLines = 4;
        constexpr float RoomHalfWidth = 17.5f;
        EndOnBlank = true;
        for (int line = 0; line < NumLines; ++line) {
            const bool isOdd = line % 2 == 1;
            // Odd lines sit in the gaps of the even ones, and 30 bullets have 29 gaps, so the bool
            // takes one off the count.
            for (int i = 0; i < NumBullets - isOdd; ++i) {
                const float x = SubdivideRange(-RoomHalfWidth, RoomHalfWidth, NumBullets, i, isOdd);
                Fire(Offset(x, 18), Absolute(-90), 8, New<SpeedChangingBullet>(9, 90, 60 - 6 * line));
            }
            co_await Wait(10);
        }
        co_await Wait(80);
    }
};
CLASS(VivOdiAntiJetpack1, Script);

struct VivOdiHeart : Script {
protected:
    static constexpr int kFirst = 20;

    // Leaves a wait after the second beat too, so a caller that adds a rest gets both together.
    Routine BeatTwice() {
        constexpr int kBullets = 19, kBeat = 13;
        constexpr float kFrom = -170, kSweep = 160;
        for (bool isBetween : {false, true}) {
            PostTonwellEvent("Play_BOSS_heartbeat_01");
            // The second beat fires 18 bullets into the gaps between the first 19, so a spot that
            // was free in the first isn't free in the second.
            for (int i = 0; i < kBullets - (isBetween ? 1 : 0); ++i)
                Fire(Absolute(SubdivideArc(kFrom, kSweep, kBullets, i, isBetween)), 7, New<Bullet>("default_novfx"));
            co_await Wait(kBeat);
        }
    }
};
CLASS(VivOdiHeart, Script);

// The bare heart beats, twice and then not for a while, for as long as it shows.
struct VivOdiHeartbeat1 : VivOdiHeart {
    Routine Top() override {
        constexpr int kRest = 46;
        co_await Wait(kFirst);
        // The rest stands in the loop's step and so comes after each pair. A full round takes 13 +
        // 13 + 46 = 72 ticks.
        for (;; co_await Wait(kRest)) co_await BeatTwice();
    }
};
CLASS(VivOdiHeartbeat1, VivOdiHeart);

// Once as it is hidden, so that the dragon doesn't rest until his next attack.
struct VivOdiHeartbeat2 : VivOdiHeart {
    Routine Top() override {
        co_await Wait(kFirst);
        co_await BeatTwice();
    }
};
CLASS(VivOdiHeartbeat2, VivOdiHeart);
