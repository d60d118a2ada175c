/*
 * Three attacks that start around the machine's feet or its coat of arms, with times in ticks,
 * sixty to the second. The stomp moves unfired dummies, one for each line, and its bullets unfold
 * around them before they fly by themselves. The jump sends out full rings and needs no state. The
 * side pound leaves its angles to two derived scripts, which mirror each other, while the waves
 * and the bullets' drifting are common to both.
 */
#include "bulletscript/BulletLite.h"
#include "core/IntVector2.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// What the rat's machine does with its feet. Angles are degrees.

// Lines that unfold from two points of its coat of arms, and fly on with a gap in their middle.
struct RazerUvevOdaIconStomp1 : Script {
    static constexpr int SpreadTime = 60, HalfBulletsPerLine = 8;
    static constexpr float LineWidth = 20, GapWidth = 3.5f, BulletSpeed = 9, AngleVariance = 8, PositionVariance = 0.4f;

    // The middle of a line. It is never fired: the pattern itself moves it.
    class LineDummy : public Bullet {
    public:
        // Has nothing to do but must not end, since the bullets of its line take their places from
        // it.
        Routine Top() override {
            while (true) co_await Wait(1);
        }
    };

    // scale is its place in the line, in units from the middle, and positive to the left.
    class IconBullet : public Bullet {
    public:
        IconBullet(LineDummy* lineDummy, float scale) : m_lineDummy(lineDummy), scale(scale) {}

        Routine Top() override {
            // Both ends are relative to the dummy, so the line flies forward while it unfolds. For
            // a direction of 90 and a scale of 5 the goal is 5 units to the left; the random part
            // is vertical whatever the direction.
            const Vector2 start = Position - m_lineDummy->Position;
            const Vector2 goal =
                DegreesToVector(Direction + 90, scale) + Vector2(0, Random::Range(-PositionVariance, PositionVariance));
            ManualControl = true;
            // Runs up to and including SpreadTime, so that the last step can reach the goal
            // itself.
            for (int i = 0; i <= SpreadTime; ++i) {
                Position = m_lineDummy->Position + Vector2::Lerp(start, goal, static_cast<float>(Tick) / SpreadTime);
                co_await Wait(1);
            }
            // The same speed as the dummy's, so the line keeps its shape when its bullets are let
            // go.
            Speed = BulletSpeed;
            ManualControl = false;
        }

    private:
        Ref<LineDummy> m_lineDummy;
        float scale;
    };

    Routine Top() override {
        constexpr int kDuration = 180;
        co_await Wait(160);
        // Cleared before the task starts, so that lines from an earlier run are not moved again.
        m_lineDummies.clear();
        StartTask(FireBullets());
        // Long enough for the last line: it starts 100 ticks after the first, the sum of the
        // delays, and unfolds in 60. Bullets still unfolding after this loop would have a dummy
        // that stands still.
        for (int i = 0; i < kDuration; ++i) {
            for (LineDummy* dummy : m_lineDummies) dummy->DoTick();
            co_await Wait(1);
        }
    }

private:
    // Two places on the coat of arms, in pixels, and the ticks until the next one.
    struct Volley {
        int delay;
        IntVector2 first, second;
    };
    static constexpr Volley kVolleys[] = {
        {10, {0, 0}, {40, -1}},   {15, {-4, 3}, {33, 2}},    {15, {-9, 8}, {26, 5}},
        {15, {-13, 13}, {19, 8}}, {10, {-16, 16}, {14, 11}}, {15, {-19, 21}, {8, 18}},
        {10, {-18, 36}, {7, 28}}, {10, {-15, 39}, {11, 38}}, {0, {-11, 44}, {16, 43}},
    };

    Routine FireBullets() {
        float direction = AimDirection();
        // Keeps the two halves from crossing. The first point lies left of the second, and the
        // sign sends its bullets to the left whether the aim is upwards or downwards. It is
        // settled once, by the first aim.
        const float flip = OrvikMathCollege::AbsAngleBetween(direction, 90) < 90 ? -1 : 1;
        bool isFirst = true;
        for (const Volley& volley : kVolleys) {
            // The first line goes straight for the player. Each later one turns by -8, 0 or 8
            // degrees from the one before, so the turns add up.
            if (!std::exchange(isFirst, false)) direction += AngleVariance * static_cast<float>(Random::Range(-1, 2));
            FireLine(PhysicsEngine::PixelToUnit(volley.first), PhysicsEngine::PixelToUnit(volley.second), direction,
                     flip);
            co_await Wait(volley.delay);
        }
    }

    void FireLine(Vector2 first, Vector2 second, float direction, float flip) {
        auto dummy = New<LineDummy>();
        // Midway between the two points, where the gap will be. Like the speed and the manager,
        // this has to be set by hand, as the dummy is not fired.
        dummy->Position = Position + (first + second) / 2;
        dummy->Direction = direction;
        dummy->Speed = BulletSpeed;
        dummy->BulletManager = BulletManager;
        dummy->Initialize();
        m_lineDummies.push_back(dummy);
        for (int i = 0; i < HalfBulletsPerLine; ++i) {
            // Half the gap comes first, so places begin 1.75 units from the middle and leave 3.5
            // free. The two points get the same place with opposite signs.
            const float place = flip * (GapWidth / 2 + SubdivideRange(0, LineWidth / 2, HalfBulletsPerLine, i));
            Fire(Offset(first), Absolute(direction), New<IconBullet>(dummy, -place));
            Fire(Offset(second), Absolute(direction), New<IconBullet>(dummy, place));
        }
    }

    std::vector<Ref<LineDummy>> m_lineDummies;
};
CLASS(RazerUvevOdaIconStomp1, Script);

// Double rings from under both feet.
struct RazerUvevOdaJumpPound1 : Script {
    Routine Top() override {
        constexpr int NumWaves = 3, NumBullets = 43, kPause = 4;
        constexpr float EllipseA = 6, EllipseB = 2;
        for (int wave = 0; wave < NumWaves; ++wave) {
            // Both rings are fired in the same tick; the second is shifted against the first and
            // held back by four ticks. The bullets start on an ellipse 6 by 2 units and leave
            // along their own angle.
            for (int ring : {0, 1}) {
                for (int i = 0; i < NumBullets; ++i) {
                    const float angle = SubdivideCircle(-90, NumBullets, i, -1, ring == 1);
                    Fire(Offset(OrvikMathCollege::GetEllipsePointSmooth({}, EllipseA, EllipseB, angle)),
                         Absolute(angle), 12, New<DelayedBullet>("default_noramp", kPause * ring));
                }
            }
            co_await Wait(40);
        }
    }
};
CLASS(RazerUvevOdaJumpPound1, Script);

// Smaller and slower fans to one side, which come to rest and are wafted upwards.
struct RazerUvevOdaSidePound1 : Script {
    static constexpr int NumWaves = 7, NumBullets = 9;
    static constexpr float EllipseA = 2.5f, EllipseB = 1;

    class WaftBullet : public Bullet {
    public:
        WaftBullet() : Bullet("default_noramp") {}

        Routine Top() override {
            constexpr int kSlowingTime = 150, WaftLifeTime = 300;
            constexpr float VerticalDriftVelocity = 0.5f;
            // Slows down to a halt in 150 ticks, and the wait has to be as long, because
            // ManualControl takes over from there.
            ChangeSpeed(0, kSlowingTime);
            co_await Wait(kSlowingTime);
            ManualControl = true;
            const Vector2 phase{Random::Range(0.0f, WaftXPeriod), Random::Range(0.0f, WaftYPeriod)};
            // Takes off the sway at time zero, so that the drifting begins where the bullet came
            // to rest. Otherwise it would jump by up to 0.65 units.
            Vector2 middle = Position - Sway(phase, 0);
            for (int i = 0; i < WaftLifeTime; ++i) {
                // Half a unit a second, so 2.5 units in the 300 ticks.
                middle.y += VerticalDriftVelocity / 60;
                Position = middle + Sway(phase, static_cast<float>(i) / 60);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        static constexpr float WaftXPeriod = 3, WaftXMagnitude = 0.65f, WaftYPeriod = 1, WaftYMagnitude = 0.25f;

        // The period is half a swing: from side to side and back takes 6 seconds, and up and down
        // 2.
        static Vector2 Sway(Vector2 phase, float seconds) {
            return {WaftXMagnitude * Mathf::Sin((seconds + phase.x) * Mathf::PI / WaftXPeriod),
                    WaftYMagnitude * Mathf::Sin((seconds + phase.y) * Mathf::PI / WaftYPeriod)};
        }
    };

    Routine Top() override {
        for (int wave = 0; wave < NumWaves; ++wave) {
            const bool isOffset = wave % 2 == 1;
            // One place fewer with each wave. Odd waves are shifted and lose another bullet so as
            // to stay within the arc: 9, 7, 7, 5, 5, 3 and 3. The speed falls from 14 to 2, so
            // later waves come to rest nearer the foot.
            const int places = NumBullets - wave;
            for (int i = 0; i < places - isOffset; ++i) {
                const float angle = SubdivideArc(StartAngle(), SweepAngle(), places, i, isOffset);
                Fire(Offset(OrvikMathCollege::GetEllipsePointSmooth({}, EllipseA, EllipseB, angle)), Absolute(angle),
                     14 - 2 * static_cast<float>(wave), New<WaftBullet>());
            }
            co_await Wait(6);
        }
    }

protected:
    virtual float StartAngle() const = 0;
    // May be negative, which turns the fan clockwise.
    virtual float SweepAngle() const = 0;
};
CLASS(RazerUvevOdaSidePound1, Script);

// From 100 to 200 degrees, just left of straight up and round to a little below the left.
struct RazerUvevOdaSidePoundLeft1 : RazerUvevOdaSidePound1 {
    float StartAngle() const override { return 100; }
    float SweepAngle() const override { return 100; }
};
CLASS(RazerUvevOdaSidePoundLeft1, RazerUvevOdaSidePound1);

// From 80 down to -20 degrees, the left one mirrored: 180 - 100 and 180 - 200.
struct RazerUvevOdaSidePoundRight1 : RazerUvevOdaSidePound1 {
    float StartAngle() const override { return 80; }
    float SweepAngle() const override { return -100; }
};
CLASS(RazerUvevOdaSidePoundRight1, RazerUvevOdaSidePound1);
