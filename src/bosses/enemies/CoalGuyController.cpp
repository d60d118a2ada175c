/*
 * Turns an enemy from a gunman into a burning runner at the first damage that isn't water or ice.
 * WhenStarted subscribes to damage and death; OnDamaged then unsubscribes itself and calls
 * FlameOn, which changes the damage modifiers, movement, animation, eyes and attacks in one go.
 * Nothing here turns any of it back, except that the eyes go dark at death.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/DamageTypeModifier.h"
#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/MoveErraticallyBehavior.h"
#include "ai/ShootBehavior.h"
#include "ai/ShootGunBehavior.h"
#include "engine/gfx/Renderer.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/games/TurboModeController.h"

// Catches fire at the first hit that isn't wet or cold, for good: then it throws its gun away and runs.
class CoalGuyController : public OrvikBehaviour {
public:
    Ref<GameActorFireEffect> fireEffect;
    Ref<spkSpriteAnimator> eyes;   // that glow then
    float overrideMoveSpeed = -1;  // the same as before when negative
    // Negative leaves the pauses alone; 0 is a real value and still goes through HurryUp.
    float overridePauseTime = -1;
    std::string overrideAnimation;
    std::vector<Ref<DamageTypeModifier>> onFireDamageTypeModifiers;

    void WhenStarted() override {
        healthHaver()->OnDamaged.Add<&CoalGuyController::OnDamaged>(this);
        healthHaver()->OnPreDeath.Add<&CoalGuyController::OnPreDeath>(this);
    }

private:
    void OnDamaged(float, float, CoreDamageTypes damageTypes, DamageCategory, Vector2) {
        // One wet or cold part is enough to prevent it: damage that is both fire and water doesn't
        // ignite him either. He stays subscribed and may catch fire at a later hit.
        if ((damageTypes & (CoreDamageTypes::Water | CoreDamageTypes::Ice)) != CoreDamageTypes::None) return;
        // Removed before the fire starts, so that damage from the fire itself can't set this off
        // again.
        healthHaver()->OnDamaged.Remove<&CoalGuyController::OnDamaged>(this);
        FlameOn();
    }

    void OnPreDeath(Vector2) {
        // The eyes have a renderer of their own, which is turned off here separately.
        if (eyes) eyes->renderer()->SetEnabled(false);
    }

    void FlameOn() {
        constexpr float kAttackDelay = 0.66f;
        aiActor()->ApplyEffect(fireEffect);
        healthHaver()->ApplyDamageModifiers(onFireDamageTypeModifiers);
        if (overrideMoveSpeed >= 0)
            aiActor()->MovementSpeed = TurboModeController::MaybeModifyEnemyMovementSpeed(overrideMoveSpeed);
        if (overridePauseTime >= 0) HurryUp();
        if (!overrideAnimation.empty()) {
            aiAnimator()->SetBaseAnim(overrideAnimation);
            aiAnimator()->EndAnimation();
        }
        if (eyes) {
            eyes->renderer()->SetEnabled(true);
            eyes->Play(eyes->DefaultClip(), 0, eyes->DefaultClip()->fps);
        }
        // Only groups are changed. An attack that stands directly in the list keeps its settings.
        for (AttackBehaviorBase* attack : behaviorSpeculator()->AttackBehaviors)
            if (auto* group = As<AttackBehaviorGroup>(attack)) ProcessAttackGroup(*group);
        if (aiShooter()) {
            aiShooter()->ToggleGunAndHandRenderers(false, "CoalGuyController");
            aiShooter()->SetEnabled(false);
        }
        // Holds back the first attack after igniting for 0.66 seconds.
        behaviorSpeculator()->SetAttackCooldown(kAttackDelay);
    }

    void HurryUp() {
        for (MovementBehaviorBase* movement : behaviorSpeculator()->MovementBehaviors) {
            auto* erratic = As<MoveErraticallyBehavior>(movement);
            if (!erratic) continue;
            erratic->PointReachedPauseTime = overridePauseTime;
            // The timer is reset after the new length is set, so that a pause already running
            // doesn't keep its old one. Clearing the path below drops the old destination too.
            erratic->ResetPauseTimer();
        }
        aiActor()->ClearPath();
    }

    // It fires from its body, no longer from the gun.
    static void ProcessAttackGroup(const AttackBehaviorGroup& group) {
        // Groups within groups are searched to any depth. In a group with a gun attack at 1 and a
        // body attack at 0, the two trade places; other kinds of attack, and the nested group's
        // own chance, stay as they were.
        for (AttackBehaviorGroup::AttackGroupItem* item : group.AttackBehaviors) {
            if (auto* nested = As<AttackBehaviorGroup>(item->Behavior.Get()))
                ProcessAttackGroup(*nested);
            else if (Is<ShootGunBehavior>(item->Behavior.Get()))
                item->Probability = 0;
            else if (Is<ShootBehavior>(item->Behavior.Get()))
                item->Probability = 1;
        }
    }
};
CLASS(CoalGuyController, OrvikBehaviour, fireEffect, eyes, overrideMoveSpeed, overridePauseTime, overrideAnimation,
      onFireDamageTypeModifiers);
