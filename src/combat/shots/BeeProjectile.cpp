/*
 * Steers a shot towards a target that a routine looks up once a second. The velocity hook starts
 * that routine, turns the heading a little each time it is called and slows the shot while it
 * points the wrong way. A hit clears the target and notes the enemy, so the next search by a
 * player's shot passes over it.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileMotionModule.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

// Chases whom it has chosen, the faster the better it points at him; and somebody else after each hit.
class BeeProjectile : public Projectile {
public:
    float angularAcceleration = 10;  // degrees a second
    Ref<GameActor> CurrentTarget;

    void WhenStarted() override {
        Projectile::WhenStarted();
        OnHitEnemy.Add<&BeeProjectile::HandleHitEnemy>(this);
        Projectile::ModifyVelocity.Add<&BeeProjectile::ModifyVelocityLocal>(this);
    }

private:
    void HandleHitEnemy(Projectile*, SpeculativeRigidbody* body, bool) {
        // Until the next search finds somebody, the shot flies straight on at full speed.
        CurrentTarget = nullptr;
        // Just the last enemy hit is remembered, so two enemies can be hit in turn. If a player's
        // shot finds no other enemy, it stays without a target.
        if (body && body->aiActor()) m_previouslyHitEnemy = body->aiActor();
    }

    Routine FindTarget() {
        m_coroutineIsActive = true;
        while (true) {
            if (const auto* player = As<PlayerController>(Owner())) {
                // If nobody is found, the present target is kept.
                if (AIActor* enemy = NearestEnemy(*player)) CurrentTarget = enemy;
            } else {
                CurrentTarget = GameManager::Instance()->GetPlayerClosestToPoint(transform()->Position());
            }
            co_await Seconds(1);
        }
    }

    AIActor* NearestEnemy(const PlayerController& player) const {
        const RoomHandler* room = GetAbsoluteRoom(player.transform()->Position());
        // Distance is measured from the player, not from the shot, so the enemy nearest to the
        // player is chosen.
        Vector2 center = player.specRigidbody()->UnitCenter();
        AIActor* nearest = nullptr;
        float least = Mathf::Infinity;
        // Without a room around the player, the general enemy list is searched instead.
        for (AIActor* enemy : room ? room->ActiveEnemies() : RoomHandler::EnemyList()) {
            if (!enemy || enemy == m_previouslyHitEnemy || enemy->IsGone || !IsTargetOfAllies(*enemy) ||
                !enemy->specRigidbody() || !enemy->healthHaver() || enemy->healthHaver()->IsDead())
                continue;
            float distance = Vector2::Distance(enemy->specRigidbody()->GetUnitCenter(ColliderType::HitBox), center);
            if (distance >= least) continue;
            least = distance;
            nearest = enemy;
        }
        return nearest;
    }

    Vector2 ModifyVelocityLocal(Vector2) {
        constexpr float kSlowest = 0.25f, kSlowestAngle = 60;
        // The search loop has no end of its own; the flag it sets keeps a second one from being
        // started.
        if (!m_coroutineIsActive) StartRoutine(FindTarget());
        // The incoming velocity is ignored; the result is built anew from Direction and Speed.
        float before = ToAngle(Direction), heading = before, speed = 1;
        if (CurrentTarget && !CurrentTarget->IsGone && CurrentTarget->specRigidbody()) {
            float target = ToAngle(CurrentTarget->specRigidbody()->GetUnitCenter(ColliderType::HitBox) -
                                   specRigidbody()->UnitCenter());
            heading = Mathf::MoveTowardsAngle(before, target, angularAcceleration * OrvikTime::DeltaTime());
            float off = std::abs(Mathf::DeltaAngle(heading, target));
            // The error left after turning sets the speed: 0 degrees gives the full speed, 30
            // gives 0.625 of it, and 60 or more gives 0.25.
            speed = Mathf::Lerp(1, kSlowest, Mathf::Clamp01(off / kSlowestAngle));
        }
        // The motion module is turned by the same angle, so that its own path keeps to the new
        // heading.
        if (OverrideMotionModule) OverrideMotionModule->AdjustRightVector(Mathf::DeltaAngle(before, heading));
        return OrvikMathCollege::DegreesToVector(heading, speed * Speed);
    }

    bool m_coroutineIsActive = false;
    Ref<AIActor> m_previouslyHitEnemy;
};
CLASS(BeeProjectile, Projectile, angularAcceleration);
