/*
 * Sets one piece of the neck by the offset of the head, which UpdateHeadDelta receives and turns
 * into a position and a sprite. EachFrame only switches the idle bob between up and down; the
 * change shows at the next UpdateHeadDelta.
 */
#include "bosses/dragon/VivOdiNeckPieceController.h"

#include "core/OrvikMathCollege.h"
#include "render/spkBaseSprite.h"

CLASS(VivOdiNeckPieceController, OrvikBehaviour, leftSprite, forwardSprite, rightSprite, flipThreshold, xCurve, yCurve,
      idleTime, idleOffset);

static constexpr float kPixel = 1 / 16.0f;

Routine VivOdiNeckPieceController::Begin() {
    co_await NextFrame();
    m_initialized = true;
    m_startingPos = transform()->Position();
    m_idleTimer = idleOffset;
}

void VivOdiNeckPieceController::EachFrame() {
    if (!m_initialized) return;
    m_idleTimer -= Time::DeltaTime();
    if (m_idleTimer >= 0) return;
    // Adding, not assigning, keeps the rhythm exact: a timer at -0.02 with an idleTime of 0.5 goes
    // on from 0.48.
    m_idleTimer += idleTime;
    m_isIdleUp = !m_isIdleUp;
}

void VivOdiNeckPieceController::UpdateHeadDelta(Vector2 headDelta) {
    if (!m_initialized) return;
    const float aside = std::abs(headDelta.x);
    // The curve is read for the distance alone and the sign put back after, so one curve serves
    // both sides. If it gives 1 for 3, an offset of -3 moves the piece by -1.
    const float x = m_startingPos.x + std::copysign(xCurve.Evaluate(aside), headDelta.x);
    const float y = m_startingPos.y + yCurve.Evaluate(headDelta.y) + (m_isIdleUp ? kPixel : 0);
    transform()->SetPosition({OrvikMathCollege::QuantizeFloat(x, kPixel), OrvikMathCollege::QuantizeFloat(y, kPixel)});
    sprite()->SetSprite(aside <= flipThreshold ? forwardSprite : headDelta.x < 0 ? leftSprite : rightSprite);
}
