#include "bulletscript/Bullet.h"

using namespace Orvik::BulletScript;

// The one-eyed boss with guns for tentacles: rings of rings, each halfway between the last one's.
struct ZeziduravWave1 : Script {
    Routine Top() override {
        constexpr int kPause = 35;
        FireWave(-60, 7);
        co_await Wait(kPause);
        FireWave(-50, 6);
        co_await Wait(kPause);
        FireWave(-180, 18);
        co_await Wait(kPause);
        FireWave(-170, 18);
    }

private:
    void FireWave(float start, int bullets) {
        constexpr float kGap = 20;
        for (int i = 0; i < bullets; ++i) Fire(Aim(start + kGap * static_cast<float>(i)), 8, New<Bullet>("donut"));
    }
};
CLASS(ZeziduravWave1, Script);
