/*
 * Calls the subclass's OnTrigger at one of three moments of a dying actor, picked by deathType.
 * WhenStarted hooks the events, and HandlePreDeath stores the direction that the later handlers
 * pass on, so it has to run before them.
 */
#include "bosses/common/OnDeathBehavior.h"

#include "actors/HealthHaver.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

CLASS(OnDeathBehavior, OrvikBehaviour, deathType, preDeathDelay, triggerName);

void OnDeathBehavior::WhenStarted() {
    HealthHaver* health = healthHaver();
    if (!health) return;
    // Hooked for every deathType, since no other handler records m_deathDir.
    health->OnPreDeath.Add<&OnDeathBehavior::HandlePreDeath>(this);
    if (deathType == DeathType::Death) health->OnDeath.Add<&OnDeathBehavior::HandleDeath>(this);
    if (deathType == DeathType::DeathAnimTrigger)
        spriteAnimator()->AnimationEventTriggered.Add<&OnDeathBehavior::HandleAnimationEvent>(this);
}

void OnDeathBehavior::HandlePreDeath(Vector2 direction) {
    m_deathDir = direction;
    if (deathType != DeathType::PreDeath) return;
    if (preDeathDelay > 0)
        StartRoutine(TriggerLater());
    else
        OnTrigger(m_deathDir);
}

Routine OnDeathBehavior::TriggerLater() {
    co_await Seconds(preDeathDelay);
    OnTrigger(m_deathDir);
}

// The event's own direction is dropped in favour of the one kept at pre-death.
void OnDeathBehavior::HandleDeath(Vector2) { OnTrigger(m_deathDir); }

void OnDeathBehavior::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    if (healthHaver()->IsDead() && clip->GetFrame(frame).eventInfo == triggerName) OnTrigger(m_deathDir);
}
