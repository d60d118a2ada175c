/*
 * Carries out the player's own moves: evading, guarding, punching, the super punch, resting and
 * winning. Attacks follow one path: OnFrame reaches the damage frame, CanHitOpponent decides and
 * may change CurrentExhaust, and the opponent's Hit is called if the answer is yes. That question
 * has effects, so a look ahead has to undo them. Evading and attacking moves also push the camera
 * in Start and let it go again in Stop, which covers moves that are cut short.
 */
#include "modes/PunchoutPlayerControllerStates.h"

#include "actors/AIAnimator.h"
#include "combat/StickyFrictionManager.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutAIActorThrowAmmoState.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutPlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

CLASS(PunchoutPlayerControllerDodgeState, PunchoutGameActorDodgeState);
CLASS(PunchoutPlayerControllerBlockState, PunchoutGameActorBlockState);
CLASS(PunchoutPlayerControllerDuckState, PunchoutGameActorDuckState);
CLASS(PunchoutPlayerControllerPunchState, PunchoutGameActorBasicAttackState);
CLASS(PunchoutPlayerControllerSuperState, PunchoutGameActorBasicAttackState);
CLASS(PunchoutPlayerControllerExhaustState, PunchoutGameActorState);
CLASS(PunchoutPlayerControllerWinState, PunchoutGameActorState);

// --- Evading ---

void PunchoutPlayerControllerDodgeState::Start() {
    PunchoutGameActorDodgeState::Start();
    const float sway = ActorPlayer()->DodgeCameraSway;
    // Follows the base class's fixed 0.7 with the boxer's own sway; left is negative.
    Actor->MoveCamera({IsLeft ? -sway : sway, 0}, 0.15f);
}
void PunchoutPlayerControllerDodgeState::OnFrame(int currentFrame) {
    if (currentFrame == 3) Actor->MoveCamera({}, 0.25f);
}
void PunchoutPlayerControllerDodgeState::Stop() {
    PunchoutGameActorDodgeState::Stop();
    Actor->MoveCamera({}, 0.15f);
}

void PunchoutPlayerControllerDuckState::Start() {
    PunchoutGameActorDuckState::Start();
    Actor->MoveCamera({0, -ActorPlayer()->DuckCameraSway}, 0.2f);
}
void PunchoutPlayerControllerDuckState::Stop() {
    PunchoutGameActorDuckState::Stop();
    Actor->MoveCamera({}, 0.2f);
}

void PunchoutPlayerControllerBlockState::Bonk() {
    PunchoutPlayerController* player = ActorPlayer();
    player->SetVfxIsAboveCharacter(false);
    player->Play("block_hit");
    StickyFrictionManager::Instance()->RegisterCustomStickyFriction(player->BlockStickyFriction, 0, false);
    player->aiAnimator()->PlayVfx("block_ss");
    VibrateLightly();
    // A combo passes this mark to its current move in Update and can't be hit while it is set.
    if (PunchoutGameActorState* attack = player->Opponent->State()) attack->WasBlocked = true;
}
void PunchoutPlayerControllerBlockState::OnHit(bool& preventDamage, bool isLeft, int starsUsed) {
    ActorPlayer()->SetVfxIsAboveCharacter(false);
    ActorPlayer()->EffectAnimator()->PlayUntilFinished("block_break");
}

// --- Punch ---

int PunchoutPlayerControllerPunchState::RealFrame() const { return Actor->CurrentFrame() + (m_missed ? 1 : 0); }

void PunchoutPlayerControllerPunchState::Start() {
    PunchoutGameActorBasicAttackState::Start();
    Actor->MoveCamera({0, ActorPlayer()->PunchCameraSway}, 0.04f);
}
void PunchoutPlayerControllerPunchState::OnFrame(int currentFrame) {
    // Comes first, since it can set m_missed, which the next line reads.
    PunchoutGameActorBasicAttackState::OnFrame(currentFrame);
    // The miss clip is one frame behind the punch, as in RealFrame: its frame 1 stands for frame
    // 2.
    if (currentFrame == (m_missed ? 1 : 2)) Actor->MoveCamera({}, 0.12f);
}
void PunchoutPlayerControllerPunchState::Stop() {
    PunchoutGameActorBasicAttackState::Stop();
    Actor->MoveCamera({}, 0.08f);
}

bool PunchoutPlayerControllerPunchState::CanHitOpponent(PunchoutGameActorState* state) {
    // A miss starts another clip, which may pass the damage frame again; the punch gets one try.
    if (m_missed) return false;
    const bool isHittable = !state || (!As<PunchoutGameActorBlockState>(state) && state->CanBeHit(IsLeft));
    if (PunchoutController::InTutorial) {
        // Lessons cost no breath, and m_missed is set even for a punch that lands, so that it is
        // tested once.
        ActorPlayer()->CurrentExhaust = 0;
        m_missed = true;
        return isHittable;
    }
    if (!isHittable) return Miss();
    Land();
    return true;
}

void PunchoutPlayerControllerPunchState::Land() {
    PunchoutPlayerController* player = ActorPlayer();
    player->CurrentExhaust = 0;
    // The answer is still yes and the opponent is hit, though the boxer plays a far miss and the
    // mark bars a second try.
    if (As<PunchoutAIActorThrowAmmoState>(player->Opponent->State())) {
        m_missed = true;
        player->Play("punch_miss_far", IsLeft);
        player->Opponent->aiAnimator()->PlayVfx("normal_hit");
    }
    if (player->IsSlinger()) player->aiAnimator()->PlayVfx(IsLeft ? "shoot_left" : "shoot_right");
}

// Costs one unit of breath near or far; the distance decides between an alert above him and a puff
// at the fist.
bool PunchoutPlayerControllerPunchState::Miss() {
    PunchoutPlayerController* player = ActorPlayer();
    m_missed = true;
    player->CurrentExhaust += 1;
    const Vector2 place = player->transform()->Position();
    if (player->Opponent->IsFarAway()) {
        player->Play("punch_miss_far", IsLeft);
        player->aiAnimator()->PlayVfx("miss_alert", {}, {}, place + Vector2(0.0625f, 4.25f));
        return false;
    }
    constexpr int kBullet = 4, kRobot = 5;
    player->Play("punch_miss", IsLeft);
    // With the boxer at x 10, a left miss puffs at 9.8125 and a right one at 10.3125.
    Vector2 fist(IsLeft ? -0.1875f : 0.3125f, player->PlayerID() == kRobot ? 4.6875f : 4.375f);
    if (player->PlayerID() == kBullet) fist = {0.0625f, 4.375f};
    player->Opponent->aiAnimator()->PlayVfx("block_poof", {}, {}, place + fist);
    VibrateLightly();
    if (player->IsSlinger()) player->aiAnimator()->PlayVfx(IsLeft ? "shoot_left_miss" : "shoot_right_miss");
    return false;
}

// --- Super punch ---

void PunchoutPlayerControllerSuperState::Start() {
    PunchoutGameActorBasicAttackState::Start();
    // Asked while m_isFinal is still false, since that flag would make CanHitOpponent agree at
    // once.
    if (WillEndTheMatch()) {
        Actor->Play("super_final", IsLeft);
        m_isFinal = true;
    }
    HoldRat(true);
    Actor->MoveCamera({0, -ActorPlayer()->SuperBackCameraSway}, 0.5f);
}

bool PunchoutPlayerControllerSuperState::WillEndTheMatch() {
    const auto* rat = As<PunchoutAIActor>(Actor->Opponent.Get());
    constexpr int kLastPhase = 2;
    if (rat->Phase != kLastPhase) return false;
    // CanHitOpponent writes CurrentExhaust, so the value is put back: from 1.5 it would become 2.5
    // far away and 0 nearby.
    const float exhaust = ActorPlayer()->CurrentExhaust;  // it only looks ahead
    const bool canHit = CanHitOpponent(rat->State());
    ActorPlayer()->CurrentExhaust = exhaust;
    return canHit && (rat->Health <= Damage() || rat->ShouldInstantKO(m_starsUsed));
}

void PunchoutPlayerControllerSuperState::OnFrame(int currentFrame) {
    if (currentFrame == DamageFrame()) {
        // Let go first, so that the rat can move when the hit arrives.
        HoldRat(false);
        // The base OnFrame isn't used, as it would pass 0 stars.
        if (CanHitOpponent(Actor->Opponent->State())) Actor->Opponent->Hit(false, Damage(), m_starsUsed, false);
        Actor->MoveCamera({0, ActorPlayer()->SuperForwardCameraSway}, 0.08f);
    }
    if (currentFrame == DamageFrame() + 1) Actor->MoveCamera({}, 0.5f);
}

// Distance alone saves the rat: the state passed in isn't looked at, so a guard doesn't help. A
// final blow was decided at the start and can't miss any more.
bool PunchoutPlayerControllerSuperState::CanHitOpponent(PunchoutGameActorState* state) {
    if (m_isFinal) return true;
    const bool isFarAway = Actor->Opponent->IsFarAway();
    ActorPlayer()->CurrentExhaust = isFarAway ? ActorPlayer()->CurrentExhaust + 1 : 0;
    return !isFarAway;
}

void PunchoutPlayerControllerSuperState::Stop() {
    PunchoutGameActorBasicAttackState::Stop();
    Actor->MoveCamera({}, 0.16f);
    // A punch cut short before its damage frame leaves the rat paused, and nothing later in this
    // state would let him go.
    if (Actor->Opponent->spriteAnimator()->Paused()) HoldRat(false);
}

// The rat stands still, with all its parts, while the fist comes.
void PunchoutPlayerControllerSuperState::HoldRat(bool isHeld) const {
    for (AIAnimator* part = Actor->Opponent->aiAnimator(); part; part = part->ChildAnimator)
        if (isHeld)
            part->spriteAnimator()->Pause();
        else
            part->spriteAnimator()->Resume();
}

// --- Out of breath ---

void PunchoutPlayerControllerExhaustState::Start() {
    PunchoutGameActorState::Start();
    if (m_overrideExhaustTime) Actor->aiAnimator()->PlayForDurationOrUntilFinished("exhaust", *m_overrideExhaustTime);
}
void PunchoutPlayerControllerExhaustState::OnFrame(int currentFrame) {
    constexpr int kExhaustCycles = 3;
    const spkSpriteAnimationClip* clip = Actor->spriteAnimator()->currentClip;
    // With a set time the passes aren't counted. Otherwise the last frame marks a pass, such as
    // frame 3 in a clip of 4, and the third pass ends the rest.
    if (m_overrideExhaustTime || !clip || currentFrame + 1 != static_cast<int>(clip->frames.size())) return;
    if (++m_cycles < kExhaustCycles) return;
    Actor->aiAnimator()->EndAnimationIf("exhaust");
    IsDone = true;
}
void PunchoutPlayerControllerExhaustState::Stop() {
    PunchoutGameActorState::Stop();
    // Without this, UpdateState could find the limit still reached and start another rest.
    ActorPlayer()->CurrentExhaust = 0;
}

void PunchoutPlayerControllerWinState::Start() {
    PunchoutGameActorState::Start();
    Actor->aiAnimator()->PlayUntilCancelled("win");
    if (AIAnimator* partner = ActorPlayer()->CoopAnimator) partner->PlayUntilCancelled("win");
}
