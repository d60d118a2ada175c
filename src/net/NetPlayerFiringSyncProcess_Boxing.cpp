/*
 * Mirrors the other player's boxing match on this peer: who is fighting, health, animations and
 * the ending. The methods look up the match or its fighters when called, and do nothing for those
 * that are missing. Only the change of player can wait: needSyncMousePlayer stays set until Update
 * finds a match to apply it to.
 */
#include "actors/AIAnimator.h"
#include "core/OrvikTime.h"
#include "engine/scene/Scene.h"
#include "guikit/qvSprite.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutAIActorWaitState.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutPlayerController.h"
#include "modes/PunchoutPlayerControllerFakeDeathState.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "net/PlayerStateNbe.h"

// The other player's match can be told of before this peer has made its own.
void NetPlayerFiringSyncProcess::Update() {
    PunchoutController* match = needSyncMousePlayer ? PunchoutController::Instance() : nullptr;
    if (!match) return;
    match->ChangePlayerForNet(PlayerStateNbe::playerFlag, false);
    // Cleared only after the change was made, so until a match exists the request is tried again
    // in every frame.
    needSyncMousePlayer = false;
}

void NetPlayerFiringSyncProcess::SyncMouseFailAni(bool isStart) {
    const PunchoutController* match = PunchoutController::Instance();
    PunchoutPlayerController* boxer = match ? match->Player.Get() : nullptr;
    if (!boxer) return;
    if (isStart) {
        boxer->aiAnimator()->PlayVfx("death");
        boxer->aiAnimator()->SetFacingDirection(0);
        boxer->SetVfxIsAboveCharacter(true);
        boxer->aiAnimator()->PlayUntilCancelled("die");
        boxer->Health = 0;
        boxer->UpdateHPBar();
    } else {
        // Takes back the effect, its layer and the slowed time, but not the health, which stays at
        // 0 until something else sets it.
        boxer->aiAnimator()->StopVfx("death");
        OrvikTime::ClearMultiplier(boxer->gameObject());
        boxer->SetVfxIsAboveCharacter(false);
    }
}

void NetPlayerFiringSyncProcess::SyncFailChangePlayer(int flag, float enemyHPValue) {
    PunchoutController* match = PunchoutController::Instance();
    if (!match) return;
    PunchoutPlayerController* boxer = match->Player.Get();
    // Read before the old boxer is reset below, so that the reset can't alter the answer handed to
    // ChangePlayerForNet.
    const bool needAni = boxer && boxer->waitPlayerFaceBase && boxer->waitPlayerFaceBase->gameObject()->IsActive();
    if (boxer) {
        if (Transform* effect = boxer->transform()->Find("vfx")) effect->gameObject()->SetActive(false);
        boxer->DelayRecoverHP();
        boxer->SetState(New<PunchoutPlayerControllerFakeDeathState>().Get());
        OrvikTime::ClearAllMultipliers();
    }
    match->ChangePlayerForNet(flag, needAni);
    if (PunchoutAIActor* rat = match->Opponent.Get()) {
        // The opponent carries on with the health he had on the other peer, and waits while the
        // players change.
        rat->Health = enemyHPValue;
        rat->SetState(New<PunchoutAIActorWaitState>().Get());
    }
}

void NetPlayerFiringSyncProcess::SyncMouseFightOver(int flag) {
    PunchoutController* match = PunchoutController::Instance();
    if (!match) return;
    // 2 ends with the bomb and 1 with the win; other values leave the match running.
    if (flag == 2) match->DoBombFade();
    if (flag == 1) match->DoWinFade(false);
}

void NetPlayerFiringSyncProcess::SyncMouseFightAni(int flag, const std::string& aniName, float facingDirection) {
    PunchoutGameActor* boxer = nullptr;
    // 1 is the opponent and 0 the player. With any other flag no boxer is chosen and the animation
    // is dropped.
    if (flag == 1) boxer = FindFirst<PunchoutAIActor>(true);
    if (flag == 0) boxer = FindFirst<PunchoutPlayerController>(true);
    if (boxer) boxer->PlayAniForNet(aniName, facingDirection);
}

void NetPlayerFiringSyncProcess::SyncMouseFightHP(int hp, int mouseHp) {
    // Each fighter is set on his own, so one who is missing doesn't keep the other from being
    // updated.
    if (auto* boxer = FindFirst<PunchoutPlayerController>(true)) boxer->Health = static_cast<float>(hp);
    if (auto* rat = FindFirst<PunchoutAIActor>(true)) rat->Health = static_cast<float>(mouseHp);
}
