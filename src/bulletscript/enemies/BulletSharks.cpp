#include "bulletscript/BulletLite.h"
#include "core/OrvikUtility.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;

// The wake of a shark that swims through the floor: bullets to both sides, most of which ebb away.
namespace {
struct SharkWake : Script {
protected:
    // Without a number of volleys, until somebody stops it.
    Routine Swim(float minSpeed, std::optional<int> volleys = {}) {
        for (int i = 0; !volleys || i < *volleys; ++i) {
            FireVolley(minSpeed);
            if (i % 3 == 1) FireLonelyBullet();
            co_await Wait(5);
        }
    }

private:
    void FireVolley(float minSpeed) {
        constexpr float kTellChance = 0.22f;
        float speed = Random::Range(minSpeed, minSpeed + 3);
        float ebb = Random::Range(-1.25f, -0.25f);
        int timer = Random::Range(10, 60);
        bool isTell = Random::Value() < kTellChance;
        for (float side : {-90, 90})
            Fire(Relative(side), speed,
                 isTell ? New<SpeedChangingBullet>("tellBullet", 9, 60) : New<SpeedChangingBullet>(ebb, 60, timer));
    }
    void FireLonelyBullet() {
        auto side = static_cast<float>(OrvikUtility::RandomSign());
        float speed = side * Random::Range(1.0f, 2.0f);
        Fire(Relative(90), 0, New<SpeedChangingBullet>(speed, 60, Random::Range(10, 60)));
    }
};
}  // namespace

struct BulletSharkWake1 : SharkWake {
    Routine Top() override { return Swim(4.5f, 27); }
};
CLASS(BulletSharkWake1, Script);

struct BulletSharkBigWake1 : SharkWake {
    Routine Top() override { return Swim(5.5f); }
};
CLASS(BulletSharkBigWake1, Script);
