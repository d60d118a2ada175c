/*
 * Steers a companion towards its owner. Update goes through its cases in a fixed order: waiting,
 * rolling over a pit, leaving cells that players cannot enter, making way for a fight, and then
 * idling beside the owner or walking and warping after him. WalkTo notes in m_triedToPathOverPit
 * when only a path over pits reached the goal, and that flag is what later permits the roll. The
 * roll is a continuous behaviour: BeginsToRoll takes over the velocity, ContinuousUpdate follows
 * the animation, and EndContinuousUpdate gives control back.
 */
#include "ai/CompanionFollowPlayerBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/Path.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/allies/CompanionController.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(CompanionFollowPlayerBehavior, FollowBehaviorBase, CanRollOverPits, RollAnimation);

void CompanionFollowPlayerBehavior::Start() {
    FollowBehaviorBase::Start();
    m_companionController = m_gameObject->GetComponent<CompanionController>();
}

PlayerController* CompanionFollowPlayerBehavior::Owner() const {
    // The fallback may be null as well, so callers have to test the result.
    return m_aiActor->CompanionOwner ? m_aiActor->CompanionOwner.Get() : LeadingPlayer();
}

BehaviorResult CompanionFollowPlayerBehavior::Update() {
    if (HasToWait(m_aiActor)) return BehaviorResult::SkipAllRemainingBehaviors;
    if (m_temporarilyDisabled) return BehaviorResult::Continue;
    DecrementTimer(m_idleTimer);
    UpdateDustUps();
    if (BeginsToRoll()) return BehaviorResult::RunContinuous;
    if (IsWherePlayersCantGo()) {
        ClimbOut();
        return BehaviorResult::SkipRemainingClassBehaviors;
    }
    PlayerController* owner = Owner();
    if (!owner) return BehaviorResult::Continue;
    if (LeavesTheFight(*owner)) {
        StopCatchingUp();
        return BehaviorResult::Continue;
    }
    bool isBeingPet = m_companionController && m_companionController->IsBeingPet();
    // While it is being petted it goes to Follow even inside IdealRadius, because WalkTo is what
    // brings it to the petting place.
    if (!isBeingPet && Vector2::Distance(owner->CenterPosition(), m_aiActor->CenterPosition()) <= IdealRadius)
        Idle();
    else
        Follow(*owner);
    return BehaviorResult::SkipRemainingClassBehaviors;
}

// Lets its other behaviours fight.
bool CompanionFollowPlayerBehavior::LeavesTheFight(const PlayerController& owner) const {
    // It needs a target and must stand in the owner's room, so a companion left behind elsewhere
    // keeps following instead of stopping to fight. A stealthed owner is followed even among
    // enemies.
    const RoomHandler* room = owner.CurrentRoom();
    return DisableInCombat && !owner.IsStealthed() && room &&
           room->HasActiveEnemies(RoomHandler::ActiveEnemyType::All) && m_aiActor->TargetRigidbody() &&
           IsInsideRoom(room);
}

void CompanionFollowPlayerBehavior::Idle() {
    m_aiActor->ClearPath();
    StopCatchingUp();
    if (m_idleTimer > 0 || IdleAnimations.empty()) return;
    m_aiAnimator->PlayUntilFinished(OrvikUtility::RandomElement(IdleAnimations));
    m_idleTimer = static_cast<float>(Random::Range(3, 10));
}

// Online a partner's companion can come before him, and outside all rooms.
bool CompanionFollowPlayerBehavior::StandsOnFloor() const {
    return GameManager::Instance()->Dungeon()->data->GetCellSafe(m_aiActor->PathTile());
}

void CompanionFollowPlayerBehavior::Follow(PlayerController& owner) {
    constexpr float kTooFar = 30, kMinIdleTime = 2;
    float distance = Vector2::Distance(owner.CenterPosition(), m_aiActor->CenterPosition());
    // After a warp the rest still runs, so StandsOnFloor is asked again below for the new place.
    if (distance > kTooFar || !StandsOnFloor()) {
        m_sequentialPathFails = 0;
        WarpToOwner(m_aiActor);
    } else if (!m_isCatchingUp && distance > CatchUpRadius) {
        StartCatchingUp();
    }
    // Following holds the idle timer at 2 or more: 0.5 becomes 2, while 8 stays 8. So it does not
    // play an idle animation the moment it arrives.
    m_idleTimer = std::max(m_idleTimer, kMinIdleTime);
    // While the owner is over a pit or in a minecart the repath timer is not restarted, so walking
    // resumes in the first update after that.
    if (m_repathTimer <= 0 && !owner.IsOverPitAtAll && !owner.IsInMinecart() && StandsOnFloor()) WalkTo(owner);
}

void CompanionFollowPlayerBehavior::WalkTo(PlayerController& owner) {
    // Each new path forgets the last one over pits, so that the roll and the ban on falling apply
    // only while the present path needs them.
    m_triedToPathOverPit = false;
    m_repathTimer = PathInterval;
    m_aiActor->FallingProhibited = false;
    Vector2 goal = owner.specRigidbody()->UnitCenter();
    if (m_companionController && m_companionController->IsBeingPet()) {
        constexpr float kTolerance = 0.08f;
        Vector2 place =
            m_companionController->PettingDoer()->specRigidbody()->UnitCenter() + m_companionController->PetOffset();
        if (Vector2::Distance(place, m_aiActor->specRigidbody()->UnitCenter()) < kTolerance)
            m_aiActor->ClearPath();
        else
            m_aiActor->PathfindToPosition(place, place);
    } else {
        m_aiActor->PathfindToPosition(goal);
    }
    // Only a path that falls short of the goal leads to the search over pits, and a failure is
    // counted only when that search is not allowed or falls short too.
    if (WarpIfPathIsTooLong(m_aiActor) || !m_aiActor->Path() || m_aiActor->Path()->WillReachFinalGoal)
        m_sequentialPathFails = 0;
    else if (!CanRollOverPits || !TryOverPits(goal))
        CountPathFailure();
}

// --- Pits ---

bool CompanionFollowPlayerBehavior::TryOverPits(Vector2 goal) {
    // Pits are added to the passable tiles for this search alone; PathableTiles itself stays as it
    // is.
    m_aiActor->PathfindToPosition(goal, {}, true, {}, {}, m_aiActor->PathableTiles | CellTypes::PIT);
    m_triedToPathOverPit = m_aiActor->Path() && m_aiActor->Path()->WillReachFinalGoal;
    if (m_triedToPathOverPit) m_aiActor->FallingProhibited = true;
    return m_triedToPathOverPit;
}

bool CompanionFollowPlayerBehavior::BeginsToRoll() {
    constexpr float kSpeed = 7;
    if (!CanRollOverPits || !m_triedToPathOverPit) return false;
    // The exchange stores the present state and yields the last one, so the roll starts only on
    // the step from floor to pit. When both are true it is already over the pit and nothing
    // starts.
    if (std::exchange(m_wasOverPit, m_aiActor->IsOverPitAtAll) || !m_aiActor->IsOverPitAtAll) return false;
    Log::Message("running continuous");
    m_aiActor->FallingProhibited = true;
    m_aiAnimator->PlayUntilFinished(RollAnimation);
    m_aiActor->BehaviorOverridesVelocity = true;
    // Keeps the direction in which it was walking and replaces only the speed: (3, 4) becomes
    // (4.2, 5.6).
    m_aiActor->BehaviorVelocity = m_aiActor->specRigidbody()->Velocity.Normalized() * kSpeed;
    m_aiActor->ClearPath();
    m_updateEveryFrame = true;
    return true;
}

ContinuousBehaviorResult CompanionFollowPlayerBehavior::ContinuousUpdate() {
    constexpr float kLanding = 0.7f, kSpeed = 2;
    if (!m_aiAnimator->IsPlaying(RollAnimation)) return ContinuousBehaviorResult::Finished;
    // Past 70 percent of the clip it may fall again and slows from 7 to 2. Normalizing first keeps
    // the speed at 2 however often this repeats.
    if (m_aiAnimator->CurrentClipProgress() > kLanding) {
        m_aiActor->FallingProhibited = false;
        m_aiActor->BehaviorVelocity = m_aiActor->BehaviorVelocity.Normalized() * kSpeed;
    }
    return ContinuousBehaviorResult::Continue;
}

void CompanionFollowPlayerBehavior::EndContinuousUpdate() {
    m_updateEveryFrame = false;
    m_triedToPathOverPit = false;
    m_wasOverPit = false;
    m_aiActor->FallingProhibited = false;
    m_aiActor->BehaviorOverridesVelocity = false;
}

// --- Places ---

static bool CanPlayersReach(IntVector2 cell) {
    const CellData* data = GameManager::Instance()->Dungeon()->data->GetCellSafe(cell);
    // A place without a cell counts as reachable, so it is not sent to ClimbOut; StandsOnFloor
    // deals with that case by a warp.
    return !data || !data->IsPlayerInaccessible;
}

bool CompanionFollowPlayerBehavior::IsWherePlayersCantGo() const { return !CanPlayersReach(m_aiActor->GridPosition()); }

void CompanionFollowPlayerBehavior::ClimbOut() {
    // Shares the repath timer with WalkTo, so a way out is not sought anew in every update.
    if (m_repathTimer > 0) return;
    m_repathTimer = PathInterval;
    IntVector2 cell = m_aiActor->GridPosition();
    const RoomHandler* room = GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(cell);
    std::optional<IntVector2> way =
        room ? room->GetNearestAvailableCell(cell.ToCenterVector2(), m_aiActor->Clearance(), m_aiActor->PathableTiles,
                                             false, CanPlayersReach)
             : std::nullopt;
    if (way) m_aiActor->PathfindToPosition(way->ToCenterVector2());
}

void CompanionFollowPlayerBehavior::CatchUpMovementModifier(Vector2& voluntaryVelocity, Vector2& involuntaryVelocity) {
    const PlayerController* owner = Owner();
    if (DisableInCombat && owner && owner->IsInCombat() &&
        Vector2::Distance(owner->CenterPosition(), m_aiActor->CenterPosition()) < CatchUpRadius)
        return StopCatchingUp();
    FollowBehaviorBase::CatchUpMovementModifier(voluntaryVelocity, involuntaryVelocity);
}
