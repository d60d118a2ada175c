/*
 * Makes a creature run from a player it fears, before a derived behaviour moves it. Update sets
 * m_isFleeing from the distance, breaks off what can be interrupted when flight begins, and has
 * Flee look for a path at intervals. UpdateFearVFX turns that flag into the sign above the head,
 * from Upkeep as well as from Update.
 */
#include "ai/MovementBehaviorBase.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/HeadSign.h"
#include "ai/Pathfinder.h"
#include "combat/guns/FleePlayerData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

CLASS(MovementBehaviorBase, BehaviorBase);

void MovementBehaviorBase::Start() { m_behaviorSpeculator = m_aiActor->behaviorSpeculator(); }

void MovementBehaviorBase::Upkeep() {
    DecrementTimer(m_fleeRepathTimer);
    UpdateFearVFX();
}

bool MovementBehaviorBase::ShouldFleePlayer() const {
    const FleePlayerData* fear = m_behaviorSpeculator ? m_behaviorSpeculator->FleePlayerData.Get() : nullptr;
    if (!fear || !fear->Player) return false;
    float distance = Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(), fear->Player->CenterPosition());
    // Two limits keep it from wavering: with StartDistance 5 and StopDistance 8, flight begins
    // below 5 and lasts until 8, while a calm creature at 6 stays calm.
    return distance < fear->StartDistance || (m_isFleeing && distance < fear->StopDistance);
}

PlayerController* MovementBehaviorBase::OtherPlayer() const {
    GameManager* game = GameManager::Instance();
    const auto* target = As<PlayerController>(m_aiActor->PlayerTarget.Get());
    return target && game->Is2PlayerMode() ? game->GetOtherPlayer(target) : nullptr;
}

BehaviorResult MovementBehaviorBase::Update() {
    bool flees = ShouldFleePlayer();
    // Only at the start of a flight. ShouldFleePlayer is true only with a speculator, so the
    // pointer needs no test here.
    if (flees && !m_isFleeing && m_behaviorSpeculator->IsInterruptable()) m_behaviorSpeculator->Interrupt();
    m_isFleeing = flees;
    UpdateFearVFX();
    if (!flees) return BehaviorResult::Continue;
    if (m_fleeRepathTimer <= 0) Flee(*m_behaviorSpeculator->FleePlayerData);
    // Also between two searches, so that no derived behaviour sends the creature elsewhere.
    return BehaviorResult::SkipRemainingClassBehaviors;
}

void MovementBehaviorBase::Flee(const ::FleePlayerData& fear) {
    Vector2 pointOfFear = fear.Player->CenterPosition();
    auto isSafe = [=, distance = fear.StopDistance](IntVector2 cell) {
        // Cells must lie beyond StopDistance, so that arriving there can end the flight.
        return Vector2::Distance(cell.ToCenterVector2(), pointOfFear) > distance;
    };
    CellTypes tiles = m_aiActor->PathableTiles;
    // With its target this near, the creature may even run into a pit. The path needs the same
    // tiles as the search, or it couldn't lead to such a cell.
    if (m_aiActor->DistanceToTarget() < fear.DeathDistance) tiles |= CellTypes::PIT;
    std::optional<IntVector2> cell = m_aiActor->parentRoom->GetNearestAvailableCell(
        m_aiActor->specRigidbody()->UnitCenter(), m_aiActor->Clearance(), tiles, false, isSafe);
    // The timer isn't set here, so the next Update searches again.
    if (!cell) return m_aiActor->ClearPath();
    m_aiActor->PathfindToPosition(cell->ToCenterVector2(), {}, true, {}, {}, tiles);
    m_fleeRepathTimer = FleePathInterval;
}

void MovementBehaviorBase::UpdateFearVFX() {
    static const std::string kFear = "fear_face_vfx", kEnd = "fear_face_vfx_out";
    if (!m_isFleeing) {
        if (!m_extantFearVFX) return;
        // The sign leaves in two steps: the closing animation replaces the fear one, and once
        // nothing plays the sign is removed.
        if (m_extantFearVFX->IsPlaying(kFear))
            m_extantFearVFX->Play(kEnd);
        else if (!m_extantFearVFX->Playing())
            HeadSign::Remove(m_extantFearVFX);
    } else if (!m_extantFearVFX) {
        // When no sign could be shown this stays null, and the next call tries again.
        m_extantFearVFX = HeadSign::Show(m_aiActor, "Global VFX/VFX_Fear");
    } else {
        // Also brings the face back when fear returns during the closing animation.
        if (!m_extantFearVFX->IsPlaying(kFear)) m_extantFearVFX->Play(kFear);
        HeadSign::Follow(m_aiActor, m_extantFearVFX);
    }
}

void MovementBehaviorBase::OnActorPreDeath() {
    // Cleared first, or a later UpdateFearVFX would show the sign again.
    m_isFleeing = false;
    HeadSign::Remove(m_extantFearVFX);
}
