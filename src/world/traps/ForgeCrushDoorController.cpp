/*
 * Runs a press that shuts when something enters its trigger. The routine leads through delay,
 * closing, rest, opening and cooldown, but the blow itself comes from the impact event of the
 * closing clip. That event also turns on the blocking collider, and the routine turns it off when
 * the press opens. One flag covers the whole round, so a trigger during it has no effect.
 */
#include "world/traps/ForgeCrushDoorController.h"

#include "engine/gfx/Renderer.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/explosions/Exploder.h"
#include "world/traps/CrushingBlow.h"
#include "world/traps/TrapController.h"

CLASS(ForgeCrushDoorController, DungeonPlaceableBehaviour, DamageToEnemies, KnockbackForcePlayers,
      KnockbackForceEnemies, DoScreenShake, ScreenShake, CloseAnimName, OpenAnimName, SubsidiaryAnimator,
      SubsidiaryCloseAnimName, SubsidiaryOpenAnimName, vfxAnimator, DelayTime, TimeClosed, CooldownTime);

spkBaseSprite* ForgeCrushDoorController::DoorSprite() const { return spriteAnimator()->Sprite(); }

// The last frame of the opening clip is the picture of the open press. Parts that are missing or
// lack the clip stay as they are.
static void ShowOpen(spkSpriteAnimator* part, const std::string& opening) {
    const spkSpriteAnimationClip* clip = part ? part->GetClipByName(opening) : nullptr;
    if (!clip || clip->Empty()) return;
    part->Stop();
    part->Sprite()->SetSprite(clip->frames.back().spriteCollection, clip->frames.back().spriteId);
}

void ForgeCrushDoorController::WhenStarted() {
    // Body and animator may sit on a child, and have to be found before the handlers are added.
    if (!specRigidbody()) SetSpecRigidbody(gameObject()->GetComponentInChildren<SpeculativeRigidbody>());
    if (!spriteAnimator()) SetSpriteAnimator(gameObject()->GetComponentInChildren<spkSpriteAnimator>());
    specRigidbody()->OnTriggerCollision.Add<&ForgeCrushDoorController::HandleTrigger>(this);
    spriteAnimator()->AnimationEventTriggered.Add<&ForgeCrushDoorController::HandleAnimationEvent>(this);
    DoorSprite()->UpdateZDepth();
}

// Its room falls asleep, and with it the blow: the press stands open again.
void ForgeCrushDoorController::WhenDisabled() {
    // Nothing to undo if no round was under way. The flag must be cleared here, because the
    // routine that would do it has ended, and with the flag set HandleTrigger would start no
    // other.
    if (!std::exchange(m_isCrushing, false)) return;
    ShowOpen(spriteAnimator(), OpenAnimName);
    ShowOpen(SubsidiaryAnimator, SubsidiaryOpenAnimName);
    if (vfxAnimator) vfxAnimator->renderer()->SetEnabled(false);
    specRigidbody()->PixelColliders[1]->Enabled = false;
}

void ForgeCrushDoorController::HandleTrigger(SpeculativeRigidbody*, SpeculativeRigidbody*, CollisionData*) {
    if (!std::exchange(m_isCrushing, true)) StartRoutine(HandleCrush());
}

Routine ForgeCrushDoorController::HandleCrush() {
    // With the default times the press waits 0.25 seconds, shuts, stays shut for 1, opens and then
    // rests for 3.
    co_await Seconds(DelayTime);
    spriteAnimator()->Play(CloseAnimName);
    if (SubsidiaryAnimator) SubsidiaryAnimator->Play(SubsidiaryCloseAnimName);
    if (vfxAnimator) {
        vfxAnimator->renderer()->SetEnabled(true);
        vfxAnimator->PlayAndDisableRenderer();
    }
    while (spriteAnimator()->IsPlaying(CloseAnimName)) co_await NextFrame();
    co_await Seconds(TimeClosed);
    spriteAnimator()->Play(OpenAnimName);
    if (SubsidiaryAnimator) SubsidiaryAnimator->Play(SubsidiaryOpenAnimName);
    DoorSprite()->UpdateZDepth();
    // The way is free as soon as the opening begins, not when it ends.
    specRigidbody()->PixelColliders[1]->Enabled = false;
    while (spriteAnimator()->IsPlaying(OpenAnimName)) {
        DoorSprite()->UpdateZDepth();
        co_await NextFrame();
    }
    co_await Seconds(CooldownTime);
    // Cleared only after the cooldown, which is what makes the cooldown hold.
    m_isCrushing = false;
}

void ForgeCrushDoorController::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    // The clip decides when the blow falls. Other events of either clip are ignored.
    if (clip->GetFrame(frame).eventInfo != "impact") return;
    if (DoScreenShake)
        GameManager::Instance()->MainCameraController()->DoScreenShake(ScreenShake, specRigidbody()->UnitCenter());
    // The collider is on and the body renewed before Strike looks for overlaps, since Strike also
    // lets those who are caught inside leave it.
    specRigidbody()->PixelColliders[1]->Enabled = true;
    specRigidbody()->Reinitialize();
    Exploder::DoRadialMinorBreakableBreak(DoorSprite()->WorldCenter(), 1);
    CrushingBlow{DamageToEnemies, KnockbackForcePlayers, KnockbackForceEnemies, TrapController::SourceName()}.Strike(
        specRigidbody());
}
