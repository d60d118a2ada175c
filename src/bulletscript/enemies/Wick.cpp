#include "bulletscript/Bullet.h"

using namespace Orvik::BulletScript;

// The Wick loses what is left of its temper: a fan of embers, and one more for who stood still.
class WickFan : public Script {
public:
    Routine Top() override {
        constexpr int kEmbers = 5;
        constexpr float kSweep = 60, kSpeed = 6;
        float direction = AimDirection();
        for (int i = 0; i < kEmbers; ++i)
            Fire(Absolute(SubdivideArc(direction - kSweep / 2, kSweep, kEmbers, i)), kSpeed, New<Bullet>("default"));
        co_await Wait(20);
        Fire(Aim(), kSpeed, New<Bullet>("default"));
    }
};
CLASS(WickFan, Script);
