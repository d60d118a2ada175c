/*
 * Holds five short attacks of the bird, each a script that works out its angles and fires straight
 * from Top. Those that aim at the player take the direction once, before their loops, so the whole
 * pattern keeps its place even if the player moves. Only the big shot leaves work to its bullet,
 * which throws a ring when it is destroyed.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/BulletLite.h"
#include "engine/math/Mathf.h"

using namespace Orvik::BulletScript;

// The bird with the gatling gun.

// Bursts where it ends.
struct ZivuvezIvovBigShot1 : Script {
    class BigBullet : public Bullet {
    public:
        BigBullet() : Bullet("bigBullet") {}

        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            constexpr int NumDeathBullets = 32;
            // The caller can forbid the ring, so a bullet may also go without one.
            if (preventSpawningProjectiles) return;
            float start = RandomAngle();
            for (int i = 0; i < NumDeathBullets; ++i) Fire(Absolute(SubdivideCircle(start, NumDeathBullets, i)), 10);
        }
    };

    Routine Top() override {
        Fire(Aim(), 10, New<BigBullet>());
        return {};
    }
};
CLASS(ZivuvezIvovBigShot1, Script);

// Two equal fans, while the bird looks straight ahead.
struct ZivuvezIvovFanBursts1 : Script {
    Routine Top() override {
        constexpr int NumWaves = 2, NumBulletsPerWave = 20;
        constexpr float WaveArcLength = 130;
        // The second pause is only the recovery before the facing is released.
        constexpr int kPauses[NumWaves] = {75, 20};
        // Half the arc is taken off, so the fan reaches 65 degrees to either side of the player.
        const float start = AimDirection() - WaveArcLength / 2;
        LockFacing(true);
        for (int pause : kPauses) {
            for (int i = 0; i < NumBulletsPerWave; ++i)
                Fire(Absolute(SubdivideArc(start, WaveArcLength, NumBulletsPerWave, i)), 10,
                     New<Bullet>("defaultWithVfx"));
            co_await Wait(pause);
        }
        LockFacing(false);
    }
    // If the script is cut short, the last line of Top doesn't run, and without this the bird
    // would stay locked.
    void OnForceEnded() override { LockFacing(false); }

private:
    void LockFacing(bool isLocked) const {
        // Bank and animator may both be absent; then the bullets still fly and only the facing is
        // left alone.
        AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr;
        if (!animator) return;
        animator->LockFacingDirection = isLocked;
        if (isLocked) animator->SetFacingDirection(AimDirection());
    }
};
CLASS(ZivuvezIvovFanBursts1, Script);

// Sweeps to and fro; the shot with which the second sweep begins is faster.
struct ZivuvezIvovFanSpray1 : Script {
    Routine Top() override {
        constexpr float SprayAngle = 90, SpraySpeed = 150, kPause = 6;
        constexpr int SprayIterations = 4;
        // Four passes of 90 degrees at 150 a second take 2.4 seconds, or 144 ticks, which makes 24
        // shots at one per 6 ticks.
        constexpr int kBullets = static_cast<int>(SprayIterations * SprayAngle / SpraySpeed * 60 / kPause);
        const float start = AimDirection() - SprayAngle / 2;
        for (int i = 0; i < kBullets; ++i) {
            // Six shots make one pass, 15 degrees apart. Shot 12 is back at the start of the arc,
            // and that is the fast one.
            float sweep = Mathf::PingPong(static_cast<float>(SprayIterations * i) / kBullets, 1);
            Fire(Absolute(start + sweep * SprayAngle), i == kBullets / 2 ? 30 : 12);
            co_await Wait(kPause);
        }
    }
};
CLASS(ZivuvezIvovFanSpray1, Script);

// Two sweeps set out from both sides, and cross in the middle.
struct ZivuvezIvovCrossingSprays1 : Script {
    Routine Top() override {
        constexpr int kSweeps = 4, kSteps = 12, kPause = 4;
        constexpr float kArc = 132, kSpeed = 7.5f;
        const float middle = AimDirection();
        for (int i = 0; i < kSweeps * kSteps; ++i) {
            // Runs from -66 to 66 and back in steps of 11 degrees. At step 6 it is 0, and both
            // bullets fly straight at the middle.
            const float aside = kArc * (Mathf::PingPong(static_cast<float>(i) / kSteps, 1) - 0.5f);
            for (const float angle : {middle + aside, middle - aside}) Fire(Absolute(angle), kSpeed);
            co_await Wait(kPause);
        }
    }
};
CLASS(ZivuvezIvovCrossingSprays1, Script);

// Two rings roll away from where the bird has come down, slowly at first; one has its gaps where the other has bullets.
struct ZivuvezIvovLandingWaves1 : Script {
    Routine Top() override {
        constexpr int kWaves = 2, kBullets = 16, kPause = 20;
        constexpr float kFoot = 2;
        for (int wave = 0; wave < kWaves; ++wave) {
            for (int i = 0; i < kBullets; ++i) {
                // Sixteen bullets stand 22.5 degrees apart; the second ring is shifted by half of
                // that.
                const float angle = SubdivideCircle(0, kBullets, i, 1, wave % 2 == 1);
                Fire(Offset(kFoot, 0, angle), Absolute(angle), 3, New<SpeedChangingBullet>(7.0f, 90));
            }
            co_await Wait(kPause);
        }
    }
};
CLASS(ZivuvezIvovLandingWaves1, Script);
