/*
 * Attacks of a wall that fires downward, from named points on it and from offsets along its foot.
 * Each script's Top sets the rhythm, mostly with waits between bursts, and small helpers fire one
 * column, row or fan at a time. Patterns that use the faces take a group and draw a random name
 * from it, while the rows are spaced by x offsets around the middle. Bullets with a Top of their
 * own take over their movement.
 */
#include "bulletscript/BulletLite.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;

// The wall that comes down. All falls from the faces on it, and from along its foot.

namespace {
constexpr float kDown = -90;
// The index of a group matters: the lines script sends its cross shots to the right from group 0
// and to the left from group 2, and the spew script picks 0 and 2 directly.
const std::vector<std::vector<std::string>> kShootPoints = {
    {"sad bullet", "slimelet", "dopey bullet"},
    {"left eye", "right eye", "crashed bullet"},
    {"sideways bullet", "shotgun bullet", "cultist", "angry bullet"},
};

// Another group than the last time.
int NextGroup(int group) { return OrvikUtility::SequentialRandomRange(0, 3, group, {}, true); }

struct WallScript : Script {
protected:
    // Bullets side by side; now and then one more at a player who stands before them.
    void FireFan(const std::string& point, float start, float sweep, int bullets) {
        constexpr float kSpeed = 7, kChance = 0.333f, kFront = 45;
        // The second argument of Bullet switches the effect off, so a fan shows it once, at its
        // middle bullet: index 3 of 7.
        for (int i = 0; i < bullets; ++i)
            Fire(Offset(point), Absolute(SubdivideArc(start, sweep, bullets, i)), kSpeed,
                 New<Bullet>("wave", i != bullets / 2));
        const float aim = GetAimDirection(point);
        if (Random::Value() < kChance && OrvikMathCollege::AbsAngleBetween(kDown, aim) < kFront)
            Fire(Offset(point), Absolute(aim), kSpeed, New<Bullet>("wave", true));
    }
};
}  // namespace

// Columns that string out, and shots across.
struct ZezizIduvBasicLines1 : Script {
    static constexpr int NumBursts = 10;

    struct LineBullet : Bullet {
        LineBullet(bool doVfx, float horizontalSign) : Bullet("line", !doVfx), m_horizontalSign(horizontalSign) {}
        Routine Top() override {
            constexpr int kDrift = 90, kLife = 600;
            ManualControl = true;
            // Rows start at 9, 7.5, 6, 4.5 and 3 and all head for 9. The column stretches while
            // they speed up and keeps its spacing afterwards.
            ChangeSpeed(9, kDrift);
            for (int i = 0; i < kLife; ++i) {
                UpdateVelocity();
                UpdatePosition();
                // Adds up to one unit over the 90 ticks, so the signs -1, 0 and 1 open into three
                // parallel columns.
                if (i < kDrift) Position.x += m_horizontalSign / kDrift;
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        float m_horizontalSign;  // the side to which it drifts
    };

    Routine Top() override {
        constexpr float kLeftEnd = 0.5f, kRightEnd = 23.75f;
        int group = 1;
        for (int i = 0; i < NumBursts; ++i) {
            group = NextGroup(group);
            FireLine(OrvikUtility::RandomElement(kShootPoints[group]));
            if (i % 6 == 5) FireWallLine(kRightEnd);
            if (i % 6 == 1) FireWallLine(kLeftEnd);
            const bool toTheLeft = OrvikUtility::RandomBool();
            FireCrossBullets(OrvikUtility::RandomElement(kShootPoints[group]),
                             group == 2 || (group == 1 && toTheLeft) ? -135 : -45);
            co_await Wait(20);
        }
    }

private:
    static constexpr int kRows = 5;
    static float SpeedOf(int row) { return 9 - 1.5f * static_cast<float>(row); }

    void FireLine(const std::string& point) {
        for (int row = 0; row < kRows; ++row)
            for (float side : {-1.0f, 0.0f, 1.0f})
                Fire(Offset(point), Absolute(kDown), SpeedOf(row), New<LineBullet>(row == 0, side));
    }
    void FireWallLine(float x) {
        for (int row = 0; row < kRows; ++row)
            Fire(Offset(x, 3), Absolute(kDown), SpeedOf(row), New<LineBullet>(true, 0.0f));
    }
    void FireCrossBullets(const std::string& point, float angle) {
        // Both are told to reach 7, so the one that starts at 2 trails behind. Each draws its own
        // angle.
        for (float speed : {2.0f, 7.0f})
            Fire(Offset(point), Absolute(angle + static_cast<float>(Random::Range(-30, 30))), speed,
                 New<SpeedChangingBullet>("wave", 7, 90, -1, true));
    }
};
CLASS(ZezizIduvBasicLines1, Script);

struct ZezizIduvBasicWaves1 : WallScript {
    static constexpr int NumBursts = 10;

    Routine Top() override {
        int group = 1;
        for (int i = 0; i < NumBursts; ++i) {
            group = NextGroup(group);
            FireFan(OrvikUtility::RandomElement(kShootPoints[group]), -125, 70, 7);
            co_await Wait(20);
        }
    }
};
CLASS(ZezizIduvBasicWaves1, Script);

// A row as wide as the wall, which bobs as it falls.
struct ZezizIduvLeapLine1 : Script {
    static constexpr int NumBullets = 24;

    struct WaveBullet : Bullet {
        static constexpr float SinPeriod = 0.75f;
        static constexpr float SinMagnitude = 1.5f;

        WaveBullet() : Bullet("leap") {}
        Routine Top() override {
            Vector2 truePosition = Position;
            ManualControl = true;
            for (int i = 0; i < 600; ++i) {
                UpdateVelocity();
                // The fall is summed in truePosition and the bob only laid over it. One bob takes
                // 90 ticks, and at its quickest it moves 6.28 units a second against a fall of 5,
                // so the row climbs for short moments.
                truePosition += Velocity / 60;
                const float time = static_cast<float>(Tick) / 60;
                Position = truePosition + Vector2(0, SinMagnitude * Mathf::Sin(Mathf::PI * time / SinPeriod));
                co_await Wait(1);
            }
            Vanish();
        }
    };

    Routine Top() override {
        // The bullets stand one unit apart, from -11.5 to 11.5. They are fired in the same tick,
        // so they bob together and the row stays level.
        for (int i = 0; i < NumBullets; ++i)
            Fire(Offset(static_cast<float>(i) - 11.5f, 0), Absolute(kDown), 5, New<WaveBullet>());
        return {};
    }
};
CLASS(ZezizIduvLeapLine1, Script);

// Half of the wall spits, and faces of the other kind fire; then the other half.
struct ZezizIduvSpew1 : WallScript {
    static constexpr int NumBullets = 12;

    Routine Top() override {
        for (int i = 0; i < 4; ++i) {
            StartTask(FireWall(i % 2 == 1 ? 1.0f : -1.0f));
            StartTask(FireWaves(i % 2 == 0 ? 2 : 0));
            // The last row of the wall comes after 36 ticks and the last fan after 80, so one half
            // has finished firing before the other begins.
            co_await Wait(110);
        }
    }

private:
    Routine FireWall(float sign) {
        for (int row = 0; row < 4; ++row) {
            const bool isOdd = row % 2 == 1;
            // Odd rows sit in the gaps of the even ones, and twelve bullets have eleven gaps.
            for (int i = 0; i < (isOdd ? NumBullets - 1 : NumBullets); ++i)
                Fire(Offset(sign * SubdivideArc(2, 9.5f, NumBullets, i, isOdd), 0), Absolute(kDown), 7,
                     New<Bullet>("spew"));
            co_await Wait(12);
        }
    }
    Routine FireWaves(int group) {
        for (int i = 0; i < 3; ++i) {
            FireFan(OrvikUtility::RandomElement(kShootPoints[group]), -115, 50, 5);
            co_await Wait(40);
        }
    }
};
CLASS(ZezizIduvSpew1, Script);

// Boards as wide as the wall fall one after the other. Each lacks a piece, a few steps beside that of the last one.
struct ZezizIduvShelves1 : Script {
    static constexpr int NumBoards = 4;

    Routine Top() override {
        constexpr float kReach = 9, kNear = 3.5f, kFar = 5.5f;
        constexpr int kPause = 60;
        float hole = Mathf::Clamp(BulletManager->PlayerPosition().x - Position.x, -kReach, kReach);
        for (int i = 0; i < NumBoards; ++i) {
            const float step = Random::Range(kNear, kFar) * (OrvikUtility::RandomBool() ? 1.0f : -1.0f);
            // Turns the step round if it would leave the reach: from 7 a step of 4 would give 11,
            // so the hole goes to 3. One turn is enough, since a step is at most 5.5.
            hole += std::abs(hole + step) > kReach ? -step : step;
            FireBoard(hole);
            co_await Wait(kPause);
        }
    }

private:
    void FireBoard(float hole) {
        constexpr float kHalfHole = 2;
        // With the hole at 3, the bullets at 1.5, 2.5, 3.5 and 4.5 are left out. Even with the
        // hole at 9 the one at 11.5 falls, so a board keeps both its ends.
        for (float x = -11.5f; x < 12; ++x)
            if (std::abs(x - hole) > kHalfHole) Fire(Offset(x, 0), Absolute(kDown), 5, New<Bullet>("leap"));
    }
};
CLASS(ZezizIduvShelves1, Script);

// Two doors close from the sides, and the eyes spit at whoever stands between them.
struct ZezizIduvDoors1 : WallScript {
    static constexpr int NumRows = 14, NumPlanks = 5;  // of each door

    Routine Top() override {
        constexpr int kPause = 13, kFanEach = 4;
        for (int row = 0; row < NumRows; ++row) {
            // Each row reaches further in until five planks stand at 11.5, 10, 8.5, 7 and 5.5,
            // which leaves 11 units between the doors.
            for (int plank = 0; plank < std::min(row + 1, NumPlanks); ++plank) FirePlanks(plank);
            // Begins once the doors have their full width: rows 5 and 13 use the right eye, row 9
            // the left.
            if (row >= NumPlanks && row % kFanEach == 1) FireFan(row % 8 == 1 ? "left eye" : "right eye", -115, 50, 5);
            co_await Wait(kPause);
        }
    }

private:
    void FirePlanks(int plank) {
        const float x = 11.5f - 1.5f * static_cast<float>(plank);
        for (float side : {-1.0f, 1.0f}) Fire(Offset(side * x, 0), Absolute(kDown), 7, New<Bullet>("line", plank > 0));
    }
};
CLASS(ZezizIduvDoors1, Script);
