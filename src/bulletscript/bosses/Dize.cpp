/*
 * Fires fans and rings at once or lets a coroutine space the shots out over ticks. A Top that
 * never waits returns an empty Routine; the others suspend with co_await. Bouncing bullets hook
 * into an event of their projectile's component and unhook when they are destroyed, and homing
 * ones correct their heading tick by tick. Both spinning attacks shoot through one shared helper.
 */
#include "bulletscript/Bullet.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;
using namespace Vector2Extensions;

// The last boss's first form, a duellist: quick draws, and sprays from a spinning gun.

struct DizeBurst1 : Script {
    static constexpr int NumBounceBullets = 24, NumNormalBullets = 24;

    // Flies on as the walls throw it back, faster and faster.
    struct BurstBullet : Bullet {
        BurstBullet() : Bullet("burst") {}

        Routine Top() override {
            // With no projectile or no bounce component there is nothing to hook into, and the
            // bullet just flies on.
            if (auto* bouncer = Bouncer()) bouncer->OnBounce.Add<&BurstBullet::OnBounce>(this);
            ChangeSpeed(16, 180);
            return {};
        }
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override {
            // The handler was added with this bullet's pointer, which must not stay in the event
            // once the bullet is gone.
            if (auto* bouncer = Bouncer()) bouncer->OnBounce.Remove<&BurstBullet::OnBounce>(this);
        }

    private:
        BounceProjModifier* Bouncer() const {
            return Projectile ? Projectile->GetComponent<BounceProjModifier>() : nullptr;
        }
        // A bounce shows in the projectile's direction, so the new heading has to be copied over
        // to the script.
        void OnBounce() { Direction = ToAngle(Projectile->Direction); }
    };

    Routine Top() override {
        const float start = RandomAngle();
        for (int i = 0; i < NumBounceBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, NumBounceBullets, i)), 9, New<BurstBullet>());
        for (int i = 0; i < NumNormalBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, NumNormalBullets, i, 1, true)), 6, New<Bullet>());
        return {};
    }
};
CLASS(DizeBurst1, Script);

struct DizeNormalShoot1 : Script {
    Routine Top() override {
        constexpr int kWaves = 3, kShots = 6;
        constexpr float kSpread = 15, kMaxTurn = 15;
        for (int wave = 0; wave < kWaves; ++wave) {
            for (int shot = 0; shot < kShots; ++shot) {
                Fire(Aim(Random::Range(-kSpread, kSpread), kMaxTurn), 12, New<Bullet>("default"));
                co_await Wait(8);
            }
            // Brought into 0 to 360 first, so that -300 is seen as 60, which is above.
            const float aim = OrvikMathCollege::ClampAngle360(AimDirection());
            const bool isPlayerAbove = aim > 10 && aim < 170;
            if (isPlayerAbove) co_return;
            co_await Wait(20);
        }
    }
};
CLASS(DizeNormalShoot1, Script);

struct DizeQuickDrawBurstShot1 : Script {
    Routine Top() override {
        // Drawn once, so the five shots stay 10 degrees apart.
        const float aim = GetAimDirection(static_cast<float>(Random::Range(0, 3)), 12);
        for (float turn : {-20.0f, -10.0f, 0.0f, 10.0f, 20.0f})
            Fire(Absolute(aim + turn), 12, New<Bullet>("quickHoming"));
        return {};
    }
};
CLASS(DizeQuickDrawBurstShot1, Script);

struct DizeQuickDrawHomingShot1 : Script {
    // Follows the player until he has slipped past it.
    struct FastHomingShot : Bullet {
        FastHomingShot() : Bullet("quickHoming") {}

        Routine Top() override {
            constexpr float kMaxTurn = 3, kLost = 100;
            for (int i = 0; i < 180; ++i) {
                // The short way round: from 10 to 350 degrees is a turn of -20, not 340.
                const float turn = OrvikMathCollege::ClampAngle180(GetAimDirection(1, 16) - Direction);
                if (std::abs(turn) > kLost) co_return;
                // Turns at most 3 degrees a tick: 20 gives 3, while -2 is taken whole and does not
                // overshoot.
                Direction += Mathf::MoveTowards(0, turn, kMaxTurn);
                co_await Wait(1);
            }
        }
    };

    Routine Top() override {
        Fire(Absolute(GetAimDirection(1, 16)), 16, New<FastHomingShot>());
        return {};
    }
};
CLASS(DizeQuickDrawHomingShot1, Script);

namespace {
struct DizeSpin : Script {
protected:
    void FireTwirl(float angle) { Fire(Offset(1, 0, angle), Absolute(angle), 7, New<Bullet>("twirl")); }
};
}  // namespace

struct DizeSpinFire1 : DizeSpin {
    static constexpr int NumWaves = 60, NumBulletsPerWave = 6;
    static constexpr float AngleDeltaEachWave = 9;

    Routine Top() override {
        float offset = 0;
        for (int i = 0; i < NumWaves; ++i) {
            // Runs from -0.5 up to 1.5 and back. Outside 0 to 1 SmoothStep holds its end value, so
            // the spin keeps its full 9 degrees a wave for a while; at 0.5, waves 15 and 45, it is
            // zero and reverses.
            const float swing = 2 * Mathf::PingPong(static_cast<float>(i) / 30, 1) - 0.5f;
            offset += Mathf::SmoothStep(-AngleDeltaEachWave, AngleDeltaEachWave, swing);
            for (int k = 0; k < NumBulletsPerWave; ++k) FireTwirl(static_cast<float>(k) * 60 + offset);
            co_await Wait(6);
        }
    }
};
CLASS(DizeSpinFire1, Script);

struct DizeSpinFire2 : DizeSpin {
    static constexpr int NumWaves = 6, NumBulletsPerWave = 48;

    Routine Top() override {
        constexpr int kSingles = 20;
        for (int wave = 0; wave < NumWaves; ++wave) {
            // The circles start at 0 every time, so their gaps stay put from wave to wave; 20
            // random shots follow over 60 ticks.
            for (int k = 0; k < NumBulletsPerWave; ++k) FireTwirl(SubdivideCircle(0, NumBulletsPerWave, k));
            co_await Wait(6);
            for (int k = 0; k < NumBulletsPerWave; ++k) FireTwirl(SubdivideCircle(0, NumBulletsPerWave, k, 1, true));
            for (int i = 0; i < kSingles; ++i) {
                FireTwirl(RandomAngle());
                co_await Wait(3);
            }
        }
    }
};
CLASS(DizeSpinFire2, Script);
