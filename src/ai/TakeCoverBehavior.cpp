/*
 * Sends the creature behind a table that stands between it and its target, and lets it step out at
 * intervals. Upkeep runs down the timers that Update reads. While m_state is Disinterested, Update
 * now and then rolls for a new search; otherwise UpdateCover works out the hiding place afresh and
 * handles the state, from MovingToCover to InCover and then back and forth with PopOut. A false
 * from UpdateCover ends in BecomeDisinterested. The lists of tables and claims are shared by all
 * such creatures, so ClearPerLevelData has to empty them between floors.
 */
#include "ai/TakeCoverBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "core/CollisionLayer.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/breakables/FlippableCover.h"

CLASS(TakeCoverBehavior, MovementBehaviorBase, PathInterval, LineOfSightToLeaveCover, MaxCoverDistance,
      MaxCoverDistanceToTarget, FlipCoverDistance, InsideCoverTime, OutsideCoverTime, PopOutSpeedMultiplier,
      PopInSpeedMultiplier, InitialCoverChance, RepeatingCoverChance, RepeatingCoverInterval, coverAnimations,
      emergeAnimations);

// GatherTables fills allCover only while it is empty, so without this the next floor would go on
// with the tables of the last.
void TakeCoverBehavior::ClearPerLevelData() {
    allCover.clear();
    ClaimedCover.Clear();
}

void TakeCoverBehavior::Start() {
    // When this roll fails m_seekTimer stays 0, so the first Update may roll at once with
    // RepeatingCoverChance; after a search it waits for RepeatingCoverInterval.
    if (Random::Value() >= InitialCoverChance) return;
    SearchForCover();
    m_seekTimer = RepeatingCoverInterval;
}

void TakeCoverBehavior::Upkeep() {
    MovementBehaviorBase::Upkeep();
    DecrementTimer(m_repathTimer);
    DecrementTimer(m_coverTimer);
    DecrementTimer(m_seekTimer);
}

// ClaimedCover outlives the creature, and a claim left in it would keep the others away from the
// table.
void TakeCoverBehavior::Destroy() { ReleaseCover(); }

// --- The choice of a table ---

void TakeCoverBehavior::ReleaseCover() {
    if (m_claimedCover.Identity()) ClaimedCover.Remove(m_claimedCover);
    m_claimedCover = nullptr;
}

// Rooms are furnished one after the other.
static void GatherTables() {
    // A list taken too early would be kept with the later tables missing, as a filled one isn't
    // gathered again.
    if (Dungeon::IsGenerating || !TakeCoverBehavior::allCover.empty()) return;
    for (FlippableCover* table : FindAll<FlippableCover>()) TakeCoverBehavior::allCover.emplace_back(table);
}

void TakeCoverBehavior::SearchForCover() {
    // The old table is given up first, or the creature's own claim would rule it out.
    ReleaseCover();
    const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
    if (!target) return;
    GatherTables();
    const Dungeon& floor = *GameManager::Instance()->Dungeon();
    Vector2 center = m_aiActor->specRigidbody()->UnitCenter();
    Vector2 targetCenter = target->GetUnitCenter(ColliderType::HitBox);
    const RoomHandler* room = floor.GetRoomFromPosition(ToIntVector2(center));
    // Both the limit and the best so far: starting from 10, tables at 7, 4 and 5 bring it to 7,
    // then 4, and the last is passed over. One at exactly 10 is too far.
    float nearest = MaxCoverDistance;
    for (FlippableCover* table : allCover) {
        if (!table || table->IsBroken() || ClaimedCover.Contains(table)) continue;
        if (floor.GetRoomFromPosition(ToIntVector2(Vector2(table->transform()->Position()))) != room) continue;
        Vector2 place = table->specRigidbody()->UnitCenter();
        float distance = Vector2::Distance(center, place);
        if (distance >= nearest || Vector2::Distance(targetCenter, place) >= MaxCoverDistanceToTarget) continue;
        nearest = distance;
        m_claimedCover = table;
    }
    if (!m_claimedCover) return;
    ClaimedCover.Add(m_claimedCover);
    m_repathTimer = 0;
    m_state = CoverState::MovingToCover;
}

// The first one where none is on that layer: not all tables stop bullets before they are flipped.
static const PixelCollider* ColliderOn(const SpeculativeRigidbody& body, CollisionLayer layer) {
    for (const PixelCollider* collider : body.PixelColliders)
        if (collider->CollisionLayer == layer) return collider;
    return body.PrimaryPixelCollider();
}

// Behind the table as the target sees it: on the side that its direction leads away from, if that side is wide enough.
Vector2 TakeCoverBehavior::CalculateCoverPosition(Vector2 targetPosition) {
    // The order is shared with coverAnimations, emergeAnimations and kAwayFromIt, which
    // m_tableQuadrant indexes. Other methods also rely on even meaning above or below, and on less
    // than 2 meaning that it faces right.
    enum { Above, Right, Below, Left };
    const SpeculativeRigidbody& body = *m_aiActor->specRigidbody();
    const SpeculativeRigidbody& tableBody = *m_claimedCover->specRigidbody();
    const PixelCollider& table = m_claimedCover->IsFlipped() ? *ColliderOn(tableBody, CollisionLayer::LowObstacle)
                                                             : *tableBody.PrimaryPixelCollider();
    const PixelCollider& hitbox = *ColliderOn(body, CollisionLayer::EnemyHitBox);
    Vector2 half = body.PrimaryPixelCollider()->UnitDimensions() / 2;
    Vector2 way = targetPosition - table.UnitCenter();
    bool isHorizontal = std::abs(way.x) > std::abs(way.y);
    // Tries the axis along which the target is farther off, then the other. Take a table from x
    // 10.25 to 12.25 with its centre at y 6, and a target at (20, 7): way is (8.75, 1), so the
    // side is Left, and with half.x 0.5 the place is floor(10.25) - 0.5 = 9.5 by 6. If the table
    // is lower than the hitbox, the second pass tries Below instead.
    for (int attempt = 0; attempt < 2; ++attempt, isHorizontal = !isHorizontal) {
        if (isHorizontal && table.Height() >= hitbox.Height()) {
            m_tableQuadrant = way.x >= 0 ? Left : Right;
            float x = way.x >= 0 ? std::floor(table.UnitLeft()) - half.x : std::ceil(table.UnitRight()) + half.x;
            return {x, table.UnitCenter().y};
        }
        if (!isHorizontal && table.Width() >= hitbox.Width()) {
            m_tableQuadrant = way.y >= 0 ? Below : Above;
            float y = way.y >= 0 ? std::floor(table.UnitBottom()) - half.y : std::ceil(table.UnitTop()) + half.y;
            return {table.UnitCenter().x, y};
        }
    }
    // A table that is just being flipped covers next to nothing.
    Log::Warning("Didn't find a valid cover position!");
    return m_claimedCover->transform()->Position();
}

Vector2 TakeCoverBehavior::CalculatePopOutPosition(Vector2 targetPosition) const {
    const PixelCollider& blocker = *ColliderOn(*m_claimedCover->specRigidbody(), CollisionLayer::BulletBlocker);
    const SpeculativeRigidbody& body = *m_aiActor->specRigidbody();
    Vector2 half = body.PrimaryPixelCollider()->UnitDimensions() / 2;
    Vector2 center = blocker.UnitCenter();
    // From above or below it steps out past the end nearer to the target: with ends at 10 and 12,
    // half.x 0.5 and a target at x 4, x becomes 9.5.
    if (m_tableQuadrant % 2 == 0)
        return {targetPosition.x < center.x ? blocker.UnitLeft() - half.x : blocker.UnitRight() + half.x,
                m_coverPosition.y};
    // From the left or right it leaves past the top or bottom. Downwards it must go a whole hitbox
    // height: bottom 5, height 1.5 and half.y 0.25 give 3.75, so its primary collider starts at
    // 3.5 and a hitbox rising from there ends at 5.
    float height = ColliderOn(body, CollisionLayer::EnemyHitBox)->UnitDimensions().y;
    return {m_coverPosition.x,
            targetPosition.y < center.y ? blocker.UnitBottom() - height + half.y : blocker.UnitTop() + half.y};
}

void TakeCoverBehavior::FlipCover() const {
    using enum DungeonDataDirection;
    // Indexed by m_tableQuadrant: whoever hides above may only tip the table south, whoever hides
    // on the right only west, so that it falls away from the hider.
    static constexpr std::array kAwayFromIt = {SOUTH, WEST, NORTH, EAST};
    SpeculativeRigidbody* body = m_aiActor->specRigidbody();
    if (!m_claimedCover->IsFlipped() && Vector2::Distance(body->UnitCenter(), m_coverPosition) <= FlipCoverDistance &&
        m_claimedCover->GetFlipDirection(body) == kAwayFromIt[m_tableQuadrant])
        m_claimedCover->Flip(body);
}

// --- Hiding ---

bool TakeCoverBehavior::LastEnemyAndCantSeePlayer() const {
    constexpr float kPatience = 1;
    // Only EnterCover resets the timer, so a last enemy that has given up this way starts no new
    // search while it remains the only one active.
    return m_failedLineOfSightTimer > kPatience &&
           m_aiActor->parentRoom->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All) == 1;
}

bool TakeCoverBehavior::HuntsOnlyEnemies() const {
    return m_aiActor->CanTargetEnemies() && !m_aiActor->CanTargetPlayers();
}

BehaviorResult TakeCoverBehavior::Update() {
    const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
    if (!target) return BehaviorResult::Continue;
    if (m_aiShooter) m_aiShooter->OverrideAimPoint.reset();
    if (m_state == CoverState::Disinterested) {
        if (HuntsOnlyEnemies() || LastEnemyAndCantSeePlayer() || m_seekTimer > 0) return BehaviorResult::Continue;
        m_seekTimer = RepeatingCoverInterval;
        if (Random::Value() < RepeatingCoverChance) SearchForCover();
        return m_claimedCover ? BehaviorResult::SkipRemainingClassBehaviors : BehaviorResult::Continue;
    }
    // Taken before UpdateCover, which may change m_tableQuadrant, because the animation to be
    // ended belongs to the old side.
    int previousTableQuadrant = m_tableQuadrant;
    if (UpdateCover(target->GetUnitCenter(ColliderType::HitBox))) return BehaviorResult::SkipRemainingClassBehaviors;
    BecomeDisinterested(previousTableQuadrant);
    return BehaviorResult::Continue;
}

bool TakeCoverBehavior::UpdateCover(Vector2 target) {
    if (!m_claimedCover || m_claimedCover->IsBroken() || HuntsOnlyEnemies()) return false;
    int previousTableQuadrant = m_tableQuadrant;
    // Runs during PopOut too, so m_tableQuadrant follows the target even while m_coverPosition is
    // held below.
    Vector2 coverPosition = CalculateCoverPosition(target);
    if (Vector2::Distance(m_claimedCover->specRigidbody()->UnitCenter(), target) >= MaxCoverDistanceToTarget)
        return false;
    if (m_state == CoverState::InCover && m_coverTimer <= 0 && LastEnemyAndCantSeePlayer()) return false;
    if (m_aiAnimator->FpsScale() < 1) return false;
    if (m_state != CoverState::PopOut) m_coverPosition = coverPosition;
    FlipCover();
    switch (m_state) {
        case CoverState::PopOut: return UpdatePopOut();
        case CoverState::InCover: return UpdateInCover(target, previousTableQuadrant);
        default: return UpdateMovingToCover();
    }
}

bool TakeCoverBehavior::UpdatePopOut() {
    constexpr float kNear = 2;
    if (m_coverTimer <= 0) {
        EnterCover();
        SetPace(PopInSpeedMultiplier);
        return true;
    }
    if (m_repathTimer > 0) return true;
    m_repathTimer = PathInterval;
    // A real path, which can fail and end the hiding, is sought only from more than 2 away;
    // nearer, the result is true in any case.
    if (Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(), m_popOutPosition) > kNear)
        return WalkTo(m_popOutPosition);
    m_aiActor->FakePathToPosition(m_popOutPosition);
    return true;
}

bool TakeCoverBehavior::UpdateInCover(Vector2 target, int previousTableQuadrant) {
    if (m_aiShooter && !m_aiActor->HasLineOfSightToTarget())
        m_aiShooter->SetOverrideAimDirection(Vector2(m_tableQuadrant < 2 ? 1.0f : -1.0f, 0));
    if (m_coverTimer <= 0) {
        // m_coverTimer isn't wound up again while the view is blocked, so each Update tries anew
        // with a place that fits where the target is now, and the time spent waiting adds up.
        m_popOutPosition = CalculatePopOutPosition(target);
        if (!LineOfSightToLeaveCover || m_aiActor->HasLineOfSightToTargetFromPosition(m_popOutPosition)) {
            LeaveCover();
            return true;
        }
        m_failedLineOfSightTimer += m_deltaTime;
    }
    if (m_repathTimer <= 0) {
        m_repathTimer = PathInterval;
        if (Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(), m_coverPosition) > kTolerance) {
            // The crouch has to end before it walks, and the one playing may be that of the side
            // it hid on before.
            m_aiAnimator->EndAnimationIf(coverAnimations[previousTableQuadrant]);
            if (!WalkTo(m_coverPosition)) return false;
        }
    }
    const std::string& crouching = coverAnimations[m_tableQuadrant];
    if (m_aiActor->PathComplete() && !m_aiActor->spriteAnimator()->IsPlaying(crouching))
        m_aiAnimator->PlayUntilFinished(crouching);
    return true;
}

bool TakeCoverBehavior::UpdateMovingToCover() {
    if (m_repathTimer <= 0) {
        m_repathTimer = PathInterval;
        if (Vector2::Distance(m_aiActor->specRigidbody()->UnitCenter(), m_coverPosition) > kTolerance &&
            !WalkTo(m_coverPosition))
            return false;
    }
    if (m_aiActor->PathComplete()) EnterCover();
    return true;
}

void TakeCoverBehavior::EnterCover() {
    m_state = CoverState::InCover;
    m_repathTimer = 0;
    m_coverTimer = InsideCoverTime;
    m_failedLineOfSightTimer = 0;
}

void TakeCoverBehavior::LeaveCover() {
    m_state = CoverState::PopOut;
    m_repathTimer = 0;
    m_coverTimer = OutsideCoverTime;
    // Speed 4 with a multiplier of 2 becomes 8, and SetPace(1) later takes the 2 out again; if
    // something else halves the speed meanwhile, 2 is left. A multiplier must not be 0, as the
    // next change divides by it.
    SetPace(PopOutSpeedMultiplier);
    // Given the same time as m_coverTimer, so the leap ends about when it turns back.
    m_aiAnimator->PlayForDuration(emergeAnimations[m_tableQuadrant], OutsideCoverTime);
}

// Of its speed, which others may change meanwhile.
void TakeCoverBehavior::SetPace(float pace) { m_aiActor->MovementSpeed *= pace / std::exchange(m_pace, pace); }

// False, standing still, when the place can't be reached.
bool TakeCoverBehavior::WalkTo(Vector2 position) {
    if (m_aiActor->PathfindToPosition(position, position)) return true;
    m_aiActor->ClearPath();
    return false;
}

void TakeCoverBehavior::BecomeDisinterested(int previousTableQuadrant) {
    m_state = CoverState::Disinterested;
    m_seekTimer = RepeatingCoverInterval;
    if (m_aiShooter) m_aiShooter->OverrideAimPoint.reset();
    // Without this it would keep the pace of its last leap or return.
    SetPace(1);
    m_aiAnimator->EndAnimationIf(coverAnimations[previousTableQuadrant]);
    m_aiAnimator->EndAnimationIf(emergeAnimations[previousTableQuadrant]);
}
