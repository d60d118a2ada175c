/*
 * Picks goals for companions: a player to escort, places around the owner in a fight, a roomy
 * spot, or a chest to bark at. A behavior chooses its goal from the state of the player and the
 * room, and asks for a path when m_repathTimer has run out, so path finding isn't done every
 * frame. Returning SkipRemainingClassBehaviors claims the movement, and Continue leaves it to
 * others. Warping comes from FollowBehaviorBase, whose helpers the second behavior borrows without
 * deriving from it.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/FollowBehaviorBase.h"
#include "ai/Path.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/loot/Chest.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"

// What companions do instead of following.

// Escorts the first player, and fights with it in rooms that are shut.
class CopMovementBehavior : public FollowBehaviorBase {
public:
    BehaviorResult Update() override {
        constexpr float kTooFar = 30;
        UpdateDustUps();
        const PlayerController* owner = m_aiActor->CompanionOwner;
        // An owner who plays on the other peer is escorted in person; otherwise it is the leading
        // player, whoever owns the companion.
        const bool isPartners = owner && owner->IsRemotePlayer();
        const PlayerController* player = isPartners ? owner : LeadingPlayer();
        const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
        if (!room) {
            m_aiActor->ClearPath();
            return BehaviorResult::Continue;
        }
        // Leaves the fight to other behaviors, but just once the companion itself is in the sealed
        // room; until then it goes on following. A stealthed player is followed even there.
        if (DisableInCombat && !player->IsStealthed() && room->IsSealed() && IsInsideRoom(room)) {
            StopCatchingUp();
            return BehaviorResult::Continue;
        }
        float distance = Vector2::Distance(player->CenterPosition(), m_aiActor->CenterPosition());
        if (distance <= IdealRadius) {
            Idle();
        } else if (distance > kTooFar) {
            m_sequentialPathFails = 0;
            WarpToOwner(m_aiActor);
        } else {
            m_hasIdled = false;
            Follow(*player, distance);
        }
        return BehaviorResult::SkipRemainingClassBehaviors;
    }

private:
    void Idle() {
        m_aiActor->ClearPath();
        StopCatchingUp();
        // One idle animation per stop. While CatchUpOutAnimation still plays, m_hasIdled stays
        // false and a later update tries again.
        if (m_hasIdled || IdleAnimations.empty() || m_aiAnimator->IsPlaying(CatchUpOutAnimation)) return;
        m_aiAnimator->PlayUntilCancelled(OrvikUtility::RandomElement(IdleAnimations));
        m_hasIdled = true;
    }

    void Follow(const PlayerController& player, float distance) {
        if (!m_isCatchingUp && distance > CatchUpRadius) {
            if (CatchUpAnimation.empty()) m_aiAnimator->EndAnimation();
            StartCatchingUp();
        } else if (!m_isCatchingUp && distance < CatchUpRadius) {
            m_aiAnimator->EndAnimation();
        }
        if (m_repathTimer > 0 || !player.specRigidbody() || player.IsInMinecart()) return;
        m_repathTimer = PathInterval;
        m_aiActor->PathfindToPosition(player.specRigidbody()->UnitCenter());
        // Counts a failure when there is a path that falls short of the player. A warp, no path or
        // a full one starts the count over, so just failures in a row add up.
        if (WarpIfPathIsTooLong(m_aiActor) || !m_aiActor->Path() || m_aiActor->Path()->WillReachFinalGoal)
            m_sequentialPathFails = 0;
        else
            CountPathFailure();
    }

    bool m_hasIdled = false;  // since it last moved
};
CLASS(CopMovementBehavior, FollowBehaviorBase);

// In a fight, walks from place to place around its owner.
class SimpleTurtleMillAboutBehavior : public MovementBehaviorBase {
public:
    float PathInterval = 0.25f;
    float TargetInterval = 3;
    float MillRadius = 5;

    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        DecrementTimer(m_repathTimer);
        DecrementTimer(m_newPositionTimer);
    }

    BehaviorResult Update() override {
        constexpr float kTooFar = 30, kReached = 0.25f, kOwnerIsGone = 1.75f;  // the last one in radii
        if (FollowBehaviorBase::HasToWait(m_aiActor)) return BehaviorResult::SkipAllRemainingBehaviors;
        PlayerController* owner = m_aiActor->CompanionOwner;
        if (!owner) owner = LeadingPlayer();
        // Starts from the base speed on each update, also outside a fight. Otherwise the increase
        // below would build up and outlast the fight.
        float speed = m_aiActor->MovementSpeed = m_aiActor->BaseMovementSpeed();
        if (!owner || !owner->IsInCombat()) return BehaviorResult::Continue;

        float distance = Vector2::Distance(m_aiActor->CenterPosition(), m_currentTargetPosition);
        float ownersDistance = Vector2::Distance(owner->CenterPosition(), m_currentTargetPosition);
        // A new place is due after TargetInterval, on arrival, or when the owner is more than 1.75
        // * 5 = 8.75 units from the old one. The timer begins at zero, so the first update in a
        // fight picks one.
        if (m_newPositionTimer <= 0 || distance <= kReached || ownersDistance > kOwnerIsGone * MillRadius) {
            m_aiActor->ClearPath();
            m_currentTargetPosition = GetNewTargetPosition(*owner);
            m_newPositionTimer = TargetInterval;
        } else if (distance > kTooFar) {
            FollowBehaviorBase::WarpToOwner(m_aiActor);
        }
        // The further off, the faster: 15 units away is halfway to kTooFar and gives 1.5 times the
        // speed.
        m_aiActor->MovementSpeed = Mathf::Lerp(speed, 2 * speed, distance / kTooFar);
        if (m_repathTimer > 0 || owner->IsOverPitAtAll || owner->IsInMinecart())
            return BehaviorResult::SkipRemainingClassBehaviors;
        m_repathTimer = PathInterval;
        m_aiActor->FallingProhibited = false;
        m_aiActor->PathfindToPosition(m_currentTargetPosition);
        // A path that can't reach the place leads to a warp as well, unless the first test has
        // already warped.
        if (!FollowBehaviorBase::WarpIfPathIsTooLong(m_aiActor) && m_aiActor->Path() &&
            !m_aiActor->Path()->WillReachFinalGoal)
            FollowBehaviorBase::WarpToOwner(m_aiActor);
        return BehaviorResult::SkipRemainingClassBehaviors;
    }

private:
    // Rather where the owner is going.
    Vector2 GetNewTargetPosition(const PlayerController& owner) const {
        constexpr int kTries = 30;
        const SpeculativeRigidbody& body = *owner.specRigidbody();
        for (int i = 0; i < kTries; ++i) {
            // With a MillRadius of 5 this is 2.5 to 5 units in a random direction, and up to 7.5
            // more along the owner's movement.
            Vector2 way = Random::InsideUnitCircle().Normalized() * (Random::Range(0.5f, 1.0f) * MillRadius);
            Vector2 ahead = body.Velocity.Normalized() * Random::Range(0.0f, 1.5f * MillRadius);
            Vector2 place = body.GetUnitCenter(ColliderType::HitBox) + way + ahead;
            const CellData* cell = GameManager::Instance()->Dungeon()->data->GetCellSafe(ToIntVector2(place));
            if (cell && cell->IsPassable()) return place;
        }
        // After 30 places without a passable cell it settles for the owner's feet.
        return body.HitboxPixelCollider()->UnitBottomCenter();
    }

    Vector2 m_currentTargetPosition;
    float m_repathTimer = 0;
    float m_newPositionTimer = 0;
};
CLASS(SimpleTurtleMillAboutBehavior, MovementBehaviorBase, PathInterval, TargetInterval, MillRadius);

// In a fight, finds a roomy place and stays there.
class BabyGoodMimicCombatMovementBehavior : public MovementBehaviorBase {
public:
    float PathInterval = 0.25f;

    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        DecrementTimer(m_repathTimer);
    }

    BehaviorResult Update() override {
        if (m_repathTimer <= 0) {
            const PlayerController* owner = m_aiActor->CompanionOwner;
            if (!owner) owner = GameManager::Instance()->BestActivePlayer();
            if (!owner) return BehaviorResult::Continue;
            RoomHandler* room = owner->CurrentRoom();
            bool isFighting = room && owner->IsInCombat() && room->IsSealed();
            // The place is kept as long as the owner fights in the same room, so the companion
            // stays put. A new room or the end of the fight drops it.
            if (m_cachedRoom != room || !isFighting) m_targetPos.reset();
            if (isFighting && !m_targetPos) FindPlace(room);
            if (m_targetPos) {
                m_aiActor->PathfindToPosition(*m_targetPos);
                m_repathTimer = PathInterval;
            }
        }
        return m_targetPos ? BehaviorResult::SkipRemainingClassBehaviors : BehaviorResult::Continue;
    }

private:
    void FindPlace(RoomHandler* room) {
        m_cachedRoom = room;
        // Tries a square of 3 by 3 cells, then 2 by 2, then a single cell. Half of size - 1 moves
        // from the returned cell to the middle: (10, 4) becomes (11, 5) for size 3 and (10.5, 4.5)
        // for size 2. If none is found, the next update searches again.
        for (int size = 3; size > 0 && !m_targetPos; --size)
            if (auto cell = room->GetRandomAvailableCell({size, size}, CellTypes::FLOOR))
                m_targetPos = cell->ToVector2() + Vector2(1, 1) * (static_cast<float>(size - 1) / 2);
    }

    float m_repathTimer = 0;
    std::optional<Vector2> m_targetPos;
    Ref<RoomHandler> m_cachedRoom;  // in which that place is
};
CLASS(BabyGoodMimicCombatMovementBehavior, MovementBehaviorBase, PathInterval);

// Barks at chests that aren't what they seem.
class BarkAtMimicsBehavior : public MovementBehaviorBase {
public:
    float PathInterval = 0.25f;
    bool DisableInCombat = true;
    float IdealRadius = 3;
    std::string BarkAnimation = "bark";

    void Upkeep() override {
        MovementBehaviorBase::Upkeep();
        DecrementTimer(m_repathTimer);
    }

    BehaviorResult Update() override {
        const PlayerController* player = m_aiActor->CompanionOwner ? m_aiActor->CompanionOwner.Get() : LeadingPlayer();
        const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
        if (!room) return BehaviorResult::Continue;
        const Chest* mimic = DisableInCombat && room->IsSealed() ? nullptr : FindMimic(room);
        if (!mimic || !mimic->specRigidbody()) {
            // Also stops a bark begun earlier, when the chest has been opened or a fight has
            // begun.
            m_aiAnimator->EndAnimationIf(BarkAnimation);
            return BehaviorResult::Continue;
        }
        m_aiAnimator->EndAnimationIf("pet");
        Vector2 place = mimic->specRigidbody()->UnitCenter();
        if (Vector2::Distance(place, m_aiActor->CenterPosition()) <= IdealRadius) {
            m_aiActor->ClearPath();
            // Tested first so that the animation isn't started afresh on each update.
            if (!m_aiAnimator->IsPlaying(BarkAnimation)) m_aiAnimator->PlayUntilCancelled(BarkAnimation);
        } else if (m_repathTimer <= 0) {
            m_repathTimer = PathInterval;
            m_aiActor->PathfindToPosition(place);
        }
        return BehaviorResult::SkipRemainingClassBehaviors;
    }

private:
    static const Chest* FindMimic(const RoomHandler* room) {
        // Takes the first match in the list, not the nearest. The room is the player's, not the
        // companion's.
        for (const Chest* chest : StaticReferenceManager::AllChests)
            if (chest && !chest->IsOpen && chest->IsMimic() && chest->GetAbsoluteParentRoom() == room) return chest;
        return nullptr;
    }

    float m_repathTimer = 0;
};
CLASS(BarkAtMimicsBehavior, MovementBehaviorBase, PathInterval, DisableInCombat, IdealRadius, BarkAnimation);
