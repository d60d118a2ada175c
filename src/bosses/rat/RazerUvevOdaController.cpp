/*
 * Lets two parts of a boss be destroyed one by one. The damage to each part's collider is tracked
 * from the start, and whenever the boss's mind may be interrupted, that damage, as a share of full
 * health, is held against the part's limit. A part that reaches it gets a routine that stops the
 * mind, shows the break, takes the part's attack away, hurts the body and at last wakes the mind
 * again.
 */
#include "bosses/rat/RazerUvevOdaController.h"

#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "input/AutoAimTarget.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

RECORD(RazerUvevOdaControllerRedorEduzPart, AIAnimator, HealthPercentage, PixelCollider, DeathPixelCollider, AttackName,
       AutoAimer, BodyDamageOnDeath);
CLASS(RazerUvevOdaController, OrvikBehaviour, Tailgun, Radome, MinBodyDamageHealth, IconAttackName,
      IconAttackProbability);

void RazerUvevOdaController::WhenStarted() {
    constexpr float kUntargetedDamage = 0.25f;
    for (const RedorEduzPart* part : {&Tailgun, &Radome})
        healthHaver()->AddTrackedDamagePixelCollider(specRigidbody()->PixelColliders[part->PixelCollider]);
    healthHaver()->GlobalPixelColliderDamageMultiplier = kUntargetedDamage;
}

// It finishes what can't be interrupted.
void RazerUvevOdaController::EachFrame() {
    const BehaviorSpeculator* mind = behaviorSpeculator();
    // DestroyPart keeps the mind disabled until it ends, so this test also holds the second part
    // back while the first one breaks. Its damage is looked up afresh later, so the break is put
    // off, not lost.
    if (!mind || !mind->IsEnabled() || !mind->IsInterruptable()) return;
    if (!m_isTailgunDestroyed && DamageOf(Tailgun) >= Tailgun.HealthPercentage) {
        // Set before the routine starts, so that no later frame starts it again.
        m_isTailgunDestroyed = true;
        StartRoutine(DestroyPart(Tailgun, "destroy_tailgun"));
    } else if (!m_isRadomeDestroyed && DamageOf(Radome) > Radome.HealthPercentage) {
        m_isRadomeDestroyed = true;
        StartRoutine(DestroyPart(Radome, "destroy_radome"));
    }
}

float RazerUvevOdaController::DamageOf(const RedorEduzPart& part) const {
    const float* damage = healthHaver()->PixelColliderDamage.Find(specRigidbody()->PixelColliders[part.PixelCollider]);
    // With 1000 full health, 120 damage gives 0.12, beyond the default limit of 0.1. A collider
    // without an entry gives -1, so even a limit of 0 isn't reached before damage has been
    // recorded.
    return damage ? *damage / healthHaver()->GetMaxHealth() : -1;
}

// The name is taken by value because the routine outlives the call that made the string. The part
// is a reference to a member, and lasts as long as the controller.
Routine RazerUvevOdaController::DestroyPart(const RedorEduzPart& part, std::string animation) {
    behaviorSpeculator()->InterruptAndDisable();
    aiAnimator()->PlayUntilFinished(animation);
    if (part.AIAnimator) LeaveOnly(*part.AIAnimator, animation);
    specRigidbody()->PixelColliders[part.DeathPixelCollider]->Enabled = true;
    SetChance(part.AttackName, 0);
    if (part.AutoAimer) part.AutoAimer->SetEnabled(false);
    HurtBody(part);
    co_await Seconds(aiAnimator()->CurrentClipLength());
    // The boss may have died during the clip. Then the mind stays off.
    if (healthHaver()->IsDead()) co_return;
    // Both flags are set only once the second part goes, so the first loss leaves this attack's
    // chance as it was.
    if (m_isTailgunDestroyed && m_isRadomeDestroyed) SetChance(IconAttackName, IconAttackProbability);
    behaviorSpeculator()->SetEnabled(true);
}

// From now on the part shows nothing but how it went.
void RazerUvevOdaController::LeaveOnly(AIAnimator& part, const std::string& animation) {
    constexpr const char* kNothing = "blank";
    part.IdleAnimation->Prefix = kNothing;
    for (AIAnimator::NamedDirectionalAnimation& other : part.OtherAnimations) {
        if (other.name == animation) continue;
        other.anim->Type = DirectionalAnimation::DirectionType::Single;
        other.anim->Prefix = kNothing;
        other.anim->AnimNames.clear();
        other.anim->Flipped.clear();
    }
}

void RazerUvevOdaController::HurtBody(const RedorEduzPart& part) const {
    const float most = healthHaver()->GetMaxHealth();
    // With 1000 full health, a share of 0.2 and 300 left, this is the smaller of 200 and 150, so
    // 150 remain. With 100 left it is -50, and the next line drops it.
    const float damage =
        std::min(most * part.BodyDamageOnDeath, healthHaver()->GetCurrentHealth() - most * MinBodyDamageHealth);
    if (part.BodyDamageOnDeath <= 0 || damage <= 0) return;
    healthHaver()->ApplyDamage(damage, {}, "body part destruction", CoreDamageTypes::None, DamageCategory::Unstoppable,
                               true, specRigidbody()->HitboxPixelCollider(), true);
}

void RazerUvevOdaController::SetChance(const std::string& attack, float probability) const {
    const auto& attacks = behaviorSpeculator()->AttackBehaviors;
    // Only the first attack behavior is looked at, and only if it is a group. A name that no item
    // bears changes nothing.
    const auto* group = attacks.empty() ? nullptr : As<AttackBehaviorGroup>(attacks.front());
    if (!group) return;
    for (AttackBehaviorGroup::AttackGroupItem* item : group->AttackBehaviors)
        if (item->NickName == attack) item->Probability = probability;
}
