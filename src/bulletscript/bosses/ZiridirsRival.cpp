/*
 * Fires the knight's magic volleys and draws shields and a sword out of bullets. The drawings are
 * lists of strokes; each stroke spreads its bullets evenly, and each bullet then moves itself
 * relative to a common origin or by a common offset, so the figure holds together without anything
 * steering it as a whole. The thrown shields also share a small object through which one bullet
 * tells the others to fly off. The second versions of the attacks reuse the first ones with other
 * counts and timing.
 */
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/Bullet.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"

using namespace Orvik::BulletScript;

// The knight who would like to be the first one.

// Arrowheads, and a fan between them.
class ZiridirsRivalMagic1 : public Script {
public:
    explicit ZiridirsRivalMagic1(int numTimes = 4, int pause = 60) : m_numTimes(numTimes), m_pause(pause) {}

    Routine Top() override {
        constexpr int NumBulletsMainWave = 16;
        constexpr float kSweep = 60;
        co_await Wait(30);
        for (int i = 0; i < m_numTimes; ++i) {
            // One aim serves the whole round, so the three clusters and the fan stay in line even
            // if the player moves.
            const float aim = GetAimDirection(1, 12);
            FireCluster(aim);
            co_await Wait(10);
            for (int j = 0; j < NumBulletsMainWave; ++j) {
                const float aside = SubdivideArc(-kSweep / 2, kSweep, NumBulletsMainWave, j);
                Fire(Offset(0.5f, 0, aside + Direction), Absolute(aim + aside), 9, New<Bullet>("", true));
            }
            // Starts in the same tick as the fan and outruns it at 11 against 9. The last cluster
            // starts ten ticks later, when the fan is 1.5 units ahead, and draws level after some
            // 45 ticks.
            FireCluster(aim);
            co_await Wait(10);
            FireCluster(aim);
            co_await Wait(m_pause);
        }
    }

private:
    void FireCluster(float aim) {
        // The tip comes first, then two pairs further back and further out, drawn for a flight
        // along x. Offset turns them by the aim.
        static constexpr Vector2 kPlaces[] = {{0.5f, 0}, {0.25f, 0.3f}, {0.25f, -0.3f}, {0, 0.4f}, {0, -0.4f}};
        if (BulletBank()) Audio::Post("Play_ENM_cannonarmor_blast_01", BulletBank()->gameObject());
        for (Vector2 place : kPlaces) Fire(Offset(place, aim), Absolute(aim), 11);
    }

    int m_numTimes, m_pause;
};
CLASS(ZiridirsRivalMagic1, Script);

struct ZiridirsRivalMagic2 : ZiridirsRivalMagic1 {
    ZiridirsRivalMagic2() : ZiridirsRivalMagic1(3, 40) {}
};
CLASS(ZiridirsRivalMagic2, ZiridirsRivalMagic1);

namespace {
// A straight part of a drawing that is made of bullets.
struct Stroke {
    Vector2 start, end;
    int bullets;

    Vector2 Place(int i) const {
        // Both ends get a bullet: the four of the blade, from -1.5 to 1.5, stand at -0.75, -0.25,
        // 0.25 and 0.75 once halved. A single bullet goes to the middle, which also avoids a
        // division by zero.
        const float part = bullets > 1 ? static_cast<float>(i) / static_cast<float>(bullets - 1) : 0.5f;
        return Vector2::Lerp(start, end, part) / 2;
    }
};
}  // namespace

// The outline of a shield that grows over everything, and a sword that spins out of it.
class ZiridirsRivalShieldSlam1 : public Script {
public:
    class ExpandingBullet : public Bullet {
    public:
        explicit ExpandingBullet(Vector2 origin) : Bullet("shield", true), m_origin(origin) {}

        Routine Top() override {
            constexpr float kGrowth = 0.3f;
            const Vector2 offset = Position - m_origin;
            ManualControl = true;
            for (int i = 1; i <= 180; ++i) {
                // Scales the first offset from a fixed origin, so the outline keeps its form: 1.3
                // times as large at i = 1, 55 times at i = 180.
                Position = m_origin + offset * (1 + kGrowth * static_cast<float>(i));
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        Vector2 m_origin;
    };

    class SpinningBullet : public Bullet {
    public:
        SpinningBullet(Vector2 origin, float rotationSign)
            : Bullet("sword", true), m_origin(origin), m_rotationSign(rotationSign) {}

        Routine Top() override {
            constexpr float RotationSpeed = 8;
            // Set here because Fire is given no speed. FireSword aims with the same 9, so the two
            // numbers must change together.
            Speed = 9;
            ManualControl = true;
            const Vector2 offset = m_origin - Position;
            Vector2 center = m_origin;
            for (int i = 1; i <= 120; ++i) {
                UpdateVelocity();
                center += Velocity / 60;
                // Turned from the first offset each time, so no rounding errors add up. At 8
                // degrees a tick, one turn takes 45 ticks.
                Position = center + Vector2Extensions::Rotate(offset, m_rotationSign * RotationSpeed * i);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        Vector2 m_origin;
        float m_rotationSign;
    };

    Routine Top() override {
        EndOnBlank = true;
        FireShield();
        FireSword();
        co_await Wait(60);
    }

protected:
    void FireShield() {
        static constexpr Stroke kOutline[] = {
            {{-0.6f, -1}, {0.6f, -1}, 10},       {{-0.7f, -1}, {-0.8f, -0.9f}, 3},  {{0.7f, -1}, {0.8f, -0.9f}, 3},
            {{-0.8f, -0.9f}, {-0.8f, 0.2f}, 12}, {{0.8f, -0.9f}, {0.8f, 0.2f}, 12}, {{-0.8f, 0.2f}, {-0.15f, 1}, 10},
            {{0.8f, 0.2f}, {0.15f, 1}, 10},      {{-0.15f, 1}, {0.15f, 1}, 5},
        };
        for (const Stroke& stroke : kOutline) {
            for (int i = 0; i < stroke.bullets; ++i) {
                const Vector2 place = stroke.Place(i);
                Fire(Offset(place), Absolute(Vector2Extensions::ToAngle(place)), New<ExpandingBullet>(Position));
            }
        }
    }

    // It spins away from him towards the side of the player.
    void FireSword() {
        static constexpr Stroke kBlade[] = {{{0, -1.5f}, {0, 1.5f}, 4}, {{-0.6f, -0.4f}, {0.6f, -0.4f}, 2}};
        // An aim less than 90 degrees from 0 means that the player is on the right, and gives a
        // negative turn.
        const float sign = OrvikMathCollege::AbsAngleBetween(0, AimDirection()) < 90 ? -1 : 1;
        const float aim = GetAimDirection(1, 9);
        for (const Stroke& stroke : kBlade)
            for (int i = 0; i < stroke.bullets; ++i)
                Fire(Offset(stroke.Place(i)), Absolute(aim), New<SpinningBullet>(Position, sign));
    }
};
CLASS(ZiridirsRivalShieldSlam1, Script);

struct ZiridirsRivalShieldSlam2 : ZiridirsRivalShieldSlam1 {
    Routine Top() override {
        EndOnBlank = true;
        FireShield();
        FireSword();
        co_await Wait(40);
        FireSword();
        co_await Wait(20);
    }
};
CLASS(ZiridirsRivalShieldSlam2, ZiridirsRivalShieldSlam1);

// Shields glide to where they are in the way, and stay. He rides through them himself, and they fly off.
struct ZiridirsRivalShieldThrow1 : Script {
    // What the bullets of one shield know of each other.
    struct Shield : Object {
        // The first bullet that notices the rush sets this, and the rest of the shield follows at
        // its next check, even where the knight is out of reach.
        bool isRiddenDown = false;
    };

    class ShieldBullet : public Bullet {
    public:
        ShieldBullet(Vector2 endOffset, Ref<Shield> shield)
            : Bullet("shield", true), m_endOffset(endOffset), m_shield(std::move(shield)) {}

        Routine Top() override {
            constexpr int WaitTime = 70, TravelTime = 90, HoldTime = 480;
            ManualControl = true;
            co_await Wait(WaitTime);
            // Read after the wait. All bullets of a shield get the same offset, so it keeps its
            // form on the way.
            const Vector2 start = Position, end = Position + m_endOffset;
            for (int i = 1; i <= TravelTime; ++i) {
                const float part = static_cast<float>(i) / TravelTime;
                Position = {Mathf::SmoothStep(start.x, end.x, part), Mathf::SmoothStep(start.y, end.y, part)};
                co_await Wait(1);
            }
            for (int i = 0; i < HoldTime; ++i) {
                m_shield->isRiddenDown |= IsKnightRushingHere();
                // Leaves Top for good, so the Vanish below is not reached; FlyOff has its own.
                if (m_shield->isRiddenDown) co_return co_await FlyOff();
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        const AIActor* Knight() const { return BulletBank() ? BulletBank()->aiActor() : nullptr; }

        // By what he wants: a partner's copy of him is led along.
        bool IsKnightRushingHere() const {
            constexpr float kReach = 2.4f, kRush = 6;
            const AIActor* knight = Knight();
            return knight && knight->BehaviorVelocity.Magnitude() > kRush &&
                   Vector2::Distance(knight->specRigidbody()->UnitCenter(), Position) < kReach;
        }

        Routine FlyOff() {
            constexpr float kSpeed = 8;
            // Hands the movement back to Direction and Speed. Without a knight the direction from
            // firing remains, which points outward from the middle of the shield.
            ManualControl = false;
            if (const AIActor* knight = Knight())
                Direction = Vector2Extensions::ToAngle(Position - knight->specRigidbody()->UnitCenter());
            Speed = kSpeed;
            co_await Wait(300);
            Vanish();
        }

        Vector2 m_endOffset;
        Ref<Shield> m_shield;
    };

    Routine Top() override {
        constexpr float kMargin = 2;
        EndOnBlank = true;
        const AIActor* knight = BulletBank() ? BulletBank()->aiActor() : nullptr;
        if (!knight) co_return;
        const CellArea& area = *knight->parentRoom->area;
        const Vector2 min = area.UnitBottomLeft() + Vector2(kMargin, kMargin);
        const Vector2 max = area.UnitTopRight() - Vector2(kMargin, kMargin);
        const float middle = area.UnitCenter().x;
        // In a room from x = 0 to 30, the left goal lies between 2 and 13 and the right one
        // between 17 and 28. A room less than 8 wide would turn these ranges inside out.
        const Vector2 left(Random::Range(min.x, middle - kMargin), Random::Range(min.y, max.y));
        const Vector2 right(Random::Range(middle + kMargin, max.x), Random::Range(min.y, max.y));
        // One goal is the place of firing itself, with an offset of zero. The player's place is
        // taken now and not followed while the shield waits and glides.
        for (Vector2 goal : {left, Position, right, BulletManager->PlayerPosition()}) FireShield(goal - Position);
        // The 70 ticks of waiting and 90 of travel of a ShieldBullet.
        co_await Wait(160);
    }

private:
    // Twice as large as that of the slam, and upside down.
    void FireShield(Vector2 endOffset) {
        static constexpr Stroke kOutline[] = {
            {{-0.5f, -1}, {0.5f, -1}, 4},    {{-0.8f, -0.7f}, {-0.8f, 0.2f}, 4}, {{0.8f, -0.7f}, {0.8f, 0.2f}, 4},
            {{-0.8f, 0.2f}, {-0.15f, 1}, 4}, {{0.8f, 0.2f}, {0.15f, 1}, 4},
        };
        // Place has already halved the numbers, so 4 doubles them: the widest points stand 1.6 to
        // each side.
        constexpr float kSize = 4;
        // Made anew in each call, so riding down one shield leaves the other three in place.
        const auto shield = New<Shield>();
        for (const Stroke& stroke : kOutline) {
            for (int i = 0; i < stroke.bullets; ++i) {
                const Vector2 place(stroke.Place(i).x, -stroke.Place(i).y);
                Fire(Offset(place * kSize), Absolute(Vector2Extensions::ToAngle(place)),
                     New<ShieldBullet>(endOffset, shield));
            }
        }
    }
};
CLASS(ZiridirsRivalShieldThrow1, Script);
