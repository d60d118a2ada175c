/*
 * Winds a bullet from side to side about a straight or homing line, after a delay in which it
 * stands still.
 */
#include "bulletscript/bosses/SnakeBullet.h"

#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

Routine SnakeBullet::Top() {
    constexpr float SnakePeriod = 3, kTurn = 6;
    constexpr int kLifetime = 360, kHomingStart = 21, kHomingEnd = 59;
    ManualControl = true;
    co_await Wait(m_delay);
    Vector2 truePosition = Position;
    for (int i = 0; i < kLifetime; ++i) {
        // The added half starts the wave in its middle, so the sway begins at 0; it peaks at tick
        // 10 and repeats every 40.
        float wave = Mathf::PingPong(SnakePeriod * static_cast<float>(i) / 60 + 0.5f, 1);
        float sway = Mathf::SmoothStep(-m_magnitude, m_magnitude, wave);
        if (m_shouldHome && i >= kHomingStart && i <= kHomingEnd) {
            float turn = OrvikMathCollege::ClampAngle180(ToAngle(m_target - truePosition) - Direction);
            Direction += Mathf::Clamp(turn, -kTurn, kTurn);
        }
        truePosition += DegreesToVector(Direction, Speed / 60);
        // Added afresh to the unswayed line; kept in truePosition, the sway would pile up.
        Position = truePosition + DegreesToVector(Direction - 90, sway);
        co_await Wait(1);
    }
    Vanish();
}
