/*
 * Closes and opens bars by playing clips on one animator for the bars and one for their chain.
 * Seal and Unseal start the clips and flip isSealed at once; handlers on sealAnimator's events do
 * the rest, showing sealVFX during the closing and switching the body off once the opening clip
 * has ended. When its own clip name is set, each of the two also drops the other's handler.
 * EachFrame adds a clip for players who come near closed bars.
 */
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"

#include "dungeon/rooms/DungeonDoorController.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "physics/BecomeSolid.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"

CLASS(DungeonDoorSubsidiaryBlocker, OrvikBehaviour, hideSealAnimators, sealAnimator, chainAnimator, sealVFX,
      unsealDistanceMaximum, unsealedVFXOverride, sealAnimationName, sealChainAnimationName, unsealAnimationName,
      unsealChainAnimationName, playerNearSealedAnimationName, isSealed, northSouth, usesUnsealScreenShake,
      unsealScreenShake);

void DungeonDoorSubsidiaryBlocker::Seal() {
    if (!sealAnimationName.empty()) {
        sealAnimator->alwaysUpdateOffscreen = true;
        // Drops the handler of an opening still under way, which would otherwise hide the bars
        // when the closing clip ends.
        sealAnimator->AnimationCompleted.Clear();
        // Removing before adding keeps a single subscription when Seal runs twice in a row.
        sealAnimator->AnimationEventTriggered.Remove<&DungeonDoorSubsidiaryBlocker::OnSealAnimationEvent>(this);
        sealAnimator->AnimationEventTriggered.Add<&DungeonDoorSubsidiaryBlocker::OnSealAnimationEvent>(this);
        // An earlier opening may have switched this object off in OnUnsealAnimationCompleted.
        sealAnimator->gameObject()->SetActive(true);
        sealAnimator->Play(sealAnimationName);
        Audio::Post("Play_OBJ_gate_slam_01", gameObject());
    }
    if (!sealChainAnimationName.empty()) chainAnimator->Play(sealChainAnimationName);
    if (SpeculativeRigidbody* body = sealAnimator->specRigidbody()) BecomeSolid(body);
    isSealed = true;
}

void DungeonDoorSubsidiaryBlocker::Unseal() {
    if (!isSealed) return;
    if (!unsealAnimationName.empty()) {
        sealAnimator->alwaysUpdateOffscreen = true;
        sealAnimator->Play(unsealAnimationName);
        sealAnimator->AnimationCompleted.Add<&DungeonDoorSubsidiaryBlocker::OnUnsealAnimationCompleted>(this);
        sealAnimator->AnimationEventTriggered.Clear();
        Audio::Post("Play_OBJ_gate_open_01", gameObject());
    }
    if (!unsealChainAnimationName.empty()) chainAnimator->Play(unsealChainAnimationName);
    if (usesUnsealScreenShake)
        GameManager::Instance()->MainCameraController()->DoScreenShake(unsealScreenShake,
                                                                       Vector2(transform()->Position()));
    // Cleared before the opening clip has ended, so a second Unseal returns early while the first
    // is still playing.
    isSealed = false;
}

void DungeonDoorSubsidiaryBlocker::OnSealAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip,
                                                        int frame) {
    if (clip->GetFrame(frame).eventInfo != "SealVFX" || !sealVFX) return;
    sealVFX->gameObject()->SetActive(true);
    sealVFX->Play();
}

void DungeonDoorSubsidiaryBlocker::OnUnsealAnimationCompleted(spkSpriteAnimator* animator,
                                                              spkSpriteAnimationClip* clip) {
    // Works once per opening; otherwise the end of a later clip would run it again.
    animator->AnimationCompleted.Remove<&DungeonDoorSubsidiaryBlocker::OnUnsealAnimationCompleted>(this);
    if (hideSealAnimators) animator->gameObject()->SetActive(false);
    if (SpeculativeRigidbody* body = animator->specRigidbody()) body->SetEnabled(false);
    if (unsealedVFXOverride) unsealedVFXOverride->SetActive(true);
}

void DungeonDoorSubsidiaryBlocker::ToggleRenderers(bool visible) {
    for (const spkSpriteAnimator* part : {sealAnimator.Get(), chainAnimator.Get()})
        if (part && part->renderer()) part->renderer()->SetEnabled(visible);
}

void DungeonDoorSubsidiaryBlocker::EachFrame() {
    constexpr float kNear = 4;
    if (!parentDoor || !parentDoor->northSouth || !isSealed || playerNearSealedAnimationName.empty()) return;
    const SpeculativeRigidbody* body = sealAnimator->specRigidbody();
    // Without a body nobody counts as near, which also ends a near clip that is running. A
    // distance of 3.9 is near, 4 isn't.
    bool isNear = body && DistanceToPlayers(body->UnitCenter()) < kNear;
    bool isNearClip = sealAnimator->IsPlaying(playerNearSealedAnimationName);
    if (isNear) {
        // The closing and opening clips are left to finish first.
        if (!isNearClip && !sealAnimator->IsPlaying(unsealAnimationName) && !sealAnimator->IsPlaying(sealAnimationName))
            sealAnimator->Play(playerNearSealedAnimationName);
    } else if (isNearClip) {
        // Stopping alone could leave the bars on a frame of the near clip, so the last frame of
        // the closing clip is put back.
        sealAnimator->Stop();
        if (const spkSpriteAnimationClip* clip = sealAnimator->GetClipByName(sealAnimationName))
            sealAnimator->Sprite()->SetSprite(clip->frames.back().spriteCollection, clip->frames.back().spriteId);
    }
}
