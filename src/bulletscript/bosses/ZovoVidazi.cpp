/*
 * Bullet patterns for one boss, each a Script whose Top fires bullets and counts time with
 * co_await Wait. Bullets with a course of their own have a Top too, which runs beside the
 * script's; the two share no state, so wherever they must act together, the tick counts on both
 * sides have to agree. The two hand sprays use one set of angles, and the three sweeps one base
 * class that is told which sides to use.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/Bullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;

// The high priest.

// Two rings that tremble about him, and burst outwards while others hunt.
struct ZovoVidaziAmuletPulses1 : Script {
    class VibratingBullet : public Bullet {
    public:
        VibratingBullet() : Bullet("amuletRing") {}

        Routine Top() override {
            constexpr int kRounds = 20, kHalfRound = 10;
            Speed = 1;
            co_await Wait(1);
            // A round lasts 20 ticks: rest ticks one way, 10 back, and the 10 - rest that were
            // left of the first way, so the bullet ends each round where it began it. The random
            // rest keeps the bullets from trembling in step. Three half turns leave it reversed,
            // and only an even number of rounds, as here with 20, has it face outwards again for
            // the burst.
            for (int i = 0; i < kRounds; ++i) {
                const int rest = Random::Range(1, kHalfRound + 1);
                co_await Wait(rest);
                Direction += 180;
                co_await Wait(kHalfRound);
                Direction -= 180;
                co_await Wait(kHalfRound - rest);
                Direction += 180;
            }
            Speed = 12;
            co_await Wait(90);
            Vanish();
        }
    };

    Routine Top() override {
        constexpr int NumBullets = 25, kHunters = 12;
        for (auto [radius, shift] : {std::pair(2.5f, 0.0f), std::pair(3.25f, 0.5f)}) {
            for (int i = 0; i < NumBullets; ++i) {
                // Neighbours are 14.4 degrees apart, and the second ring's shift of 0.5 turns it
                // by 7.2, so its bullets stand in the gaps of the first.
                const float angle = 360.0f / NumBullets * (static_cast<float>(i) + shift);
                Fire(Offset(radius, 0, angle), Absolute(angle), 0, New<VibratingBullet>());
            }
        }
        co_await Wait(60);
        for (int i = 0; i < kHunters; ++i) {
            Fire(Absolute(RandomAngle()), New<Bullet>("homing"));
            co_await Wait(10);
        }
        // With the 60 ticks before and the 120 of the hunters this makes 400, which is how long
        // the rings tremble before they burst.
        co_await Wait(220);
    }
};
CLASS(ZovoVidaziAmuletPulses1, Script);

struct ZovoVidaziCircleBurst6 : Script {
    Routine Top() override {
        constexpr int NumBullets = 6;
        const float start = RandomAngle();
        for (int i = 0; i < NumBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, NumBullets, i)), 9, New<Bullet>("homingPop"));
        // Without a co_await this is no coroutine, so it hands back an empty Routine, and the
        // whole circle is fired in one tick.
        return {};
    }
};
CLASS(ZovoVidaziCircleBurst6, Script);

namespace {
// Each hand has its side of the room, and a little of the other.
constexpr float kHandSweep = 230, kLeftHandStart = -65, kRightHandStart = -115;
}  // namespace

// Both hands spray at random.
struct ZovoVidaziCrossRandom1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 120;
        for (int i = 0; i < NumBullets; ++i) {
            Fire("left hand", Absolute(kLeftHandStart - kHandSweep * Random::Value()), 12, New<Bullet>("cross"));
            co_await Wait(1);
            Fire("right hand", Absolute(kRightHandStart + kHandSweep * Random::Value()), 12, New<Bullet>("cross"));
            co_await Wait(1);
        }
    }
};
CLASS(ZovoVidaziCrossRandom1, Script);

// Both hands turn, against each other.
struct ZovoVidaziCrossSprinkler1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 105;
        constexpr float kSweeps = 3.5f;
        for (int i = 0; i < NumBullets; ++i) {
            // A step is 230 * 3.5 / 105, about 7.7 degrees. The turn isn't folded back at the end
            // of a sweep, so the hands go on round the full circle, 805 degrees less one step.
            const float turn = kHandSweep * kSweeps * static_cast<float>(i) / NumBullets;
            Fire("left hand", Absolute(kLeftHandStart - turn), 12, New<Bullet>("cross"));
            Fire("right hand", Absolute(kRightHandStart + turn), 12, New<Bullet>("cross"));
            co_await Wait(2);
        }
    }
};
CLASS(ZovoVidaziCrossSprinkler1, Script);

// One fast shot, which gives up once it has passed its target.
struct ZovoVidaziFaceShoot1 : Script {
    static constexpr float kSpeed = 16;

    class FastHomingShot : public Bullet {
    public:
        FastHomingShot() : Bullet("quickHoming") {}

        Routine Top() override {
            constexpr float kPassed = 100, kTurn = 3;
            for (int i = 0; i < 180; ++i) {
                // The difference is brought to the short way round. From heading 10 to aim 350 it
                // would otherwise be 340, which counts as passed, instead of a turn of -20.
                const float way = OrvikMathCollege::ClampAngle180(GetAimDirection(1, kSpeed) - Direction);
                if (std::abs(way) > kPassed) co_return;
                Direction += Mathf::Clamp(way, -kTurn, kTurn);
                co_await Wait(1);
            }
        }
    };

    Routine Top() override {
        co_await Wait(60);
        Fire(Absolute(GetAimDirection(1, kSpeed)), kSpeed, New<FastHomingShot>());
        co_await Wait(30);
    }
};
CLASS(ZovoVidaziFaceShoot1, Script);

// Comes through a wall, and snakes through the room.
struct ZovoVidaziMergoWall1 : Script {
    class BigBullet : public Bullet {
    public:
        BigBullet() : Bullet("mergoWall") {}

        Routine Top() override {
            if (Projectile) Projectile->IgnoreTileCollisionsFor(1.5f);
            co_await Turn(30, 30, 30);
            // The turn takes 60 ticks but only 30 are waited, so the bullet speeds up while still
            // turning; the next wait is long enough for the turn to finish. Over the whole course
            // the turns cancel out: 30 - 60, ten pairs of 60 - 60, and the last 30.
            co_await Turn(-60, 60, 30);
            ChangeSpeed(8, 4);
            co_await Wait(60);
            for (int i = 0; i < 10; ++i) {
                co_await Turn(60, 60, 60);
                co_await Turn(-60, 60, 60);
            }
            co_await Turn(30, 30, 30);
            Vanish();
        }

    private:
        Routine Turn(float angle, int term, int wait) {
            ChangeDirection(Relative(angle), term);
            co_await Wait(wait);
        }
    };

    Routine Top() override {
        constexpr int NumBullets = 20;  // all in one place
        for (int i = 0; i < NumBullets; ++i) Fire(Relative(0), 4, New<BigBullet>());
        return {};
    }
};
CLASS(ZovoVidaziMergoWall1, Script);

// A fan out of the dark, where something has glowed before.
struct ZovoVidaziMergoWave1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 15;
        constexpr float Angle = 120;
        if (AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr)
            animator->PlayVfx("mergo", {}, {}, Position);
        co_await Wait(60);
        for (int i = 0; i < NumBullets; ++i)
            Fire(Aim(SubdivideArc(-Angle / 2, Angle, NumBullets, i)), 8, New<Bullet>("mergoWave"));
    }
};
CLASS(ZovoVidaziMergoWave1, Script);

// Lays bullets along his sides, and lets them all go at once.
class ZovoVidaziSweepAttacks1 : public Script {
public:
    class SweepBullet : public Bullet {
    public:
        explicit SweepBullet(int delay) : Bullet("sweep"), m_delay(delay) {}

        Routine Top() override {
            // Bullet i is laid on tick i and waits 30 - i more, so all of them start on tick 30.
            // This holds while there are no more than 30 to a side.
            co_await Wait(30 - m_delay);
            Speed = 12;
            co_await Wait(270);
            Vanish();
        }

    private:
        int m_delay;
    };

    ZovoVidaziSweepAttacks1(bool shootLeft, bool shootRight) : m_shootLeft(shootLeft), m_shootRight(shootRight) {}

    Routine Top() override {
        constexpr int NumBullets = 15;
        for (int i = 0; i < NumBullets; ++i) {
            if (m_shootLeft) Lay(i, -1);
            if (m_shootRight) Lay(i, 1);
            co_await Wait(1);
        }
    }

private:
    // From his feet up to his shoulder.
    void Lay(int i, int side) {
        // Place runs from 30 to 156 degrees and aim from -40 to 30, with 0, straight at the
        // player, at i = 8. The sign of side mirrors both.
        const float place = 30.0f + 9 * i, aim = 5.0f * i - 40;
        Fire(Offset(0, -2.5f, place * side), Aim(aim * side), 0, New<SweepBullet>(i));
    }

    bool m_shootLeft, m_shootRight;
};
CLASS(ZovoVidaziSweepAttacks1, Script);

struct ZovoVidaziSweepLeft1 : ZovoVidaziSweepAttacks1 {
    ZovoVidaziSweepLeft1() : ZovoVidaziSweepAttacks1(true, false) {}
};
CLASS(ZovoVidaziSweepLeft1, ZovoVidaziSweepAttacks1);

struct ZovoVidaziSweepRight1 : ZovoVidaziSweepAttacks1 {
    ZovoVidaziSweepRight1() : ZovoVidaziSweepAttacks1(false, true) {}
};
CLASS(ZovoVidaziSweepRight1, ZovoVidaziSweepAttacks1);

struct ZovoVidaziSweepBoth1 : ZovoVidaziSweepAttacks1 {
    ZovoVidaziSweepBoth1() : ZovoVidaziSweepAttacks1(true, true) {}
};
CLASS(ZovoVidaziSweepBoth1, ZovoVidaziSweepAttacks1);
