/*
 * Shows a short fall and then puts the boxer into a block; unlike the knockout it touches neither
 * health nor the match.
 */
#include "modes/PunchoutPlayerControllerStates.h"

#include "actors/AIAnimator.h"
#include "modes/PunchoutGameActorStates.h"
#include "modes/PunchoutPlayerController.h"

CLASS(PunchoutPlayerControllerFakeDeathState, PunchoutGameActorState);

void PunchoutPlayerControllerFakeDeathState::Start() {
    PunchoutGameActorState::Start();
    Actor->aiAnimator()->PlayVfx("death");
    ActorPlayer()->SetVfxIsAboveCharacter(true);
    Actor->aiAnimator()->PlayUntilCancelled("die");
}

void PunchoutPlayerControllerFakeDeathState::Update() {
    // Real time, so that slowed time can't stretch the second.
    m_timer += Time::UnscaledDeltaTime();
    // This replaces the state, so nothing should follow it here.
    if (m_timer >= 1) Actor->SetState(New<PunchoutGameActorBlockState>());
}

void PunchoutPlayerControllerFakeDeathState::Stop() {
    PunchoutGameActorState::Stop();
    Actor->aiAnimator()->StopVfx("death");
    ActorPlayer()->SetVfxIsAboveCharacter(false);
}
