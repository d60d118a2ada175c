/*
 * Walks the actor to random cells near it, with a pause at each arrival. Every way out of Update
 * skips the remaining behaviors, so nothing after it gets a turn.
 */
#include "ai/DazedBehavior.h"

#include "actors/AIActor.h"
#include "ai/Footprint.h"
#include "dungeon/rooms/RoomHandler.h"

CLASS(DazedBehavior, OverrideBehaviorBase, PointReachedPauseTime, PathInterval);

BehaviorResult DazedBehavior::Update() {
    float time = m_aiActor->LocalDeltaTime();
    m_repathTimer = std::max(m_repathTimer - time, 0.0f);
    m_pauseTimer = std::max(m_pauseTimer - time, 0.0f);
    if (m_pauseTimer > 0) return BehaviorResult::SkipAllRemainingBehaviors;
    if (m_targetPos && m_aiActor->PathComplete()) {
        // Forgotten on arrival, so that a new cell is drawn once the pause and the repath timer
        // are over.
        m_targetPos.reset();
        m_pauseTimer = PointReachedPauseTime;
        if (m_pauseTimer > 0) return BehaviorResult::SkipAllRemainingBehaviors;
    }
    if (m_repathTimer > 0) return BehaviorResult::SkipAllRemainingBehaviors;
    m_repathTimer = PathInterval;
    // A kept target is tested again, as the actor may have moved more than 4 away from it. If no
    // cell fits, the next try waits for PathInterval.
    if (!m_targetPos || !IsPlaceGood(*m_targetPos)) ChooseTarget();
    if (m_targetPos) m_aiActor->PathfindToPosition(m_targetPos->ToCenterVector2());
    return BehaviorResult::SkipAllRemainingBehaviors;
}

void DazedBehavior::ChooseTarget() {
    m_targetPos = m_aiActor->parentRoom->GetRandomAvailableCell(m_aiActor->Clearance(), m_aiActor->PathableTiles, false,
                                                                [this](IntVector2 cell) { return IsPlaceGood(cell); });
}

bool DazedBehavior::IsPlaceGood(IntVector2 cell) const {
    constexpr float kReach = 4;
    return Vector2::Distance(cell.ToVector2(), m_aiActor->CenterPosition()) <= kReach &&
           !Footprint::HasTopWall(cell, m_aiActor->Clearance());
}
