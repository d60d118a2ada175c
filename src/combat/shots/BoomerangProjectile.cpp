/*
 * Plans a route through the enemies of a room when the shot starts, then steers along it and back
 * to a player. GatherTargetEnemies fills a queue by going from each chosen enemy to the nearest
 * one left. Move turns towards the front of the queue, or towards the player once it is empty, and
 * ends the flight when the player is reached. Hitting the front enemy removes it, and so does
 * being held up by walls for too long. Both collision handlers work with Move through the two
 * targetless timers.
 */
#include <deque>

#include "actors/AIActor.h"
#include "actors/TargetOfAllies.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

// Flies from one enemy to the next, stuns them, and comes back to whoever threw it.
class BoomerangProjectile : public Projectile {
public:
    float StunDuration = 5;
    float trackingSpeed = 5;  // degrees a second
    bool stopTrackingIfLeaveRadius = false;
    bool UsesMouseAimPoint = false;
    // Zero or less means no limit.
    int MaximumNumberOfTargets = -1;
    // Limits the way from one enemy to the next, not the way to the first; zero or less means no
    // limit.
    float MaximumTraversalDistance = -1;

    void WhenStarted() override {
        Projectile::WhenStarted();
        if (PossibleSourceGun && PossibleSourceGun->OwnerHasSynergy(CustomSynergyType::CRAVE_THE_GLAIVE)) {
            // The limits have to be lifted before GatherTargetEnemies, which reads them once to
            // plan the whole route.
            MaximumNumberOfTargets = -1;
            MaximumTraversalDistance = -1;
        }
        specRigidbody()->OnRigidbodyCollision.Add<&BoomerangProjectile::HandleRigidbodyCollision>(this);
        specRigidbody()->OnTileCollision.Add<&BoomerangProjectile::HandleTileCollision>(this);
        RemainingEnemiesToHit.clear();
        GatherTargetEnemies();
        const auto* player = As<PlayerController>(Owner());
        if (!RemainingEnemiesToHit.empty())
            transform()->SetEulerAngles({0, 0, AngleTo(RemainingEnemiesToHit.front())});
        else if (player && player->CurrentGun())
            transform()->SetEulerAngles({0, 0, player->CurrentGun()->gunAngle});
    }

protected:
    void Move() override {
        constexpr float kCaught = 1;
        while (!RemainingEnemiesToHit.empty() && !RemainingEnemiesToHit.front()) RemainingEnemiesToHit.pop_front();
        // With nobody left in the queue, the player becomes the target.
        const GameActor* target = RemainingEnemiesToHit.empty() ? static_cast<GameActor*>(throwerPlayer.Get())
                                                                : RemainingEnemiesToHit.front().Get();
        float dt = OrvikTime::DeltaTime();
        // After a wall the shot holds its heading for a while, since turning back to the target at
        // once could press it against the same wall.
        if (m_targetlessTime > 0) {
            m_targetlessTime -= dt;
            m_elapsedTargetlessTime += dt;
        } else if (target) {
            float heading = transform()->EulerAngles().z;
            transform()->SetEulerAngles({0, 0, Mathf::MoveTowardsAngle(heading, AngleTo(target), trackingSpeed * dt)});
        }
        // The velocity follows the heading, so the shot flies in curves and can't turn on the
        // spot.
        LastVelocity = specRigidbody()->Velocity = Vector2(transform()->Right()) * baseData.speed;
        // The player catches it within 1 unit, and only when no enemies are left; passing by
        // earlier doesn't count.
        if (target && target == throwerPlayer &&
            Vector2::Distance(target->CenterPosition(), transform()->Position()) < kCaught)
            DieInAir(true);
    }

private:
    float AngleTo(const GameActor* target) const {
        return ToAngle(target->CenterPosition() - Vector2(transform()->Position()));
    }

    void GatherTargetEnemies() {
        Vector2 origin = transform()->Position();
        const RoomHandler* room = GetAbsoluteRoom(origin);
        // The closest active player is taken rather than the owner. This comes before the room
        // check, so that the shot has somebody to return to even without a room.
        throwerPlayer = GameManager::Instance()->GetActivePlayerClosestToPoint(origin);
        if (!room) return;
        // Moves just the start of the search: the first enemy is then the one nearest to the aim
        // point.
        if (UsesMouseAimPoint && throwerPlayer) origin = throwerPlayer->unadjustedAimPoint;
        // Ends at the limit or when NextFrom finds nobody; as each enemy is taken once, the loop
        // can't run on for ever.
        while (MaximumNumberOfTargets <= 0 || static_cast<int>(RemainingEnemiesToHit.size()) < MaximumNumberOfTargets) {
            AIActor* next = NextFrom(origin, *room);
            if (!next) return;
            RemainingEnemiesToHit.emplace_back(next);
            origin = next->CenterPosition();
        }
    }
    AIActor* NextFrom(Vector2 origin, const RoomHandler& room) const {
        bool isLimited = !RemainingEnemiesToHit.empty() && MaximumTraversalDistance > 0;
        // The limit is the first distance to beat, so it is itself excluded: with a limit of 4, an
        // enemy at 3.9 is taken and one at exactly 4 is not.
        float least = isLimited ? MaximumTraversalDistance : Mathf::Infinity;
        AIActor* next = nullptr;
        for (AIActor* enemy : room.ActiveEnemies()) {
            if (!enemy || !IsTargetOfAllies(*enemy) ||
                std::ranges::find(RemainingEnemiesToHit, Ref(enemy)) != RemainingEnemiesToHit.end())
                continue;
            float distance = Vector2::Distance(enemy->CenterPosition(), origin);
            if (distance >= least) continue;
            least = distance;
            next = enemy;
        }
        return next;
    }

    // It gives up whom it can't reach.
    void HandleTileCollision(CollisionData*) {
        constexpr float kGivesUpEnemy = 1, kGivesUp = 5;
        if (!RemainingEnemiesToHit.empty()) {
            // Straight flight adds up over several contacts: two spells of 0.5 s reach 1 s, and
            // the next wall contact drops this enemy.
            if (m_elapsedTargetlessTime >= kGivesUpEnemy) return ForgetFirst();
            if (m_targetlessTime <= 0) m_targetlessTime = 0.5f;
        } else {
            // On the way back the spells last 0.2 s, and the shot ends at a wall contact once they
            // add up to 5 s.
            if (m_elapsedTargetlessTime >= kGivesUp) return DieInAir();
            if (m_targetlessTime <= 0) m_targetlessTime = 0.2f;
        }
    }
    void HandleRigidbodyCollision(CollisionData* collision) {
        AIActor* enemy = collision->OtherRigidbody ? collision->OtherRigidbody->aiActor() : nullptr;
        if (!enemy) return;
        if (enemy->behaviorSpeculator()) enemy->behaviorSpeculator()->Stun(StunDuration);
        // Any enemy in the way is stunned, but one further back in the queue stays there and is
        // still visited in its turn.
        if (!RemainingEnemiesToHit.empty() && RemainingEnemiesToHit.front() == enemy) ForgetFirst();
    }
    void ForgetFirst() {
        // Clearing both timers lets the shot steer at once and gives the next target the full
        // time. The queue must not be empty here; both callers check that.
        m_targetlessTime = m_elapsedTargetlessTime = 0;
        RemainingEnemiesToHit.pop_front();
    }

    Ref<PlayerController> throwerPlayer;
    std::deque<Ref<AIActor>> RemainingEnemiesToHit;
    float m_targetlessTime = 0;         // of straight flight after a wall
    // Grows only during straight flight, not while the shot is steering.
    float m_elapsedTargetlessTime = 0;  // since it had another target
};
CLASS(BoomerangProjectile, Projectile, StunDuration, trackingSpeed, stopTrackingIfLeaveRadius, UsesMouseAimPoint,
      MaximumNumberOfTargets, MaximumTraversalDistance);
