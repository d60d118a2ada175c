/*
 * Draws figures out of bullets that hang in the air, laid one a tick, and sets them flying
 * afterwards; one further attack is a plain ring that pulses. The drawing scripts give each
 * InkBullet its own waiting time, worked out from the tick on which it is laid, and that sum
 * decides whether the figure breaks up at once or bullet by bullet. A change to the drawing pace
 * therefore has to be matched in the waits.
 */
#include "bulletscript/Bullet.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;

// The books write a figure in the air, one bullet a tick, and then let go of it.
namespace {
constexpr int kReleaseTick = 45;

// Holds its place for some ticks; then it flies on, or at the player when it has an aim.
class InkBullet : public Bullet {
public:
    InkBullet(int wait, float speed, std::optional<float> aim = {}) : m_wait(wait), m_speed(speed), m_aim(aim) {}

    Routine Top() override {
        co_await Wait(m_wait);
        // The aim is taken now, not when the bullet was laid. An empty m_aim differs from an aim
        // of 0, which means straight at the player.
        if (m_aim) ChangeDirection(Aim(*m_aim));
        ChangeSpeed(m_speed);
    }

private:
    int m_wait;
    float m_speed;
    std::optional<float> m_aim;
};
}  // namespace

// A ring crossed by a bar; all of it flies apart.
struct AngryBookBasicAttack1 : Script {
    int CircleBullets = 20;
    int LineBullets = 12;

    Routine Top() override {
        constexpr float CircleRadius = 1.3f, LineHalfDist = 1.6f;
        EndOnBlank = true;
        int drawn = 0;
        for (int i = 0; i < CircleBullets; ++i) {
            float angle = 360.0f / CircleBullets * i;
            // Bullet n is laid on tick n and waits 45 - n, so the whole figure starts on tick 45.
            // The 32 bullets wait from 45 down to 14 ticks, and their number has to stay within
            // 45. The offset points up before it is turned, hence the 90 that sends each bullet
            // straight outwards.
            Fire(Offset(0, CircleRadius, angle), Absolute(angle + 90), New<InkBullet>(kReleaseTick - drawn++, 8));
            co_await Wait(1);
        }
        const int half = LineBullets / 2;
        // Half is rounded down, so an odd LineBullets draws one fewer, and 1 draws none and
        // doesn't reach the division by LineBullets - 1.
        for (int i = 0; i < 2 * half; ++i) {
            float height = LineHalfDist - 2 * LineHalfDist * i / (LineBullets - 1);
            Fire(Offset(0, height), Absolute(i < half ? 90 : -90), New<InkBullet>(kReleaseTick - drawn++, 8));
            co_await Wait(1);
        }
    }
};
CLASS(AngryBookBasicAttack1, Script, CircleBullets, LineBullets);

// Two uprights joined by a diagonal, thrown at the player as one.
struct AngryBookBasicAttack2 : Script {
    int LineBullets = 10;

    Routine Top() override {
        constexpr float Height = 2.5f, Width = 1.9f, kRight = Width / 2, kTop = Height / 2;
        constexpr Vector2 kStrokes[][2] = {
            {{-kRight, -kTop}, {-kRight, kTop}}, {{-kRight, kTop}, {kRight, -kTop}}, {{kRight, -kTop}, {kRight, kTop}}};
        EndOnBlank = true;
        int drawn = 0;
        for (const auto& [start, end] : kStrokes) {
            for (int i = 0; i < LineBullets; ++i) {
                Vector2 point = start + (end - start) * i / (LineBullets - 1);
                Fire(Offset(point), New<InkBullet>(kReleaseTick - drawn++, 12, 0));
                co_await Wait(1);
            }
        }
    }
};
CLASS(AngryBookBasicAttack2, Script, LineBullets);

// Five strokes that unravel in the order in which they were drawn.
struct AngryBookBasicAttack3 : Script {
    int LineBullets = 6;
    int EdgeBullets = 4;
    int CircleBullets = 6;
    int StemBullets = 6;

    Routine Top() override {
        EndOnBlank = true;
        int drawn = 0;
        for (Vector2 point : Figure()) {
            float waver = 10 * Mathf::Sin(Mathf::PI * drawn / 10);
            // Here the wait grows with the count: bullet n is laid on tick n and leaves on tick 45
            // + 2n, so one goes every second tick and the last of 26 on tick 95.
            Fire(Offset(point), New<InkBullet>(kReleaseTick + drawn++, 12, waver));
            co_await Wait(1);
        }
    }

private:
    std::vector<Vector2> Figure() const {
        constexpr float Height = 2, Width = 1.5f, CircleRadius = 0.5f;
        constexpr float kTop = Height / 2, kRight = Width / 2, kBend = kRight - CircleRadius;
        std::vector<Vector2> points;
        auto draw = [&points](Vector2 start, Vector2 end, int count) {
            for (int i = 0; i < count; ++i)
                points.emplace_back(SubdivideRange(start.x, end.x, count, i), SubdivideRange(start.y, end.y, count, i));
        };
        draw({-kRight, -kTop}, {-kRight, kTop}, LineBullets);
        draw({-kRight, kTop}, {kBend, kTop}, EdgeBullets);
        // The arc is centred at (0.25, 0.5) with radius 0.5, so it runs from height 1, where the
        // top edge ends, to 0, where the lower one begins. Height has to stay four times
        // CircleRadius for this.
        for (int i = 0; i < CircleBullets; ++i)
            points.push_back(Rotate(Vector2(CircleRadius, 0), SubdivideArc(90, -180, CircleBullets, i)) +
                             Vector2(kBend, CircleRadius));
        draw({kBend, 0}, {-kRight, 0}, EdgeBullets);
        draw({0, 0}, {kRight, -kTop}, StemBullets);
        return points;
    }
};
CLASS(AngryBookBasicAttack3, Script, LineBullets, EdgeBullets, CircleBullets, StemBullets);

// A ring that breathes in and out twice.
struct AngryBookBlueWave1 : Script {
    class WaveBullet : public Bullet {
    public:
        Routine Top() override {
            co_await Wait(20);
            for (int i = 0; i < 2; ++i) {
                // The speed passes zero on the way from 9 to -2, and the bullet then flies
                // backwards without turning. The 56 ticks are 20 of change and 36 of steady
                // return.
                ChangeSpeed(-2, 20);
                co_await Wait(56);
                ChangeSpeed(9, 20);
                co_await Wait(40);
            }
            Vanish();
        }
    };

    int NumBullets = 32;

    Routine Top() override {
        EndOnBlank = true;
        float start = Random::Range(0.0f, 360.0f);
        for (int i = 0; i < NumBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, NumBullets, i)), 9, New<WaveBullet>());
        co_await Wait(60);
    }
};
CLASS(AngryBookBlueWave1, Script, NumBullets);

// A clover that bursts.
struct AngryBookGreenClover1 : Script {
    int NumBullets = 60;

    Routine Top() override {
        constexpr int kCloverReleaseTick = 75;
        EndOnBlank = true;
        for (int i = 0; i < NumBullets; ++i) {
            float theta = 2 * Mathf::PI * i / NumBullets;
            // The radius is negative in two quarters of the turn, which puts the point across the
            // centre. At 135 degrees it is -1.5 and the point (1.06, -1.06), so the flight
            // direction is taken from the point, -45, and not from theta.
            float radius = 2 * (Mathf::Sin(2 * theta) + 0.25f * Mathf::Sin(6 * theta));
            Vector2 point(radius * Mathf::Cos(theta), radius * Mathf::Sin(theta));
            Fire(Offset(point), Absolute(OrvikMathCollege::Atan2Degrees(point)),
                 New<InkBullet>(kCloverReleaseTick - i, 8));
            co_await Wait(1);
        }
    }
};
CLASS(AngryBookGreenClover1, Script, NumBullets);
