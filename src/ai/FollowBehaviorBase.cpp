/*
 * Supplies the steps from which a companion's following is built: waiting, pathing failures,
 * warping to the owner and catching up. Catching up hooks a modifier into the actor's movement, so
 * StartCatchingUp and StopCatchingUp have to be paired. The static helpers take the companion as
 * an argument and use no state of the behavior.
 */
#include "ai/FollowBehaviorBase.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/Path.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(FollowBehaviorBase, MovementBehaviorBase, PathInterval, DisableInCombat, IdealRadius, CatchUpRadius,
      CatchUpAccelTime, CatchUpSpeed, CatchUpMaxSpeed, CatchUpAnimation, CatchUpOutAnimation, IdleAnimations);

void FollowBehaviorBase::Upkeep() {
    MovementBehaviorBase::Upkeep();
    DecrementTimer(m_repathTimer);
}

bool FollowBehaviorBase::HasToWait(AIActor* companion) {
    if (!GameManager::HasInstance() || GameManager::Instance()->IsLoadingLevel()) return true;
    // While a level loads, the path is left alone; only END_TIMES clears it.
    if (GameManager::Instance()->CurrentLevelOverrideState() != GameManager::LevelOverrideState::END_TIMES)
        return false;
    companion->ClearPath();
    return true;
}

void FollowBehaviorBase::WarpToOwner(AIActor* companion) {
    if (companion->CompanionOwner) companion->CompanionWarp(companion->CompanionOwner->CenterPosition());
}

bool FollowBehaviorBase::WarpIfPathIsTooLong(AIActor* companion) {
    constexpr float kTooLong = 50;
    if (!companion->Path() || companion->Path()->InaccurateLength() <= kTooLong) return false;
    companion->ClearPath();
    WarpToOwner(companion);
    return true;
}

void FollowBehaviorBase::CountPathFailure() {
    constexpr int kPatience = 3;
    const PlayerController* owner = m_aiActor->CompanionOwner;
    // The fourth failure brings the warp. If the owner's cell can't be entered, the count stays,
    // so the next failure tries again.
    if (++m_sequentialPathFails <= kPatience || !owner) return;
    const CellData* cell = GameManager::Instance()->Dungeon()->data->GetCellSafe(ToIntVector2(owner->CenterPosition()));
    if (!cell || !cell->IsPassable()) return;
    m_sequentialPathFails = 0;
    WarpToOwner(m_aiActor);
}

void FollowBehaviorBase::StartCatchingUp() {
    m_isCatchingUp = true;
    m_catchUpTime = 0;
    if (!CatchUpAnimation.empty()) m_aiAnimator->PlayUntilFinished(CatchUpAnimation);
    m_aiActor->MovementModifiers.Add<&FollowBehaviorBase::CatchUpMovementModifier>(this);
}

void FollowBehaviorBase::StopCatchingUp() {
    // Does nothing unless it is catching up, so it may be called repeatedly without replaying the
    // out animation.
    if (!std::exchange(m_isCatchingUp, false)) return;
    if (!CatchUpOutAnimation.empty()) m_aiAnimator->PlayUntilFinished(CatchUpOutAnimation);
    m_aiActor->MovementModifiers.Remove<&FollowBehaviorBase::CatchUpMovementModifier>(this);
}

void FollowBehaviorBase::CatchUpMovementModifier(Vector2& voluntaryVelocity, Vector2&) {
    m_catchUpTime += m_aiActor->LocalDeltaTime();
    // Keeps the direction and replaces the speed. With the defaults, 2.5 of 5 seconds give 8.5,
    // halfway between 7 and 10.
    voluntaryVelocity =
        voluntaryVelocity.Normalized() * Mathf::Lerp(CatchUpSpeed, CatchUpMaxSpeed, m_catchUpTime / CatchUpAccelTime);
}

void FollowBehaviorBase::UpdateDustUps() const {
    // Faster means denser dust: standing still gives 0.5, a speed of 3.5 with CatchUpSpeed 7 gives
    // 0.3125.
    m_aiActor->DustUpInterval =
        Mathf::Lerp(0.5f, 0.125f, m_aiActor->specRigidbody()->Velocity.Magnitude() / CatchUpSpeed);
}

// Rather than in one of its doorways.
bool FollowBehaviorBase::IsInsideRoom(const RoomHandler* room) const {
    const CellData* cell = GameManager::Instance()->Dungeon()->data->GetCellSafe(m_aiActor->GridPosition());
    return cell && !cell->isExitCell && m_aiActor->GetAbsoluteParentRoom() == room;
}
