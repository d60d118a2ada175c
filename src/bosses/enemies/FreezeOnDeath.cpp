/*
 * Replaces an enemy's usual death with a frozen statue that stays in the room as a corpse. Before
 * death it only listens; at death it freezes the actor, puts it on the shared list of corpses and
 * begins to watch for collisions. A projectile or a rolling player then starts the shatter
 * animation, and the end of that animation destroys the object.
 */
#include "bosses/enemies/FreezeOnDeath.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"

CLASS(FreezeOnDeath, OrvikBehaviour, deathFreezeAnim, deathShatterAnim, deathInstantShatterAnim, shatterVfx);

void FreezeOnDeath::WhenStarted() {
    healthHaver()->ManualDeathHandling = true;
    healthHaver()->OnPreDeath.Add<&FreezeOnDeath::HandlePreDeath>(this);
}

void FreezeOnDeath::HandlePreDeath(Vector2) {
    AIActor* actor = aiActor();
    if (actor->IsFalling()) {
        // An enemy that falls into a pit leaves no statue, so its death goes back to the usual
        // handling.
        healthHaver()->ManualDeathHandling = false;
        return;
    }
    aiAnimator()->PlayUntilCancelled(deathFreezeAnim, true);
    IsDeathFrozen = true;
    actor->IsFrozen = true;
    actor->ForceDeath({}, false);
    actor->ImmuneToAllEffects = true;
    actor->RemoveAllEffects(true);
    // Subscribed only now, so hits on the living enemy can't shatter it.
    specRigidbody()->OnRigidbodyCollision.Add<&FreezeOnDeath::HandleCollision>(this);
    StaticReferenceManager::AllCorpses.emplace_back(gameObject());
}

void FreezeOnDeath::HandleCollision(CollisionData* collision) {
    const SpeculativeRigidbody* other = collision->OtherRigidbody;
    // A collision needn't involve another body, and one without it leaves the statue whole.
    if (!other) return;
    const auto* player = As<PlayerController>(other->gameActor());
    // Projectiles are asked about first. Whatever is neither a projectile nor a rolling player,
    // such as a player who just walks into it, changes nothing.
    if (other->projectile())
        DoFullDeath(deathShatterAnim);
    else if (player && player->IsRizovOriving())
        DoFullDeath(deathInstantShatterAnim);
}

void FreezeOnDeath::DoFullDeath(const std::string& deathAnim) {
    // Has to come first: it ends the collisions, so a second shot can't start the shattering over
    // again.
    HandleDisintegration();
    aiAnimator()->PlayUntilCancelled(deathAnim, true);
    if (shatterVfx) spriteAnimator()->AnimationEventTriggered.Add<&FreezeOnDeath::HandleAnimationEvent>(this);
    spriteAnimator()->AnimationCompleted.Add<&FreezeOnDeath::HandleAnimationCompleted>(this);
    LeaveCorpses();
}

void FreezeOnDeath::HandleDisintegration() {
    specRigidbody()->OnRigidbodyCollision.Remove<&FreezeOnDeath::HandleCollision>(this);
    specRigidbody()->SetEnabled(false);
}

void FreezeOnDeath::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    if (clip->GetFrame(frame).eventInfo != "vfx") return;
    SpawnManager::SpawnVFX(shatterVfx, specRigidbody()->GetUnitCenter(ColliderType::HitBox));
    // One effect per statue, even if the clip has more than one "vfx" frame.
    spriteAnimator()->AnimationEventTriggered.Remove<&FreezeOnDeath::HandleAnimationEvent>(this);
}

void FreezeOnDeath::HandleAnimationCompleted(spkSpriteAnimator*, spkSpriteAnimationClip*) { gameObject()->Destroy(); }

// May be called more than once. It runs when the shattering starts and again on destruction, which
// also covers a statue removed without being shattered; erasing an absent entry does nothing.
void FreezeOnDeath::LeaveCorpses() { std::erase(StaticReferenceManager::AllCorpses, gameObject()); }

void FreezeOnDeath::WhenDestroyed() {
    LeaveCorpses();
    OrvikBehaviour::WhenDestroyed();
}
