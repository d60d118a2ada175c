/*
 * Turns an enemy into a copy that follows its host's animator instead of fighting for itself.
 * SetHost() copies the host's present animation state and subscribes to its animation and effect
 * events, which are then replayed on the image if their names are listed. Each frame the image's
 * own attacks are held back, and it stands still while the host attacks. When the host dies, the
 * image dies too.
 */
#include "bosses/enemies/MirrorImageController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "run/EncounterTrackable.h"

CLASS(MirrorImageController, OrvikBehaviour, MirrorAnimations);

static constexpr float kAttackCooldown = 10;  // never over

void MirrorImageController::WhenCreated() {
    // An image gives no loot, does no harm by touch and, without its trackable, isn't counted as
    // an encounter.
    aiActor()->CanDropCurrency = aiActor()->CanDropItems = false;
    aiActor()->CollisionDamage = 0;
    if (encounterTrackable()) GameObject::Destroy(encounterTrackable());
    behaviorSpeculator()->SetAttackCooldown(kAttackCooldown);
    RegenerateCache();
}

void MirrorImageController::EachFrame() {
    // Set anew each frame, so the cooldown never gets the time to run out.
    behaviorSpeculator()->SetAttackCooldown(kAttackCooldown);
    if (!m_host) return;
    bool isHostAttacking = m_host->behaviorSpeculator()->ActiveContinuousAttackBehavior();
    if (isHostAttacking) aiActor()->ClearPath();
    // The global cooldown is renewed for as long as the host's attack lasts and drops to zero in
    // the first frame after it, so the image moves on without delay.
    behaviorSpeculator()->SetGlobalCooldown(isHostAttacking ? 1 : 0);
}

void MirrorImageController::SetHost(AIActor* host) {
    m_host = host;
    if (!host) return;
    AIAnimator* animator = host->aiAnimator();
    // Copied before subscribing: the events only tell of later changes, so an animation the host
    // is already playing would otherwise be missed.
    aiAnimator()->CopyStateFrom(animator);
    animator->OnPlayUntilFinished.Add<&MirrorImageController::PlayUntilFinished>(this);
    animator->OnEndAnimationIf.Add<&MirrorImageController::EndAnimationIf>(this);
    animator->OnPlayVfx.Add<&MirrorImageController::PlayVfx>(this);
    animator->OnStopVfx.Add<&MirrorImageController::StopVfx>(this);
    host->healthHaver()->OnPreDeath.Add<&MirrorImageController::OnHostPreDeath>(this);
}

bool MirrorImageController::Repeats(const std::string& name) const {
    // A dead image repeats nothing, which leaves its own death animation undisturbed. Names must
    // match exactly, and an empty list repeats nothing.
    return healthHaver()->IsAlive() && std::ranges::find(MirrorAnimations, name) != MirrorAnimations.end();
}

void MirrorImageController::PlayUntilFinished(const std::string& name, bool suppressHitStates,
                                              const std::string& overrideHitState, float warpClipDuration,
                                              bool skipChildAnimators) {
    if (Repeats(name))
        aiAnimator()->PlayUntilFinished(name, suppressHitStates, overrideHitState, warpClipDuration,
                                        skipChildAnimators);
}

void MirrorImageController::EndAnimationIf(const std::string& name) {
    // Unlike the others this doesn't ask the list, only whether the image is alive.
    if (healthHaver()->IsAlive()) aiAnimator()->EndAnimationIf(name);
}

void MirrorImageController::PlayVfx(const std::string& name, std::optional<Vector2> sourceNormal,
                                    std::optional<Vector2> sourceVelocity, std::optional<Vector2> position) {
    if (Repeats(name)) aiAnimator()->PlayVfx(name, sourceNormal, sourceVelocity, position);
}

void MirrorImageController::StopVfx(const std::string& name) {
    // Asks the same list as PlayVfx(), so an effect that was repeated can be stopped as well.
    if (Repeats(name)) aiAnimator()->StopVfx(name);
}

void MirrorImageController::OnHostPreDeath(Vector2) {
    healthHaver()->ApplyDamage(100000, {}, "Mirror Host Death", CoreDamageTypes::None, DamageCategory::Unstoppable);
}
