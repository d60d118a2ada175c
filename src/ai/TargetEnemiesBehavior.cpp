/*
 * Gives the creature the nearest enemy in its room that allies may target. Upkeep runs down
 * m_losTimer; whenever it is out, Update drops a target that is beyond reach or, if it holds none,
 * takes what FindTarget picks, with Sees testing the line of sight. PlayerTarget holds the choice,
 * although here it is an enemy.
 */
#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "ai/TargetBehaviorBase.h"
#include "core/CollisionLayer.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PhysicsEngine.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

// Fights the nearest of the other enemies.
class TargetEnemiesBehavior : public TargetBehaviorBase {
public:
    bool LineOfSight = true;
    bool ObjectPermanence = true;  // keeps its target between searches
    float SearchInterval = 0.25f;

    void Upkeep() override { DecrementTimer(m_losTimer); }

    BehaviorResult Update() override {
        if (m_losTimer > 0) return BehaviorResult::Continue;
        m_losTimer = SearchInterval;
        if (const GameActor* target = m_aiActor->PlayerTarget; target && IsBeyondReach(*target)) {
            m_aiActor->PlayerTarget = nullptr;
            m_aiActor->ClearPath();
            // The search for another is left to the next interval, so the creature spends one
            // without a target.
            return BehaviorResult::SkipRemainingClassBehaviors;
        }
        if (!ObjectPermanence) m_aiActor->PlayerTarget = nullptr;
        if (m_aiActor->PlayerTarget || !m_aiActor->CanTargetEnemies()) return BehaviorResult::Continue;

        AIActor* target = FindTarget();
        m_aiActor->PlayerTarget = target;
        if (target && m_aiShooter) m_aiShooter->AimAtPoint(target->CenterPosition());
        // Only the first engagement holds back all the remaining behaviours; later ones hold back
        // those of this class.
        if (m_aiActor->HasBeenEngaged()) return BehaviorResult::SkipRemainingClassBehaviors;
        m_aiActor->SetHasBeenEngaged(true);
        return BehaviorResult::SkipAllRemainingBehaviors;
    }

private:
    AIActor* FindTarget() const {
        const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
        const RoomHandler* room = floor.GetAbsoluteRoomFromPosition(m_aiActor->GridPosition());
        AIActor* nearest = nullptr;
        float nearestDistance = std::numeric_limits<float>::max();
        if (!room) return nullptr;
        for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
            if (!enemy || enemy == m_aiActor || !IsTargetOfAllies(*enemy)) continue;
            float distance = Vector2::Distance(enemy->CenterPosition(), m_aiActor->CenterPosition());
            // Distance is tested first, which saves rays: once an enemy at 3 has been seen, one at
            // 5 needs none.
            if (distance >= nearestDistance || (LineOfSight && !Sees(*enemy, distance))) continue;
            nearest = enemy;
            nearestDistance = distance;
        }
        return nearest;
    }

    bool Sees(const AIActor& enemy, float distance) const {
        std::unique_ptr<RaycastResult> hit;
        Vector2 eyes = m_aiActor->CenterPosition();
        bool isHit = PhysicsEngine::Instance()->Raycast(eyes, enemy.CenterPosition() - eyes, distance, hit, true, true,
                                                        CollisionMask::StandardPlayerVisibilityMask, {}, false, {},
                                                        m_aiActor->specRigidbody());
        // Whatever stands in the way is hit instead of the enemy's own body, and then the enemy
        // doesn't count as seen.
        bool isSeen = isHit && hit->SpeculativeRigidbody == enemy.specRigidbody();
        // The hit goes back to the pool only after the comparison above has read it.
        RaycastResult::Pool.Free(hit);
        return isSeen;
    }

    float m_losTimer = 0;
};
CLASS(TargetEnemiesBehavior, TargetBehaviorBase, LineOfSight, ObjectPermanence, SearchInterval);
