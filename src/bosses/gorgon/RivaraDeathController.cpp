/*
 * Replaces a boss's usual death with one that leaves a statue. OnBossDeath plays the death clip
 * and hands the wait to a routine, which ends the boss fight and has BecomeStatue called. From
 * then on the body listens for projectiles and beams, and the first of them leads to Shatter,
 * which plays the burst and removes the object.
 */
#include "bosses/gorgon/RivaraDeathController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/common/Remains.h"
#include "engine/audio/Audio.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/elevators/TeleporterController.h"

CLASS(RivaraDeathController, OrvikBehaviour);

void RivaraDeathController::WhenStarted() {
    healthHaver()->ManualDeathHandling = true;
    healthHaver()->OnPreDeath.Add<&RivaraDeathController::OnBossDeath>(this);
}

void RivaraDeathController::WhenDestroyed() {
    if (specRigidbody()) ListenForHits(false);
}

void RivaraDeathController::OnBossDeath(Vector2) {
    aiAnimator()->PlayUntilCancelled("death", true);
    Audio::SetSwitch("CHR_Enemy", "Stone", gameObject());
    aiActor()->RegisterOverrideColor({1, 1, 1, 0}, "stone");  // no rage and no fire can be seen on it
    // Runs on the GameManager, so the wait isn't tied to this object; self is therefore tested on
    // each round.
    GameManager::Instance()->StartRoutine(HandlePostDeathExplosionCR(this));
    healthHaver()->OnPreDeath.Remove<&RivaraDeathController::OnBossDeath>(this);
}

FreeRoutine RivaraDeathController::HandlePostDeathExplosionCR(Ref<RivaraDeathController> self) {
    while (self && self->aiAnimator()->IsPlaying("death")) co_await NextFrame();
    // The loop also ends when the object is gone, not just when the clip is over.
    if (!self) co_return;
    SoundLastBlast(*self);
    self->aiActor()->StealthDeath = true;
    self->healthHaver()->persistsOnDeath = true;
    EndBoss(*self->healthHaver(), [self] { self->BecomeStatue(); });
}

void RivaraDeathController::BecomeStatue() {
    BecomeRemains(*this);
    ListenForHits(true);
    // Has to follow ListenForHits(true): Shatter takes the handlers off again, and in the reverse
    // order they would stay on.
    if (StandsOnTeleporter()) Shatter();  // which players couldn't reach
}

bool RivaraDeathController::StandsOnTeleporter() const {
    const Vector2 low = specRigidbody()->UnitBottomLeft(), high = specRigidbody()->UnitTopRight();
    return std::ranges::any_of(FindAll<TeleporterController>(), [&](const TeleporterController* pad) {
        const Vector2 corner = pad->transform()->Position();
        // The pad's position serves as its lower left corner. With a pad from 10 to 14, a body
        // that starts at 14 only touches it and doesn't count.
        return low.x < corner.x + static_cast<float>(pad->placeableWidth) && high.x > corner.x &&
               low.y < corner.y + static_cast<float>(pad->placeableHeight) && high.y > corner.y;
    });
}

void RivaraDeathController::ListenForHits(bool value) {
    SpeculativeRigidbody& body = *specRigidbody();
    if (value) {
        body.OnRigidbodyCollision.Add<&RivaraDeathController::OnRigidbodyCollision>(this);
        body.OnHitByBeam.Add<&RivaraDeathController::HandleBeam>(this);
    } else {
        body.OnRigidbodyCollision.Remove<&RivaraDeathController::OnRigidbodyCollision>(this);
        body.OnHitByBeam.Remove<&RivaraDeathController::HandleBeam>(this);
    }
}

void RivaraDeathController::OnRigidbodyCollision(CollisionData* collision) {
    // Other bodies that bump into the statue, such as players, leave it whole.
    if (collision->OtherRigidbody && collision->OtherRigidbody->projectile()) Shatter();
}

void RivaraDeathController::Shatter() {
    aiAnimator()->SetEnabled(false);
    spriteAnimator()->PlayAndDestroyObject("burst");
    // The burst clip still runs after this, but the body no longer takes part in collisions.
    specRigidbody()->SetEnabled(false);
    ListenForHits(false);
}
