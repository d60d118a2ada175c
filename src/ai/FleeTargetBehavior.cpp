/*
 * Sends an enemy to a distant cell of its room when a player is too near, lingers, or has hurt it.
 * Upkeep refreshes the timers, the damage flag and the second player, and ShouldRun judges from
 * these. Update keeps one destination in m_targetPos: ChooseTarget picks it, Run asks for paths to
 * it, and the next choice waits until the path is complete.
 */
#include "ai/FleeTargetBehavior.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/Footprint.h"
#include "ai/Pathfinder.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

CLASS(FleeTargetBehavior, MovementBehaviorBase, PathInterval, CloseDistance, CloseTime, TooCloseDistance, TooCloseLOS,
      DesiredDistance, PlayerPersonalSpace, CanAttackWhileMoving, ManuallyDefineRoom, roomMin, roomMax, ForceRun);

void FleeTargetBehavior::Start() {
    if (m_aiActor->healthHaver()) m_aiActor->healthHaver()->OnDamaged.Add<&FleeTargetBehavior::HandleDamaged>(this);
}

void FleeTargetBehavior::HandleDamaged(float, float, CoreDamageTypes, DamageCategory, Vector2) { m_wasDamaged = true; }

void FleeTargetBehavior::Upkeep() {
    MovementBehaviorBase::Upkeep();
    DecrementTimer(m_repathTimer);
    DecrementTimer(m_closeTimer);
    // Refilled while the target is far, so it only runs down during an unbroken stay within
    // CloseDistance. By default, 3 seconds at a distance of 8 are enough to make it run.
    if (m_aiActor->DistanceToTarget() > CloseDistance) m_closeTimer = CloseTime;
    // A hit may arrive at any moment between two Upkeeps; moving it over here makes it count for
    // one full round and then lapse.
    m_shouldRun = std::exchange(m_wasDamaged, false);
    const PlayerController* other = OtherPlayer();
    m_otherTargetRigidbody = other && other->healthHaver()->IsAlive() ? other->specRigidbody() : nullptr;
}

bool FleeTargetBehavior::OverrideOtherBehaviors() { return ShouldRun(); }

bool FleeTargetBehavior::ShouldRun() const {
    if (m_shouldRun || ForceRun) return true;
    float distance = m_aiActor->DistanceToTarget();
    if (m_otherTargetRigidbody)
        distance = std::min(distance, Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(),
                                                        m_otherTargetRigidbody->GetUnitCenter(ColliderType::HitBox)));
    if (distance < TooCloseDistance && (!TooCloseLOS || m_aiActor->HasLineOfSightToTarget())) return true;
    return distance < CloseDistance && m_closeTimer <= 0;
}

BehaviorResult FleeTargetBehavior::Update() {
    const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
    if (!m_targetPos || m_aiActor->PathComplete()) {
        // Without a destination, a running timer delays the next choice; a completed path lets it
        // choose again at once.
        if (!m_targetPos && m_repathTimer > 0) return BehaviorResult::Continue;
        m_targetPos.reset();
        if (target && ShouldRun() && m_aiActor->parentRoom) ChooseTarget();
    }
    if (!m_targetPos) return BehaviorResult::Continue;
    if (target && m_repathTimer <= 0) Run();
    return CanAttackWhileMoving ? BehaviorResult::SkipRemainingClassBehaviors
                                : BehaviorResult::SkipAllRemainingBehaviors;
}

void FleeTargetBehavior::ChooseTarget() {
    IntVector2 size = m_aiActor->Clearance();
    auto isGood = [=, this](IntVector2 cell) {
        return (!ManuallyDefineRoom || IsWithin(cell.ToVector2(), roomMin, roomMax)) &&
               !Footprint::HasTopWall(cell, size) && DistanceToPlayers(cell) >= DesiredDistance;
    };
    m_targetPos = m_aiActor->parentRoom->GetRandomAvailableCell(size, m_aiActor->PathableTiles, false, isGood);
    // A zero repath timer lets Run start within the same Update. A zero close timer makes it move
    // on after arrival if a player is still within CloseDistance, unless the target was farther
    // away in between.
    m_repathTimer = m_closeTimer = 0;
    ForceRun = false;
}

float FleeTargetBehavior::DistanceToPlayers(IntVector2 cell) const {
    Vector2 center = Pathfinder::GetClearanceOffset(cell, m_aiActor->Clearance());
    float distance = Vector2::Distance(center, m_aiActor->TargetRigidbody()->UnitCenter());
    return m_otherTargetRigidbody ? std::min(distance, Vector2::Distance(center, m_otherTargetRigidbody->UnitCenter()))
                                  : distance;
}

void FleeTargetBehavior::Run() {
    m_repathTimer = PathInterval;
    IntVector2 player = ToIntVector2(m_aiActor->TargetRigidbody()->UnitCenter());
    IntVector2 otherPlayer = m_otherTargetRigidbody ? ToIntVector2(m_otherTargetRigidbody->UnitCenter()) : player;
    // Before a step is weighed, the path finder asks whether its cell may be entered.
    IntVector2 entered;
    // Allows each cell and only notes it, so that shunPlayers can weigh it without using its own
    // arguments.
    auto remember = [&](IntVector2 cell) {
        entered = cell;
        return true;
    };
    auto shunPlayers = [&](IntVector2, IntVector2) {
        float distance = std::min(IntVector2::Distance(entered, player), IntVector2::Distance(entered, otherPlayer));
        // A cost and not a ban: with a personal space of 2, a cell 2 away costs 100 and one 3 away
        // nothing, so it still crosses when no cheaper way exists.
        return distance <= static_cast<float>(PlayerPersonalSpace) ? 100 : 0;
    };
    m_aiActor->PathfindToPosition(m_targetPos->ToCenterVector2(), {}, true, remember, shunPlayers);
}
