#include "bulletscript/Bullet.h"
#include "bulletscript/bosses/FallingRing.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"

using namespace Orvik::BulletScript;

// The bunker. Offsets are to the left of where it looks, along its front.

static Offset AlongFront(float y) { return Offset(0, y, 0, {}, DirectionType::Relative); }
static constexpr float kEnd = 3.25f;

// It has a lid for each day, and looks down: Monday's is to its right.
static constexpr int kDays = 7;
static Offset LidOf(int day) {
    constexpr float kWidth = 1.0625f;
    return AlongFront(kWidth * static_cast<float>(day - kDays / 2));
}

// Two streams, which cross in the middle.
struct BunkerArc1 : Script {
    Routine Top() override {
        constexpr int kVolleys = 21;
        constexpr float kStep = 0.325f, kReach = 60, kTurn = 6;
        for (int i = 0; i < kVolleys; ++i) {
            const auto step = static_cast<float>(i);
            for (float side : {-1, 1})
                Fire(AlongFront(side * (kEnd - kStep * step)), Relative(side * (kReach - kTurn * step)), 7);
            co_await Wait(3);
        }
    }
};
CLASS(BunkerArc1, Script);

struct BunkerBigBulletPop1 : Script {
    class BigBullet : public Bullet {
    public:
        BigBullet() : Bullet("default_black") {}

        Routine Top() override {
            co_await Wait(40);
            Vanish();
        }
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            constexpr int NumBullets = 8;
            if (preventSpawningProjectiles) return;
            const float start = RandomAngle();
            for (int i = 0; i < NumBullets; ++i)
                Fire(Absolute(SubdivideCircle(start, NumBullets, i)), 9, New<Bullet>("default3"));
        }
    };

    Routine Top() override {
        Fire(Offset("left shooter"), Relative(0), 9, New<BigBullet>());
        return {};
    }
};
CLASS(BunkerBigBulletPop1, Script);

// A rain that moves along the front, all parallel to the way to the player.
struct BunkerDirectFire1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 15;
        constexpr float kStep = 0.43f;
        for (int i = 0; i < NumBullets; ++i) {
            Fire(AlongFront(-kEnd + kStep * static_cast<float>(i)), Absolute(AimDirection()), 12,
                 New<Bullet>("default3"));
            co_await Wait(8);
        }
    }
};
CLASS(BunkerDirectFire1, Script);

// Sweeps along the front, back, and along it again.
struct BunkerTriangleWave1 : Script {
    Routine Top() override {
        struct Sweep {
            int count;
            float offset, step, direction, turn;
        };
        constexpr Sweep kSweeps[] = {{6, -kEnd, 1.3f, -40, 16}, {5, 2.6f, -1.3f, 24, -16}, {5, -2.6f, 1.3f, -24, 16}};
        for (const Sweep& sweep : kSweeps)
            for (int i = 0; i < sweep.count; ++i) {
                const auto step = static_cast<float>(i);
                Fire(AlongFront(sweep.offset + sweep.step * step), Relative(sweep.direction + sweep.turn * step), 9,
                     New<Bullet>("default2"));
                co_await Wait(3);
            }
    }
};
CLASS(BunkerTriangleWave1, Script);

// --- The week ---

// Tuesday: a large one to either side, one between them, and two into the gaps.
struct BunkerDoses1 : Script {
    Routine Top() override {
        constexpr int kPause = 17;
        for (float turn : {-38, 38, 0, -19, 19}) {
            Fire(LidOf(1), Relative(turn), 9, New<BunkerBigBulletPop1::BigBullet>());
            co_await Wait(kPause);
        }
    }
};
CLASS(BunkerDoses1, Script);

// Friday: fans, each between the bullets of the last.
struct BunkerFans1 : Script {
    Routine Top() override {
        constexpr int kFans = 8, kBullets = 8, kPause = 15;
        constexpr float kSweep = 126;
        for (int fan = 0; fan < kFans; ++fan) {
            const bool isBetween = fan % 2 == 1;
            for (int i = 0; i < kBullets - (isBetween ? 1 : 0); ++i)
                Fire(LidOf(4), Relative(SubdivideArc(-kSweep / 2, kSweep, kBullets, i, isBetween)), 9,
                     New<Bullet>("default2"));
            co_await Wait(kPause);
        }
    }
};
CLASS(BunkerFans1, Script);

// Sunday is for resting: slow curtains, and whoever walks along with the gap in them needn't do anything else.
struct BunkerCurtains1 : Script {
    Routine Top() override {
        constexpr int kCurtains = 5, kPause = 46;
        constexpr float kReach = 78, kStep = 6, kGap = 11, kShift = 17, kFurthest = 45;
        float gap = Mathf::Clamp(OrvikMathCollege::ClampAngle180(AimDirection() - Direction), -kFurthest, kFurthest);
        float way = gap > 0 ? -kShift : kShift;
        for (int curtain = 0; curtain < kCurtains; ++curtain) {
            for (float turn = -kReach; turn <= kReach; turn += kStep)
                if (std::abs(turn - gap) > kGap) Fire(LidOf(6), Relative(turn), 7, New<Bullet>("default3"));
            if (std::abs(gap + way) > kFurthest) way = -way;
            gap += way;
            co_await Wait(kPause);
        }
    }
};
CLASS(BunkerCurtains1, Script);

// All lids open, from Monday to Sunday and back, while large ones burst on either side.
struct BunkerWeek1 : Script {
    Routine Top() override {
        constexpr int kWeeks = 5, kPause = 5, kWeekend = 18;
        constexpr float kSpread = 22;
        for (int week = 0; week < kWeeks; ++week) {
            const bool isBack = week % 2 == 1;
            Fire(LidOf(isBack ? 0 : kDays - 1), Relative(isBack ? -40 : 40), 9, New<BunkerBigBulletPop1::BigBullet>());
            for (int i = 0; i < kDays; ++i) {
                const int day = isBack ? kDays - 1 - i : i;
                for (float turn : {-kSpread, 0.0f, kSpread})
                    Fire(LidOf(day), Relative(turn + 6 * static_cast<float>(day - kDays / 2)), 8,
                         New<Bullet>(day % 2 == 0 ? "default2" : "default3"));
                co_await Wait(kPause);
            }
            co_await Wait(kWeekend);
        }
    }
};
CLASS(BunkerWeek1, Script);

// Side effects: they come from everywhere, not only from its front.
struct BunkerSideEffects1 : FallingRing {
    Routine Top() override {
        constexpr int kRings = 5, kPause = 34;
        for (int i = 0; i < kRings; ++i) {
            ShowRing("default3", 11, 7);
            co_await Wait(kPause);
        }
    }
};
CLASS(BunkerSideEffects1, Script);
