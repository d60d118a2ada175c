#include "bulletscript/bosses/SnakeBullet.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;

// What came through the gate of the laboratory.

// Ten snakes; half of them find the player where he is, half where he is going.
struct BossFinalMarineBelch1 : Script {
    static constexpr int NumSnakes = 10, NumBullets = 5, BulletSpeed = 12;

    Routine Top() override {
        constexpr int kTicksBetween = 6, kGap = 3;
        for (int snake = 0; snake < NumSnakes; ++snake) {
            const float direction = Random::Range(-150.0f, -30.0f);
            const Vector2 target = GetPredictedTargetPosition(Random::Value() < 0.5f ? 0 : 1, BulletSpeed);
            for (int i = 0; i < NumBullets; ++i)
                Fire(Absolute(direction), BulletSpeed, New<SnakeBullet>("", kGap * i, target, true));
            co_await Wait(kTicksBetween);
        }
    }
};
CLASS(BossFinalMarineBelch1, Script);

// A wheel of six spokes, and a ring at its end.
struct BossFinalMarineSpinFire1 : Script {
    static constexpr int NumWaves = 25, NumBulletsPerWave = 6, NumBulletsFinalWave = 64;
    static constexpr float AngleDeltaEachWave = 37;

    Routine Top() override {
        for (int wave = 0; wave < NumWaves; ++wave) {
            const float start = AngleDeltaEachWave * static_cast<float>(wave);
            for (int i = 0; i < NumBulletsPerWave; ++i) Fire(Absolute(SubdivideCircle(start, NumBulletsPerWave, i)), 7);
            co_await Wait(8);
        }
        for (int i = 0; i < NumBulletsFinalWave; ++i) Fire(Absolute(SubdivideCircle(0, NumBulletsFinalWave, i)), 12);
    }
};
CLASS(BossFinalMarineSpinFire1, Script);
