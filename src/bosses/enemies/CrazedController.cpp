/*
 * Turns an enemy crazed when the enemies left in its room are all of its own kind, or when other
 * code calls GoCrazed. EachFrame watches for the moment while Idle, waits out the tell animation
 * while Transforming, then has DoCrazedBehavior swap its behaviors. Crazed is final: no path leads
 * out of it.
 */
#include "bosses/enemies/CrazedController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/SeekTargetBehavior.h"
#include "dungeon/rooms/RoomHandler.h"

CLASS(CrazedController, OrvikBehaviour, TellAnimation, SpecifyTellDuration, TellDuration, DoCharge, CrazedAnimaton,
      CrazedRunSpeed, EnableBehavior, BehaviorName, TriggerWhenLastEnemy, DisableHitAnims);

static constexpr float kCooldown = 1;  // while it prepares

void CrazedController::EachFrame() {
    if (!aiActor() || !aiActor()->IsEnabled() || !healthHaver() || healthHaver()->IsDead()) return;
    if (m_state == State::Idle) {
        if (TriggerWhenLastEnemy && behaviorSpeculator()->IsEnabled() && IsLastKind()) GoCrazed();
    } else if (m_state == State::Transforming) {
        // Renewed in each frame, so the cooldown can't run out however long the tell lasts.
        // DoCrazedBehavior puts it back to 0.
        behaviorSpeculator()->SetGlobalCooldown(kCooldown);
        // A mind that is switched off during the tell calls the change off. From Idle it can start
        // again later, with the tell from its beginning.
        if (!behaviorSpeculator()->IsEnabled())
            m_state = State::Idle;
        else if (!aiAnimator()->IsPlaying(TellAnimation))
            DoCrazedBehavior();
    }
}

bool CrazedController::IsLastKind() const {
    aiActor()->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear, s_activeEnemies);
    // Empty references are passed over, and an empty list counts as last. Two survivors with the
    // same guid both get true, so they go crazed together.
    bool isLast = std::ranges::all_of(s_activeEnemies, [this](const Ref<AIActor>& enemy) {
        return !enemy || enemy->EnemyGuid == aiActor()->EnemyGuid;
    });
    // The list is shared by all controllers, so it isn't left holding this room's enemies.
    s_activeEnemies.clear();
    return isLast;
}

void CrazedController::GoCrazed() {
    if (m_state != State::Idle) return;
    aiActor()->ClearPath();
    behaviorSpeculator()->SetGlobalCooldown(kCooldown);
    if (DisableHitAnims) aiAnimator()->HitAnimation->Type = DirectionalAnimation::DirectionType::None;
    // Without a tell there is nothing to wait for, and Transforming is skipped.
    if (TellAnimation.empty()) return DoCrazedBehavior();
    if (SpecifyTellDuration)
        aiAnimator()->PlayForDurationOrUntilFinished(TellAnimation, TellDuration, true);
    else
        aiAnimator()->PlayUntilFinished(TellAnimation, true);
    m_state = State::Transforming;
}

void CrazedController::DoCrazedBehavior() {
    BehaviorSpeculator* speculator = behaviorSpeculator();
    speculator->SetGlobalCooldown(0);
    if (DoCharge) Charge();
    if (EnableBehavior) {
        AttackBehaviorGroup::Enable(*speculator, BehaviorName);
        speculator->SetEnabled(true);
    }
    m_state = State::Crazed;
}

void CrazedController::Charge() {
    constexpr float kContactDamage = 0.5f;
    aiAnimator()->SetBaseAnim(CrazedAnimaton);
    auto run = New<SeekTargetBehavior>();
    run->StopWhenInRange = false;
    run->CustomRange = -1;
    run->LineOfSight = false;
    run->ReturnToSpawn = false;
    run->SpawnTetherDistance = 0;
    run->PathInterval = 0.25f;
    BehaviorSpeculator* speculator = behaviorSpeculator();
    speculator->MovementBehaviors = {run};
    speculator->AttackBehaviors.clear();
    // Has to follow both changes, so that the speculator takes up the new lists. From here on
    // chasing is its sole movement and the old attacks are gone.
    speculator->RefreshBehaviors();
    speculator->SetEnabled(true);
    if (CrazedRunSpeed > 0) aiActor()->MovementSpeed = CrazedRunSpeed;
    aiActor()->CollisionDamage = kContactDamage;
}
