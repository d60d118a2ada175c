/*
 * Sends a creature to one random cell after another, with pauses if wanted. Upkeep refreshes the
 * timers, the visible cells and the positions of the players to avoid, and Update chooses cells by
 * them. A chosen cell stays in m_targetPos until it is reached or is no longer a good place.
 */
#include "ai/MoveErraticallyBehavior.h"

#include "actors/AIActor.h"
#include "ai/Footprint.h"
#include "ai/Pathfinder.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

CLASS(MoveErraticallyBehavior, MovementBehaviorBase, PathInterval, PointReachedPauseTime, PreventFiringWhileMoving,
      InitialDelay, StayOnScreen, AvoidTarget, UseTargetsRoom);

void MoveErraticallyBehavior::Start() {
    MovementBehaviorBase::Start();
    // The first wait uses the same timer as the pauses, so ResetPauseTimer cuts it short too.
    m_pauseTimer = InitialDelay;
}

void MoveErraticallyBehavior::Upkeep() {
    MovementBehaviorBase::Upkeep();
    DecrementTimer(m_repathTimer);
    DecrementTimer(m_pauseTimer);
    if (StayOnScreen) m_screen = Footprint::ScreenCells::Of(*m_aiActor);
    const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
    if (!AvoidTarget || !target) return;
    m_target = ThreatOf(*target);
    if (const PlayerController* other = OtherPlayer()) m_otherTarget = ThreatOf(*other->specRigidbody());
}

MoveErraticallyBehavior::Threat MoveErraticallyBehavior::ThreatOf(const SpeculativeRigidbody& body) const {
    Vector2 position = body.GetUnitCenter(ColliderType::Ground);
    // The angle points from the threat to the creature, and so marks the creature's side.
    return {position, ToAngle(m_aiActor->specRigidbody()->UnitCenter() - position)};
}

bool MoveErraticallyBehavior::IsPlaceGood(IntVector2 cell) const {
    IntVector2 size = m_aiActor->Clearance();
    return !Footprint::HasTopWall(cell, size) && (!StayOnScreen || m_screen.Contain(cell, size));
}

bool MoveErraticallyBehavior::IsOnOwnSide(IntVector2 cell) const {
    if (!AvoidTarget || !m_aiActor->TargetRigidbody()) return true;
    auto isBetween = [center = Pathfinder::GetClearanceOffset(cell, m_aiActor->Clearance())](
                         const std::optional<Threat>& threat) {
        constexpr float kSide = 90;
        // For a creature at angle 0 from the threat, a cell at 60 degrees is on its side, while
        // one at 120 lies past the threat and is refused.
        return threat && OrvikMathCollege::AbsAngleBetween(ToAngle(center - threat->position), threat->angle) > kSide;
    };
    return !isBetween(m_target) && !isBetween(m_otherTarget);
}

RoomHandler* MoveErraticallyBehavior::Room() const {
    // When the target isn't a player, the creature's own room is used.
    const auto* player = UseTargetsRoom ? As<PlayerController>(m_aiActor->PlayerTarget.Get()) : nullptr;
    return player ? player->CurrentRoom() : m_aiActor->parentRoom.Get();
}

BehaviorResult MoveErraticallyBehavior::Update() {
    if (BehaviorResult result = MovementBehaviorBase::Update(); result != BehaviorResult::Continue) return result;
    // With nowhere to go and no new search due, later behaviours get their turn.
    if (!m_targetPos && m_repathTimer > 0) return BehaviorResult::Continue;
    if (m_pauseTimer > 0) return BehaviorResult::SkipRemainingClassBehaviors;
    if (m_targetPos && m_aiActor->PathComplete()) {
        // Without a pause time the code goes on, but a new cell is chosen only once the repath
        // timer has run out.
        m_targetPos.reset();
        if (PointReachedPauseTime > 0) {
            m_pauseTimer = PointReachedPauseTime;
            return BehaviorResult::SkipAllRemainingBehaviors;
        }
    }
    if (m_repathTimer <= 0) {
        m_repathTimer = PathInterval;
        // The view may have moved since the choice; a cell now off screen is replaced at once.
        if (m_targetPos && !IsPlaceGood(*m_targetPos)) m_targetPos.reset();
        if (!m_targetPos && Room())
            m_targetPos = Room()->GetRandomAvailableCell(
                m_aiActor->Clearance(), m_aiActor->PathableTiles, false,
                [this](IntVector2 cell) { return IsPlaceGood(cell) && IsOnOwnSide(cell); });
        // The timer has been set already, so a failed search is repeated after PathInterval and
        // not in each frame.
        if (!m_targetPos) return BehaviorResult::Continue;
        m_aiActor->PathfindToPosition(m_targetPos->ToCenterVector2());
    }
    return PreventFiringWhileMoving ? BehaviorResult::SkipAllRemainingBehaviors
                                    : BehaviorResult::SkipRemainingClassBehaviors;
}
