/*
 * Runs the moves common to both boxers: a blow that is tested on one frame, a chain of moves, and
 * two evasions that shift the camera and bring it back. The chain drives its moves itself and
 * passes start, update, hits and blocks on to the current one.
 */
#include "modes/PunchoutGameActorStates.h"

#include "modes/PunchoutGameActor.h"

CLASS(PunchoutGameActorBasicAttackState, PunchoutGameActorState);
CLASS(PunchoutGameActorBasicComboState, PunchoutGameActorState);
CLASS(PunchoutGameActorBlockState, PunchoutGameActorState);
CLASS(PunchoutGameActorDodgeState, PunchoutGameActorState);
CLASS(PunchoutGameActorDuckState, PunchoutGameActorState);
CLASS(PunchoutGameActorHitState, PunchoutGameActorState);

void PunchoutGameActorBasicAttackState::OnFrame(int currentFrame) {
    // The order matters: CanHitOpponent may show a miss, so it must not be asked on other frames.
    if (currentFrame != DamageFrame() || !CanHitOpponent(Actor->Opponent->State())) return;
    Actor->Opponent->Hit(IsLeft, Damage(), 0, false);
}

// --- Combo ---

void PunchoutGameActorBasicComboState::Start() {
    // The chain needs at least one move here, and each gets its boxer before it starts.
    CurrentState()->Actor = Actor;
    CurrentState()->Start();
}

void PunchoutGameActorBasicComboState::Update() {
    CurrentState()->Update();
    CurrentState()->WasBlocked = WasBlocked;
    if (!CurrentState()->IsDone) return;
    CurrentState()->Stop();
    ++m_index;
    if (!HasState() || Actor->Opponent->IsDead()) {
        IsDone = true;
        return;
    }
    Start();
    WasBlocked = false;
}

void PunchoutGameActorBasicComboState::OnHit(bool& preventDamage, bool isLeft, int starsUsed) {
    if (HasState()) CurrentState()->OnHit(preventDamage, isLeft, starsUsed);
}

bool PunchoutGameActorBasicComboState::CanBeHit(bool isLeft) {
    // Past the last move he is open; before that, a chain that was blocked can't be hit.
    return !HasState() || (!WasBlocked && CurrentState()->CanBeHit(isLeft));
}

// --- Evading ---

void PunchoutGameActorDodgeState::Start() {
    PunchoutGameActorState::Start();
    Actor->MoveCamera({IsLeft ? -0.7f : 0.7f, 0}, 0.15f);
}
void PunchoutGameActorDodgeState::Stop() {
    PunchoutGameActorState::Stop();
    Actor->MoveCamera({}, 0.25f);
}

void PunchoutGameActorDuckState::Start() {
    PunchoutGameActorState::Start();
    Actor->MoveCamera({0, -0.4f}, 0.2f);
}
void PunchoutGameActorDuckState::Stop() {
    PunchoutGameActorState::Stop();
    Actor->MoveCamera({}, 0.2f);
}
