/*
 * Runs a pattern of orbiting bullet wheels. The main routine starts a task for each ring, then
 * ticks the wheel centres itself. A centre follows its orbit and counts how long a player stays
 * near; the bullets of its wheel read its position, that count and the tick of its last attack,
 * and move, flash and shoot by them. Debris follows orbits of its own around the same middle. When
 * the script sets its done flag or ends, each bullet draws a short random life and counts it down.
 */
#include "bulletscript/BulletLite.h"
#include "bulletscript/bosses/PatternRoom.h"
#include "bulletscript/bosses/RatBullets.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;
using namespace Vector2Extensions;
using OrvikMathCollege::DegreesToVector;

// Wheels of bullets turn about the middle of the room, three within eight, with debris between them. One that a player
// stays close to flashes and then shoots into its own centre. Angles are degrees, speeds degrees a second.
struct RazerUvevOdaSpinners1 : Script {
    static constexpr int BulletsPerCircle = 21, NearTimeForAttack = 100;
    static constexpr float CircleRadius = 5;
    static constexpr int kGlideTime = 60;  // from outside to the orbit

    // On an orbit that is reached from outside.
    struct Orbit {
        float radius, angle, speed;
        std::optional<float> initialRadiusBoost;

        // Goes on by a tick.
        Vector2 Next(int tick, float wobble = 0) {
            // Up to tick 60 only the boost shrinks and the angle stands still; after that only the
            // angle moves. With radius 7.5 and boost 12, tick 30 gives 13.5 and tick 60 gives 7.5.
            // The angle is advanced in place, so a second call in one tick would turn the piece
            // twice as far.
            float currentRadius = radius + wobble;
            if (initialRadiusBoost && tick <= kGlideTime)
                currentRadius += *initialRadiusBoost * (1 - static_cast<float>(tick) / kGlideTime);
            else
                angle += speed / 60;
            return DegreesToVector(angle, currentRadius);
        }
        // Has to agree with Next at tick 0, or the piece would jump when it first moves.
        Vector2 Start() const { return DegreesToVector(angle, radius + initialRadiusBoost.value_or(0)); }
    };

    // The centre of a wheel. It is never fired: the pattern itself moves it.
    class CircleDummy : public Bullet {
    public:
        int NearTime = 0;  // that a player has been close; below 0 the wheel rests
        int FireTick = -1;

        CircleDummy(Vector2 centerPoint, const Orbit& orbit)
            : Bullet("spinner"), m_centerPoint(centerPoint), m_orbit(orbit) {}

        Routine Top() override {
            constexpr float kNear = 5.5f;
            constexpr int kRest = 60, kForget = 2;
            ManualControl = true;
            while (true) {
                Position = m_centerPoint + m_orbit.Next(Tick);
                const bool isNear = Vector2::Distance(Position, BulletManager->PlayerPosition()) < kNear;
                // While resting, the count climbs back to 0 whether or not a player is near. From
                // there a near tick adds 1 and another takes off 2. Two attacks are thus at least
                // 160 ticks apart: 60 of rest and 100 of nearness.
                NearTime = isNear || NearTime < 0 ? NearTime + 1 : std::max(0, NearTime - kForget);
                if (NearTime >= NearTimeForAttack) {
                    // Reset before the bullets can see a count of 100; they learn of the attack
                    // from FireTick.
                    NearTime = -kRest;
                    FireTick = Tick;
                }
                co_await Wait(1);
            }
        }

    private:
        Vector2 m_centerPoint;
        Orbit m_orbit;
    };

    // They vanish one by one when the pattern is over, and at once when it is stopped.
    class SpinnerBullet : public Bullet {
    public:
        explicit SpinnerBullet(RazerUvevOdaSpinners1* parent) : Bullet("spinner"), m_parent(parent) {}

        Routine Top() override {
            ManualControl = true;
            if (Projectile) RatBullets::PassAll(*Projectile);
            while (!m_parent->Destroyed && m_remainingLife != 0) {
                constexpr int kLongestLife = 60;
                // A life of -1 means alive. The first pass after the end draws a life, each later
                // one takes 1 off, and at 0 the loop stops.
                if (m_parent->IsEnded() || m_parent->Done)
                    m_remainingLife = IsDying() ? m_remainingLife - 1 : Random::Range(0, kLongestLife);
                Move();
                co_await Wait(1);
            }
            Vanish(true);
        }

    protected:
        virtual void Move() = 0;
        bool IsDying() const { return m_remainingLife >= 0; }

        Ref<RazerUvevOdaSpinners1> m_parent;

    private:
        int m_remainingLife = -1;
    };

    class CircleBullet : public SpinnerBullet {
    public:
        CircleBullet(RazerUvevOdaSpinners1* parent, CircleDummy* circleDummy, float rotationSpeed, Vector2 offset)
            : SpinnerBullet(parent), m_circleDummy(circleDummy), m_rotationSpeed(rotationSpeed), m_offset(offset) {}

    protected:
        void Move() override {
            // The wheel spins by turning the offset, 0.75 degrees a tick for 45 a second, and
            // travels by adding it to the centre anew.
            m_offset = Rotate(m_offset, m_rotationSpeed / 60);
            Position = m_circleDummy->Position + m_offset;
            // The exchange stores the new tick and hands back the old one, so this is true in just
            // one pass after each attack.
            const bool isAttack = std::exchange(m_lastFireTick, m_circleDummy->FireTick) != m_circleDummy->FireTick;
            if (isAttack && !IsDying()) Attack();
            Warn(!IsDying() && m_circleDummy->NearTime >= NearTimeForAttack - kWarningTime);
        }

    private:
        static constexpr int kWarningTime = 30;

        // What it fires ends in the centre.
        void Attack() {
            constexpr int kFlightTime = 30;
            // The direction is fixed by where the centre is in this tick. The speed follows from
            // the way: 5 units in 30 ticks are 10 units a second.
            const Vector2 way = m_circleDummy->Position - Position;
            auto bullet = New<TimedBullet>(kFlightTime);
            Fire(Absolute(ToAngle(way)), way.Magnitude() * 60 / kFlightTime, bullet);
            if (bullet->Projectile) bullet->Projectile->IgnoreTileCollisionsFor(1);
        }

        // All bullets of a wheel flash together.
        void Warn(bool isWarning) {
            spkSpriteAnimator* animator = Projectile ? Projectile->spriteAnimator() : nullptr;
            // Without an animator the flag is left alone, so a later call can still start the
            // flash. With one, only a change gets past this line.
            if (!animator || std::exchange(m_isWarning, isWarning) == isWarning) return;
            if (!isWarning) return animator->StopAndResetFrameToDefault();
            // Starts at the frame that the wheel's shared count stands for, not at 0: a count of
            // 90 is 1.5 seconds, the middle of a clip of one second.
            if (spkSpriteAnimationClip* clip = animator->DefaultClip())
                animator->PlayFrom(clip,
                                   std::fmod(static_cast<float>(m_circleDummy->NearTime) / 60, clip->BaseClipLength()));
        }

        Ref<CircleDummy> m_circleDummy;
        float m_rotationSpeed;
        Vector2 m_offset;
        int m_lastFireTick = -1;
        bool m_isWarning = false;
    };

    // Its orbit swells and shrinks.
    class OrbitBullet : public SpinnerBullet {
    public:
        OrbitBullet(RazerUvevOdaSpinners1* parent, const Orbit& orbit) : SpinnerBullet(parent), m_orbit(orbit) {}

    protected:
        void Move() override {
            constexpr float kHalfPeriod = 30, kWobble = 0.25f;
            // Rises for 30 ticks and falls for 30: the radius is 0.25 below its mean at tick 0 and
            // 0.25 above it at tick 30.
            const float part = Mathf::PingPong(static_cast<float>(Tick), kHalfPeriod) / kHalfPeriod;
            Position = m_parent->CenterPoint + m_orbit.Next(Tick, Mathf::SmoothStep(-kWobble, kWobble, part));
        }

    private:
        Orbit m_orbit;
    };

    Vector2 CenterPoint;
    bool Done = false;

    Routine Top() override {
        constexpr float kAboveMiddle = 4.5f;
        constexpr int kDuration = 960, kDyingTime = 60;
        const RoomHandler* room = PatternRoom::RoomOf(*this);
        if (!room) co_return;
        co_await Wait(30);
        EndOnBlank = true;
        // Needed before the tasks start, since they measure their spawn places from it.
        CenterPoint = room->area->UnitCenter() + Vector2(0, kAboveMiddle);
        m_circleDummies.clear();
        StartTask(SpawnInnerRing());
        StartTask(SpawnOuterRing());
        for (int i = 0; i < kDuration; ++i) {
            for (CircleDummy* dummy : m_circleDummies) dummy->DoTick();
            // The 60 passes that remain keep the centres moving while the bullets count down their
            // lives.
            if (i == kDuration - kDyingTime) Done = true;
            co_await Wait(1);
        }
    }

private:
    static constexpr float kInitialRadiusBoost = 12;

    // Where a piece of debris is: from the inner edge of its circle, 0, to the outer one, 1, and beyond.
    struct Debris {
        float t, deltaAngle;
    };

    void SpawnCircle(const Orbit& orbit, float rotationSpeed) {
        const Vector2 center = CenterPoint + orbit.Start();
        auto dummy = New<CircleDummy>(CenterPoint, orbit);
        // Nothing fires the centre, so it gets its place and manager by hand before Initialize;
        // its routine asks the manager for the player.
        dummy->Position = center;
        dummy->BulletManager = BulletManager;
        dummy->Initialize();
        m_circleDummies.push_back(dummy);
        for (int i = 0; i < BulletsPerCircle; ++i) {
            const Vector2 offset = DegreesToVector(SubdivideCircle(0, BulletsPerCircle, i), CircleRadius);
            Fire(Offset::OverridePosition(center + offset), New<CircleBullet>(this, dummy, rotationSpeed, offset));
        }
    }

    void SpawnCircleDebris(Orbit orbit, std::span<const Debris> debris) {
        for (auto [t, deltaAngle] : debris) {
            Orbit own = orbit;
            // Spreads t over the wheel's width of 10 units: 0 gives 5 less than the orbit's
            // radius, 0.5 the radius itself and 1.5 gives 10 more.
            own.radius += CircleRadius * (2 * t - 1);
            own.angle += deltaAngle;
            Fire(Offset::OverridePosition(CenterPoint + own.Start()), New<OrbitBullet>(this, own));
        }
    }

    Routine SpawnInnerRing() {
        static constexpr int kSpinTime = 500, kCircles = 3;
        // One turn in 500 ticks is 0.72 degrees a tick. The wheels start at the top 166 ticks
        // apart, so they end up about 119.5 degrees from one another.
        static constexpr float kRadius = 7.5f, kOrbitSpeed = 360 * 60.0f / kSpinTime, kTop = 90;
        static constexpr Debris kStill[] = {{0.35f, 50},  {0.37f, 40},  {0.31f, 30},  {0.23f, 20},
                                            {0.27f, 10},  {0.29f, 0},   {0.27f, -10}, {0.23f, -20},
                                            {0.31f, -30}, {0.37f, -40}, {0.35f, -50}};
        static constexpr Debris kMoving[] = {{0.95f, -50}, {0.95f, -30}, {0.95f, 30}, {0.95f, 50},
                                             {0.78f, -40}, {0.78f, 60},  {0.78f, 40}, {0.6f, -50},
                                             {0.6f, 50},   {0.45f, 60},  {0.25f, 60}};
        // With speed 0 this debris glides in and then stays within 50 degrees of the top.
        SpawnCircleDebris({kRadius, kTop, 0, kInitialRadiusBoost}, kStill);
        for (int i = 0; i < kCircles; ++i) {
            const Orbit orbit{kRadius, kTop, kOrbitSpeed, kInitialRadiusBoost};
            SpawnCircle(orbit, -45);
            SpawnCircleDebris(orbit, kMoving);
            co_await Wait(kSpinTime / kCircles);
        }
    }

    Routine SpawnOuterRing() {
        static constexpr int kCircles = 8;
        static constexpr float kRadius = 18.5f, kOrbitSpeed = -19.636362f;
        // The wheels stand 45 degrees apart, so a piece at 22.5 lies halfway to the next one.
        static constexpr Debris kDebris[] = {{0, -17.5f},    {0, 17.5f},      {0.15f, 22.5f}, {0.3f, 22.5f},
                                             {0.45f, 22.5f}, {0.6f, 22.5f},   {0.75f, -19},   {0.75f, 19},
                                             {0.9f, 22.5f},  {1.05f, -17.5f}, {1.05f, 17.5f}, {1.2f, 22.5f},
                                             {1.2f, 0},      {1.35f, -15},    {1.35f, 15},    {1.5f, 22.5f}};
        for (int i = 0; i < kCircles; ++i) {
            const Orbit orbit{kRadius, 360.0f / kCircles * static_cast<float>(i), kOrbitSpeed, kInitialRadiusBoost};
            SpawnCircle(orbit, 45);
            SpawnCircleDebris(orbit, kDebris);
        }
        // All eight wheels are fired before this; a function needs such a co_await to be a
        // coroutine.
        co_await Wait(1);
    }

    std::vector<Ref<CircleDummy>> m_circleDummies;
};
CLASS(RazerUvevOdaSpinners1, Script);
