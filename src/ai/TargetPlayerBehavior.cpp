/*
 * Picks whom a creature attacks and stores the choice in its BehaviorSpeculator, where the next
 * search finds it again. Update works only once the search timer has run out: it first keeps or
 * drops the current target, then looks for a player or an enemy, depending on what the creature
 * may target. IsLost and the enemy branch of Update share the last measured distance, and Upkeep
 * counts down both timers. The first search that gets to its end also marks the creature as
 * engaged.
 */
#include "ai/TargetPlayerBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/net/Network.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(TargetPlayerBehavior, TargetBehaviorBase, Radius, LineOfSight, ObjectPermanence, SearchInterval,
      PauseOnTargetSwitch, PauseTime);

void TargetPlayerBehavior::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) {
    TargetBehaviorBase::Init(gameObject, aiActor, aiShooter);
    m_behaviorSpeculator = gameObject->GetComponent<BehaviorSpeculator>();
}

void TargetPlayerBehavior::Upkeep() {
    DecrementTimer(m_losTimer);
    DecrementTimer(m_coopRefreshSearchTimer);
}

BehaviorResult TargetPlayerBehavior::Update() {
    if (m_losTimer > 0) return BehaviorResult::Continue;
    // Set before the outcome is known, so a search that finds nobody also waits a full
    // SearchInterval before the next try.
    m_losTimer = SearchInterval;

    if (const GameActor* target = m_behaviorSpeculator->PlayerTarget()) {
        bool isBeyondReach = IsBeyondReach(*target);
        if (!isBeyondReach && !IsLost(*target)) return BehaviorResult::Continue;
        // A target beyond reach ends this search with the path cleared, and a new one is sought
        // only after the interval. One that is merely lost falls through and can be replaced in
        // this same update.
        m_behaviorSpeculator->SetPlayerTarget(nullptr);
        if (isBeyondReach) {
            if (m_aiActor) m_aiActor->ClearPath();
            return BehaviorResult::SkipRemainingClassBehaviors;
        }
    }

    // Looked up even for a creature that hunts enemies, because the pause and m_previousPlayer
    // further down work with it.
    PlayerController* player = FindPlayer();
    GameActor* target = nullptr;
    if (!m_aiActor || (m_aiActor->CanTargetPlayers() && !m_aiActor->CanTargetEnemies())) {
        if (!player) return BehaviorResult::Continue;
        target = player;
        bool hasChoice = GameManager::Instance()->AllPlayers().size() >= 2;
        if (hasChoice || (GameNetPortal::IsMultiplayerMode() && Network::IsServer()))
            m_coopRefreshSearchTimer = PLAYER_REFRESH_TIMER;
    } else if (m_aiActor->CanTargetEnemies() && !m_aiActor->CanTargetPlayers()) {
        target = FindEnemy();
        // Gives IsLost its starting distance; otherwise the distance to an earlier target would
        // decide whether this one has outrun the creature.
        if (target)
            m_prevDistToTarget = Vector2::Distance(target->specRigidbody()->UnitCenter(),
                                                   m_behaviorSpeculator->specRigidbody()->UnitCenter());
    }
    if (target) {
        m_behaviorSpeculator->SetPlayerTarget(target);
        if (m_aiShooter) m_aiShooter->AimAtPoint(target->CenterPosition());
    }

    if (PauseOnTargetSwitch && m_aiActor && m_aiActor->HasBeenEngaged() && m_previousPlayer && player &&
        m_previousPlayer != player) {
        // A longer cooldown stands: with a PauseTime of 0.25, a remaining 0.1 becomes 0.25, while
        // 1 stays 1.
        m_behaviorSpeculator->SetAttackCooldown(std::max(m_behaviorSpeculator->AttackCooldown(), PauseTime));
        return BehaviorResult::SkipAllRemainingBehaviors;
    }
    m_previousPlayer = player;
    if (!m_aiActor || m_aiActor->HasBeenEngaged()) return BehaviorResult::SkipRemainingClassBehaviors;
    // Becoming engaged costs the creature all remaining behaviors of this update; later searches
    // skip only those of the same class.
    m_aiActor->SetHasBeenEngaged(true);
    return BehaviorResult::SkipAllRemainingBehaviors;
}

// With several players it looks for the nearest one again from time to time; an enemy may outrun it, and companions
// stay in their owner's room.
bool TargetPlayerBehavior::IsLost(const GameActor& target) {
    constexpr float kLead = 3;
    bool hasChoice = GameManager::Instance()->AllPlayers().size() >= 2 || GameNetPortal::IsMultiplayerMode();
    // Only the player branch of Update arms the refresh timer. While it stays at 0 and there is a
    // choice, a target counts as lost at every search.
    if (!ObjectPermanence || target.IsStealthed() || (hasChoice && m_coopRefreshSearchTimer <= 0)) return true;
    const auto* enemy = As<AIActor>(&target);
    if (!enemy) return false;
    float distance =
        Vector2::Distance(target.specRigidbody()->UnitCenter(), m_behaviorSpeculator->specRigidbody()->UnitCenter());
    // Each call replaces the stored distance, so the lead of 3 is measured between two checks and
    // not in total: going from 5 to 7.5 to 10 the enemy is kept, going from 5 straight to 8.5 it
    // is lost.
    bool hasOutrun = distance > std::exchange(m_prevDistToTarget, distance) + kLead;
    const PlayerController* owner = m_aiActor && !m_aiActor->IsNormalEnemy ? m_aiActor->CompanionOwner.Get() : nullptr;
    return hasOutrun || (owner && enemy->GetAbsoluteParentRoom() != owner->CurrentRoom());
}

PlayerController* TargetPlayerBehavior::FindPlayer() const {
    if (m_aiActor && GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient()) {
        // This peer doesn't choose by distance but takes the target that the network manager names
        // for the creature's NetObjID.
        const NetProcessMgr* net = GameNetPortal::Instance()->NetProcessMgr;
        return net ? net->GetMonsterTarget(m_aiActor->NetObjID) : nullptr;
    }
    if (m_aiActor && m_aiActor->SuppressTargetSwitch) return m_previousPlayer;
    return GameManager::Instance()->GetActivePlayerClosestToPoint(m_behaviorSpeculator->specRigidbody()->UnitCenter());
}

AIActor* TargetPlayerBehavior::FindEnemy() const {
    const PlayerController* owner = m_aiActor->CompanionOwner;
    if (!m_aiActor->IsNormalEnemy && owner && owner->IsStealthed()) return nullptr;
    RoomHandler* room =
        GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(m_aiActor->GridPosition());
    if (!room) return nullptr;
    AIActor* nearest = nullptr;
    float nearestDistance = std::numeric_limits<float>::max();
    for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        if (!enemy || enemy == m_aiActor || !enemy->IsNormalEnemy || enemy->IsGone || enemy->IsHarmlessEnemy) continue;
        if (enemy->healthHaver()->IsDead() || !IsTargetOfAllies(*enemy)) continue;
        float distance =
            Vector2::Distance(enemy->specRigidbody()->UnitCenter(), m_aiActor->specRigidbody()->UnitCenter());
        // At equal distances the enemy that comes first in the list stays chosen.
        if (distance >= nearestDistance) continue;
        nearest = enemy;
        nearestDistance = distance;
    }
    return nearest;
}
