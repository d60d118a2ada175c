/*
 * Warns of some volleys with a flash and a sound, then fires rows, sprays, beams and rings from
 * the skull, its two eyes or a point beyond the player. The warning needs an animator from the
 * bullet bank; without one it is left out and the bullets still come. The twin beams watch the
 * player and stop early once he has got past them, and the pound remembers its last pattern
 * between runs.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/BulletLite.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;

// The huge skull that floats in a cloud of burning powder.

// Balls side by side, one after another.
struct DorezAzuvuvUzavaCannonVolley1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 5;
        constexpr float HalfWidth = 4.5f;
        if (AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr) {
            animator->PlayVfx("eyeflash", {}, {}, Position);
            Audio::Post("Play_BOSS_tell_volley_01", animator->gameObject());
        }
        co_await Wait(30);
        // Taken after the warning and once, so the five balls fly along one heading even if the
        // player moves.
        const float aim = AimDirection();
        for (int i = 0; i < NumBullets; ++i) {
            Fire(Offset(1, SubdivideRange(-HalfWidth, HalfWidth, NumBullets, i), aim), Absolute(aim), 13,
                 New<Bullet>("cannon"));
            co_await Wait(5);
        }
    }
};
CLASS(DorezAzuvuvUzavaCannonVolley1, Script);

// In the dark they come from two sides, one row after the other.
struct DorezAzuvuvUzavaDarkVolley1 : Script {
    Routine Top() override {
        constexpr int kWarning = 30, kBetween = 12;
        // The second place is the first mirrored through the player: from (0, 10) with him at (3,
        // 4) it is (6, -2). Both are fixed now, before the warning.
        const Vector2 places[] = {Position, BulletManager->PlayerPosition() * 2 - Position};
        for (const Vector2 place : places) Warn(place);
        co_await Wait(kWarning);
        for (const Vector2 place : places) {
            if (!IsPointInTile(place)) FireRow(place);
            co_await Wait(kBetween);
        }
    }

private:
    void Warn(Vector2 place) const {
        AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr;
        if (!animator || IsPointInTile(place)) return;
        animator->PlayVfx("eyeflash", {}, {}, place);
        Audio::Post("Play_BOSS_tell_volley_01", animator->gameObject());
    }

    void FireRow(Vector2 place) {
        constexpr int kBalls = 5;
        constexpr float kHalfWidth = 4.5f;
        // Aimed from the row's own place at where the player is by now; the second row aims 12
        // ticks later.
        const float aim = ToAngle(BulletManager->PlayerPosition() - place);
        for (int i = 0; i < kBalls; ++i) {
            const float aside = SubdivideRange(-kHalfWidth, kHalfWidth, kBalls, i);
            // At right angles to the aim; a negative distance falls on the other side, so an aim
            // of 0 and -4.5 gives (0, -4.5).
            Fire(Offset::OverridePosition(place + OrvikMathCollege::DegreesToVector(aim + 90, aside)), Absolute(aim),
                 13, New<Bullet>("cannon"));
        }
    }
};
CLASS(DorezAzuvuvUzavaDarkVolley1, Script);

// Both eyes spray at random.
struct DorezAzuvuvUzavaEyesRandom1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 50;
        constexpr float BulletRange = 150;
        for (int i = 0; i < NumBullets; ++i) {
            for (const char* eye : {"left eye", "right eye"}) {
                Fire(eye, Aim(Random::Range(-BulletRange / 2, BulletRange / 2)), 12, New<Bullet>("default_novfx"));
                co_await Wait(3);
            }
        }
    }
};
CLASS(DorezAzuvuvUzavaEyesRandom1, Script);

// Two sprinklers, one faster than the other.
struct DorezAzuvuvUzavaEyesSprinkler1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 75;
        constexpr float DeltaAngle1 = 12, DeltaAngle2 = 16;
        const float left = RandomAngle(), right = RandomAngle();
        // Each eye fires every 4 ticks. In 75 shots the left one turns 900 degrees, the right one
        // 1200.
        for (int i = 0; i < NumBullets; ++i) {
            Fire("left eye", Absolute(left + DeltaAngle1 * i), 12, New<Bullet>("default_novfx"));
            co_await Wait(2);
            Fire("right eye", Absolute(right + DeltaAngle2 * i), 12, New<Bullet>("default_novfx"));
            co_await Wait(2);
        }
    }
};
CLASS(DorezAzuvuvUzavaEyesSprinkler1, Script);

// Two beams close in on the player, then turn; he has to walk with the way that they leave him. It ends when he is out.
struct DorezAzuvuvUzavaEyesTwinBeams1 : Script {
    static constexpr float CoreSpread = 20, IncSpread = 10, TurnSpeed = 1, BulletSpeed = 18;

    Routine Top() override {
        constexpr int kSteps = 210, kClosed = 29, kTurns = 60, kShotPause = 30;
        EndOnBlank = true;
        const float start = AimDirection();
        const int sign = OrvikUtility::RandomSign();
        for (int i = 0; i < kSteps; ++i) {
            // Falls from 1 to 0 by step 29, so the inner edges close from 155 degrees to 20.
            const float open = std::max(0.0f, 1 - static_cast<float>(i) / kClosed);
            // Stands still until step 60, then turns one degree a step, up to 149 at step 209.
            const float middle = start + TurnSpeed * static_cast<float>(sign * std::max(0, i - kTurns));
            FireBeams(middle, 135 * open + CoreSpread);
            if (i > kShotPause && i % kShotPause == kShotPause - 1)
                Fire(Absolute(middle + CoreSpread * Random::Range(-1.0f, 1.0f)), 12);
            if (i >= kTurns && HasEscaped(middle, sign, static_cast<float>(i - kTurns))) co_return;
            co_await Wait(2);
        }
    }

private:
    static constexpr int kBeamWidth = 5;  // in bullets

    void FireBeams(float middle, float spread) {
        for (int i = 0; i < kBeamWidth; ++i) {
            const float aside = spread + IncSpread * i;
            Fire("right eye", Absolute(middle + aside), BulletSpeed, New<Bullet>("default_novfx"));
            Fire("left eye", Absolute(middle - aside), BulletSpeed, New<Bullet>("default_novfx"));
        }
    }

    // Past the middle of a beam, where it was when the bullets left that are near him now.
    bool HasEscaped(float middle, int sign, float turns) const {
        // A step waits 2 ticks, which makes 30 a second; both have to change together. The middle
        // lies at 20 + 10 * 4 / 2 = 40 degrees.
        constexpr float kBeamMiddle = CoreSpread + IncSpread * (kBeamWidth - 1) / 2, kStepsPerSecond = 30;
        const float way = Vector2::Distance(BulletManager->PlayerPosition(), Position);
        // Bullets 9 units away left half a second, or 15 steps, ago, when the beam stood 15
        // degrees back. The cap keeps steps from before the turning out of the count.
        const float lag = std::min(way / BulletSpeed * kStepsPerSecond, turns) * static_cast<float>(sign);
        const float toRight = middle + kBeamMiddle - lag - GetAimDirection("right eye");
        const float toLeft = middle - kBeamMiddle - lag - GetAimDirection("left eye");
        // Measured the short way round: with the middle at 0 and no lag, a player whom the right
        // eye sees at 50 gives 40 - 50 = -10 and is out.
        return OrvikMathCollege::ClampAngle180(toRight) < 0 || OrvikMathCollege::ClampAngle180(toLeft) > 0;
    }
};
CLASS(DorezAzuvuvUzavaEyesTwinBeams1, Script);

// What comes of it is never the same twice running.
struct DorezAzuvuvUzavaPound1 : Script {
    // Static, so the last pattern is still known to the next script object; a plain member would
    // start at 0 again.
    static inline int s_lastPatternNum = 0;

    Routine Top() override {
        constexpr float WaveSeparation = 12, kFan = 96;
        s_lastPatternNum = OrvikUtility::SequentialRandomRange(0, 4, s_lastPatternNum, {}, true);
        switch (s_lastPatternNum) {
            // Nine bullets leave eight gaps of 12, together 96, so the fifth flies right at the
            // player.
            case 0: FireWave(AimDirection() - kFan / 2, WaveSeparation, 9); break;
            // A shift of up to 35 stays below the half fan of 48, so the player's heading is still
            // inside.
            case 1: FireWave(AimDirection() - kFan / 2 + Random::Range(-35.0f, 35.0f), WaveSeparation, 9); break;
            case 2: FireWave(RandomAngle(), 30, 12); break;
            default: FireWave(RandomAngle(), 10, 36);
        }
        return {};
    }

private:
    void FireWave(float start, float step, int count) {
        constexpr float OffsetDist = 1;
        for (int i = 0; i < count; ++i) {
            const float angle = start + step * i;
            Fire(Offset(OffsetDist, 0, angle), Absolute(angle), 8, New<Bullet>("default_ground"));
        }
    }
};
CLASS(DorezAzuvuvUzavaPound1, Script);

// Three rings, which grow faster and faster.
struct DorezAzuvuvUzavaRollSlam1 : Script {
    Routine Top() override {
        constexpr float OffsetDist = 1.5f;
        constexpr int kRings = 3, kBullets = 30;
        if (BulletBank()) Audio::Post("Play_BOSS_doormimic_blast_01", BulletBank()->gameObject());
        for (int ring = 0; ring < kRings; ++ring) {
            for (int i = 0; i < kBullets; ++i) {
                // 30 times 12 closes the circle; each ring is turned 3 degrees further than the
                // one before.
                const float angle = 3.0f * ring + 12 * i;
                Fire(Offset(OffsetDist, 0, angle), Absolute(angle), 7, New<SpeedChangingBullet>("slam", 12.0f, 180));
            }
            if (ring < kRings - 1) co_await Wait(5);
        }
    }
};
CLASS(DorezAzuvuvUzavaRollSlam1, Script);
