#include "bulletscript/Bullet.h"

using namespace Orvik::BulletScript;

// The bunker. Offsets are to the left of where it looks, along its front.

static Offset AlongFront(float y) { return Offset(0, y, 0, {}, DirectionType::Relative); }
static constexpr float kEnd = 3.25f;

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
