/*
 * Sets a door up when it starts and keeps its seal, bars and lock up to date each frame. The start
 * hooks up leaves for the modes that have them, reserves the ground around a final boss's door and
 * locks the door where needed. After that, frames do nothing until somebody is here; then near
 * players may unseal the door before the bars' clip is chosen, so that the clip goes by the seal
 * as it now stands.
 */
#include "dungeon/rooms/DungeonDoorController.h"

#include "core/Vector3Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/ItemState.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

RECORD(DungeonDoorControllerDoorModule, animator, openDepth, closedDepth, openPerpendicular, horizontalFlips,
       openAnimationName, closeAnimationName, AOAnimatorsToDisable);
CLASS(DungeonDoorController, PersistentVFXManagerBehaviour, doorMode, doorClosesAfterEveryOpen, hasEverBeenOpen,
      doorModules, isSealed, hideSealAnimators, sealAnimators, sealChainAnimators, sealVFX, unsealDistanceMaximum,
      unsealedVFXOverride, sealAnimationName, unsealAnimationName, playerNearSealedAnimationName,
      SupportsSubsidiaryDoors, northSouth, isLocked, lockIsBusted, usesUnsealScreenShake, unsealScreenShake);
SHARED_STATE(DungeonDoorController, isSealed, lockIsBusted);

bool DungeonDoorController::IsOpenForVisibilityTest() const {
    if (OnlyUnseals()) return true;
    // A door that closes after every opening counts from its first opening on, even while it is
    // shut. A seal overrides both cases.
    return !isSealed && (m_open || (hasEverBeenOpen && doorClosesAfterEveryOpen));
}

void DungeonDoorController::WhenStarted() {
    if (!OnlyUnseals()) HookUpLeaves();
    if (doorMode == DungeonDoorMode::FINAL_BOSS_DOOR && upstreamRoom) {
        constexpr IntVector2 kReserved{6, 8};
        // A door at (20, 30) gives the corner (18, 29), so cells 18 to 23 across and 29 to 36
        // upwards are marked as taken.
        IntVector2 corner = ToIntVector2(transform()->Position(), VectorConversions::Round) - IntVector2(2, 1);
        for (int x = 0; x < kReserved.x; ++x)
            for (int y = 0; y < kReserved.y; ++y) upstreamRoom->featureCells.push_back(corner + IntVector2(x, y));
    }
    for (spkSpriteAnimator* bars : sealAnimators)
        if (bars) bars->alwaysUpdateOffscreen = true;
    LockAtStart();
    for (SpeculativeRigidbody* body : gameObject()->GetComponentsInChildren<SpeculativeRigidbody>())
        body->PreventPiercing = true;
}

void DungeonDoorController::EachFrame() {
    if (!IsAnybodyHere()) return;
    UnsealForNearPlayers();
    UpdateNearClip();
    UpdateLock();
}

// Bars may move when a player stands before them.
void DungeonDoorController::UpdateNearClip() {
    constexpr float kNear = 4;
    if (!northSouth || !isSealed) return;
    for (spkSpriteAnimator* bars : sealAnimators)
        if (bars && bars->Sprite()) bars->Sprite()->UpdateZDepth();
    if (playerNearSealedAnimationName.empty()) return;
    // Without any player the distance is infinite, so the bars go back to rest.
    bool isNear = DistanceToNearestPlayer() < kNear;
    for (spkSpriteAnimator* bars : sealAnimators) {
        if (!bars) continue;
        bool isNearClip = bars->IsPlaying(playerNearSealedAnimationName);
        // Seal and unseal clips run to their end; the near clip would cut them off.
        if (isNear && !isNearClip && !bars->IsPlaying(unsealAnimationName) && !bars->IsPlaying(sealAnimationName)) {
            bars->Play(playerNearSealedAnimationName);
        } else if (!isNear && isNearClip) {
            // Stopping doesn't choose a resting picture, so the last frame of the seal clip is set
            // by hand.
            bars->Stop();
            if (const spkSpriteAnimationClip* clip = bars->GetClipByName(sealAnimationName))
                bars->Sprite()->SetSprite(clip->frames.back().spriteCollection, clip->frames.back().spriteId);
        }
    }
}

void DungeonDoorController::WhenDestroyed() {
    PersistentVFXManagerBehaviour::WhenDestroyed();
    m_passPlayerList.clear();
}
