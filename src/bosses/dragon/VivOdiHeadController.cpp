/*
 * Moves the dragon's head towards a goal each frame and hands the resulting offset to the neck.
 * DesiredPosition picks the goal, UpdateHead eases towards it and limits it, and the neck pieces
 * bend by the same offset. Offsets are measured from the place that Begin records one frame after
 * the start, so UpdateHead does nothing before that.
 */
#include "bosses/dragon/VivOdiHeadController.h"

#include "actors/AIActor.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/dragon/VivOdiNeckPieceController.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"

CLASS(VivOdiHeadController, OrvikBehaviour, neckPieces, moveTime, maxSpeed, overrideMoveTime, overrideMaxSpeed);
METHODS(VivOdiHeadController, TriggerAnimationEvent);

// Hands the events of the neck's animations on to the dragon's behaviours.
class VivOdiNeckController : public OrvikBehaviour {
public:
    void WhenStarted() override { SetAiActor(transform()->Parent()->GetComponent<AIActor>()); }
    void TriggerAnimationEvent(const std::string& eventInfo) {
        aiActor()->behaviorSpeculator()->TriggerAnimationEvent(eventInfo);
    }
};
CLASS(VivOdiNeckController, OrvikBehaviour);
METHODS(VivOdiNeckController, TriggerAnimationEvent);

void VivOdiHeadController::TriggerAnimationEvent(const std::string& eventInfo) {
    aiActor()->behaviorSpeculator()->TriggerAnimationEvent(eventInfo);
}

Routine VivOdiHeadController::Begin() {
    co_await NextFrame();
    m_initialized = true;
    m_startingHeadPosition = transform()->Position();
}

bool VivOdiHeadController::ReachedOverridePosition() const {
    constexpr float kNear = 0.5f;
    return OverrideDesiredPosition && Vector2::Distance(transform()->Position(), *OverrideDesiredPosition) < kNear;
}

// An exact place wins over everything else. Otherwise x is the target's, or the head's own when
// there is no target, and y swings about the starting height: 0.375 seconds into a wave of 1.5 the
// sine is 1, so the head is 1.5 units above it.
Vector2 VivOdiHeadController::DesiredPosition() const {
    constexpr float kBobHeight = 1.5f, kBobTime = 1.5f;
    if (OverrideDesiredPosition) return *OverrideDesiredPosition;
    const float phase = 2 * Mathf::PI * Time::TimeSinceLevelLoad() / kBobTime;
    return {TargetX.value_or(transform()->Position().x), m_startingHeadPosition.y + kBobHeight * Mathf::Sin(phase)};
}

void VivOdiHeadController::UpdateHead() {
    if (!m_initialized) return;
    const bool isSent = OverrideDesiredPosition.has_value();
    const Vector2 position = Mathf::SmoothDamp(transform()->Position(), DesiredPosition(), m_currentVelocity,
                                               isSent ? overrideMoveTime : moveTime,
                                               isSent ? overrideMaxSpeed : maxSpeed, OrvikTime::DeltaTime());
    Vector2 delta = position - m_startingHeadPosition;
    // Only the free movement is limited: an offset of (8, -7) becomes (6, -5). An exact place may
    // lie outside these bounds, and with the limits on, ReachedOverridePosition might never come
    // true for it.
    if (!isSent) delta = {std::clamp(delta.x, -6.0f, 6.0f), std::clamp(delta.y, -5.0f, 4.0f)};
    transform()->SetPosition(m_startingHeadPosition + delta);
    for (VivOdiNeckPieceController* piece : neckPieces) piece->UpdateHeadDelta(delta);
}
