/*
 * Three separate behaviours that shape what a creature's later ones do. One points its target at
 * explosive barrels and one sets its speed by distance; both return Continue, so the rest still
 * runs. The third holds back everything after it while certain animations play and for a delay
 * afterwards.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/OverrideBehaviorBase.h"
#include "combat/shots/ExplosionData.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/breakables/MinorBreakable.h"
#include "world/games/TurboModeController.h"

// Shoots at explosive barrels beside its target.
class RedBarrelAwareness : public OverrideBehaviorBase {
public:
    bool ShootRedBarrels = true;

    // The routine is started on the dungeon and not on the creature, so it has to check later
    // whether the creature is still there.
    void Start() override { GameManager::Instance()->Dungeon()->StartRoutine(Initialize(this)); }

    BehaviorResult Update() override {
        Ref<SpeculativeRigidbody>& target = m_aiActor->OverrideTarget;
        if (!target) target = nullptr;
        // A barrel that is broken or gone leaves the list, and if a broken one was the target,
        // that target is dropped. This must come before HandleShooting, which uses the listed
        // barrels without testing them.
        std::erase_if(m_roomRedBarrels, [&](const Ref<MinorBreakable>& barrel) {
            if (barrel && !barrel->IsBroken()) return false;
            if (barrel && target == barrel->specRigidbody()) target = nullptr;
            return true;
        });
        if (ShootRedBarrels) HandleShooting();
        return BehaviorResult::Continue;
    }

private:
    static FreeRoutine Initialize(Ref<RedBarrelAwareness> self) {
        while (Dungeon::IsGenerating) co_await NextFrame();
        // The creature may have gone while the floor was being generated.
        if (!self->m_aiActor) co_return;
        const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
        const RoomHandler* room = floor.GetAbsoluteRoomFromPosition(self->m_aiActor->GridPosition());
        for (MinorBreakable* breakable : StaticReferenceManager::AllMinorBreakables) {
            if (!breakable || !breakable->explodesOnBreak) continue;
            IntVector2 cell = ToIntVector2(Vector2(breakable->transform()->Position()));
            // Rooms are compared once, so the list keeps to the room in which the creature stood
            // at that time, even if it leaves.
            if (floor.GetAbsoluteRoomFromPosition(cell) == room) self->m_roomRedBarrels.emplace_back(breakable);
        }
    }

    void HandleShooting() {
        constexpr float kReach = 1.25f;  // of its usual distance
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return;
        // A usual distance of 8 lets it shoot at barrels up to 10 away. A negative one rules out
        // every barrel, as no distance is below zero.
        float reach = m_aiActor->DesiredCombatDistance() * kReach;
        Vector2 targetCenter = target->UnitCenter();
        for (const MinorBreakable* barrel : m_roomRedBarrels) {
            Vector2 center = barrel->specRigidbody()->UnitCenter();
            IntVector2 cell(center);
            // Barrels whose centre is in a top wall cell are passed over.
            if (GameManager::Instance()->Dungeon()->data->isTopWall(cell.x, cell.y)) continue;
            // The target must be within the barrel's blast, and the barrel within the creature's
            // reach. The loop doesn't stop at a match, so the last fitting barrel in the list
            // wins.
            if (Vector2::Distance(center, targetCenter) <= barrel->explosionData->GetDefinedDamageRadius() &&
                Vector2::Distance(center, m_aiActor->specRigidbody()->UnitCenter()) <= reach)
                m_aiActor->OverrideTarget = barrel->specRigidbody();
        }
    }

    std::vector<Ref<MinorBreakable>> m_roomRedBarrels;
};
CLASS(RedBarrelAwareness, OverrideBehaviorBase, ShootRedBarrels);

// Runs as fast as the distance to its target says.
class ModifySpeedBehavior : public OverrideBehaviorBase {
public:
    float minSpeed = 0;
    float minSpeedDistance = 0;
    float maxSpeed = 0;
    float maxSpeedDistance = 0;

    BehaviorResult Update() override {
        // Without a target the last speed stays in force.
        if (!m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        // With speed 2 at distance 3 and speed 6 at distance 11, a target 7 away gives a share of
        // 0.5 and a speed of 4.
        float share = Mathf::InverseLerp(minSpeedDistance, maxSpeedDistance, m_aiActor->DistanceToTarget());
        float speed = TurboModeController::MaybeModifyEnemyMovementSpeed(Mathf::Lerp(minSpeed, maxSpeed, share));
        // The factor is applied to a speed worked out anew in this call, so it doesn't pile up
        // from frame to frame.
        if (m_aiActor->IsBlackPhantom()) speed *= m_aiActor->BlackPhantomProperties.MovementSpeedMultiplier;
        m_aiActor->MovementSpeed = speed;
        return BehaviorResult::Continue;
    }
};
CLASS(ModifySpeedBehavior, OverrideBehaviorBase, minSpeed, minSpeedDistance, maxSpeed, maxSpeedDistance);

// Does nothing else while some animations play, nor for a while after them.
class WaitForAnimationComplete : public OverrideBehaviorBase {
public:
    std::vector<std::string> TargetAnimations;
    float ExtraDelay = 0;

    // The delay is filled from the start, so the creature also waits ExtraDelay before its first
    // action, even if none of the animations has played.
    void Start() override { m_remainingDelay = ExtraDelay; }

    BehaviorResult Update() override {
        if (std::ranges::any_of(TargetAnimations, [this](const std::string& name) { return IsPlaying(name); })) {
            // Refilled for as long as an animation plays, so the delay counts from its end.
            m_remainingDelay = ExtraDelay;
            return BehaviorResult::SkipAllRemainingBehaviors;
        }
        if (m_remainingDelay <= 0) return BehaviorResult::Continue;
        // With a delay of 0.5 and frames of 0.2 it falls to 0.3, 0.1 and -0.1: three updates are
        // held back and the fourth goes on.
        m_remainingDelay -= m_deltaTime;
        return BehaviorResult::SkipAllRemainingBehaviors;
    }

private:
    bool IsPlaying(const std::string& name) const {
        // Creatures without an AIAnimator are asked through their sprite animator, which then has
        // to know the same names.
        return m_aiAnimator ? m_aiAnimator->IsPlaying(name) : m_aiActor->spriteAnimator()->IsPlaying(name);
    }

    float m_remainingDelay = 0;
};
CLASS(WaitForAnimationComplete, OverrideBehaviorBase, TargetAnimations, ExtraDelay);
