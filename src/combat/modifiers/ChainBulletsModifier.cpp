/*
 * Sends a projectile on to another enemy each time it hits one. A hit first decides whether the
 * chain goes on, then adds a pierce so that the projectile outlives the hit, then turns it to the
 * enemy nearest to the one it struck, or in a random direction if that is allowed. The number of
 * chains so far is kept on the component.
 */
#include "actors/AIActor.h"
#include "actors/TargetOfAllies.h"
#include "combat/modifiers/PierceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"

// Sends a projectile on from whom it hit to the next enemy.
class ChainBulletsModifier : public Component {
public:
    int GuaranteedNumberOfChains = 1;
    // Drawn anew for each chain beyond the guaranteed ones: with 1 guaranteed and a chance of 0.5,
    // a second follows in half of the cases and a third in a quarter.
    float ChanceToContinueChaining = 0;
    bool BounceRandomlyOnNoTarget = true;
    // Zero or less means no limit.
    float EnemyDetectRadius = -1;

    void WhenStarted() override {
        if (auto* projectile = gameObject()->GetComponent<Projectile>())
            projectile->OnHitEnemy.Add<&ChainBulletsModifier::HandleHitEnemy>(this);
    }

private:
    void HandleHitEnemy(Projectile* projectile, SpeculativeRigidbody* body, bool) {
        if (m_numBounces >= GuaranteedNumberOfChains && Random::Value() >= ChanceToContinueChaining) return;
        // Counts even if no enemy is found below.
        ++m_numBounces;
        // With random bounces the projectile goes on in any case, so the pierce is added before
        // the search. Otherwise it is added only once there is a target, and without one this hit
        // gives no extra pierce.
        if (BounceRandomlyOnNoTarget) AddPierce(projectile);
        Vector2 direction = Random::InsideUnitCircle();
        const AIActor* hit = body ? body->aiActor() : nullptr;
        if (const AIActor* next = hit ? NearestTo(*hit) : nullptr) {
            if (!BounceRandomlyOnNoTarget) AddPierce(projectile);
            projectile->SendInDirection(next->CenterPosition() - Vector2(projectile->transform()->Position()), false);
        } else if (BounceRandomlyOnNoTarget) {
            projectile->SendInDirection(direction, false);
        }
    }

    static void AddPierce(Projectile* projectile) {
        auto* pierce = projectile->GetComponent<PierceProjModifier>();
        if (!pierce) {
            pierce = projectile->gameObject()->AddComponent<PierceProjModifier>();
            // Starts from nothing, so that a new modifier ends with exactly the one pierce added
            // below.
            pierce->penetration = 0;
        }
        pierce->penetratesBreakables = true;
        ++pierce->penetration;
    }

    const AIActor* NearestTo(const AIActor& hit) const {
        const RoomHandler* room = GetAbsoluteRoom(hit.transform()->Position());
        const AIActor* nearest = nullptr;
        // Both the limit and the best distance so far: with a radius of 5 and enemies at 7, 4 and
        // 3, the first is passed over, and 4 gives way to 3.
        float least = EnemyDetectRadius > 0 ? EnemyDetectRadius : Mathf::Infinity;
        // Where the hit enemy stands in no room, the list is empty and no target is found.
        for (const AIActor* enemy : room ? room->ActiveEnemies() : RoomHandler::EnemyList()) {
            if (!enemy || enemy == &hit || !IsTargetOfAllies(*enemy)) continue;
            float distance = Vector2::Distance(enemy->CenterPosition(), hit.CenterPosition());
            if (distance >= least) continue;
            least = distance;
            nearest = enemy;
        }
        return nearest;
    }

    int m_numBounces = 0;
};
CLASS(ChainBulletsModifier, Component, GuaranteedNumberOfChains, ChanceToContinueChaining, BounceRandomlyOnNoTarget,
      EnemyDetectRadius);
