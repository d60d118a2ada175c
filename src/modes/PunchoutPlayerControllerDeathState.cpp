/*
 * Plays the knockout and decides what follows it. Start lays the boxer down, Update counts real
 * seconds and brings slowed time back, and End hands the fight over or begins the fade of a lost
 * one. The state never marks itself done, so he lies there until another state replaces it. The
 * event s_fall carries the start and end of the fall, so that it can be shown for a partner too.
 */
#include "modes/PunchoutPlayerControllerStates.h"

#include "actors/AIAnimator.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutPlayerController.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"

CLASS(PunchoutPlayerControllerDeathState, PunchoutGameActorState);

static bool HasPartner() { return GameNetPortal::IsMultiplayerMode() && !GameNetPortal::IsNet_1_Player_Game(); }

static const PlayerEvent<bool> s_fall({3048170809, 1947578601}, [](bool isStart) {
    const PunchoutController* match = PunchoutController::Instance();
    PunchoutPlayerController* boxer = match ? match->Player.Get() : nullptr;
    if (!boxer) return;
    boxer->SetVfxIsAboveCharacter(isStart);
    if (isStart) {
        boxer->aiAnimator()->PlayVfx("death");
        // The message tells start from end but not the side, so the facing is fixed.
        boxer->aiAnimator()->SetFacingDirection(0);
        boxer->aiAnimator()->PlayUntilCancelled("die");
        boxer->Health = 0;
        boxer->UpdateHPBar();
    } else {
        boxer->aiAnimator()->StopVfx("death");
        OrvikTime::ClearMultiplier(boxer->gameObject());
    }
});

void PunchoutPlayerControllerDeathState::Start() {
    PunchoutGameActorState::Start();
    AIAnimator* animator = Actor->aiAnimator();
    animator->PlayVfx("death");
    animator->SetFacingDirection(IsLeft ? 180 : 0);
    ActorPlayer()->SetVfxIsAboveCharacter(true);
    animator->PlayUntilCancelled("die");
    if (!HasPartner()) return;
    Actor->Health = 0;
    ActorPlayer()->UpdateHPBar();
    s_fall.Tell(true);
}

void PunchoutPlayerControllerDeathState::Update() {
    const float waitingTime = GameNetPortal::IsNet_2_Player_Game() ? 6 : 3;
    if (m_hasEnded) return;
    // Unscaled, or slowed time would stretch the wait: 3 seconds at 0.25 would take 12.
    m_timer += Time::UnscaledDeltaTime();
    constexpr float kSlowTime = 2;
    // Between 2 and 3 seconds the speed climbs: at 2.5 it is 0.625.
    if (m_timer > kSlowTime)
        OrvikTime::SetTimeScaleMultiplier(Mathf::Lerp(0.25f, 1, m_timer - kSlowTime), Actor->gameObject());
    if (m_timer >= waitingTime) End();
}

void PunchoutPlayerControllerDeathState::End() {
    // Keeps Update from setting the multiplier again after it is cleared here.
    m_hasEnded = true;
    OrvikTime::ClearMultiplier(Actor->gameObject());
    if (HasPartner()) {
        Actor->aiAnimator()->StopVfx("death");
        PunchoutController::HandOver(*As<PunchoutAIActor>(Actor->Opponent.Get()));
    } else if (PunchoutController* match = PunchoutController::Instance()) {
        match->DoLoseFade(false);
    }
}

void PunchoutPlayerControllerDeathState::Stop() {
    PunchoutGameActorState::Stop();
    Actor->aiAnimator()->StopVfx("death");
    // Repeated here for a fall that is cut short before End.
    OrvikTime::ClearMultiplier(Actor->gameObject());
    ActorPlayer()->SetVfxIsAboveCharacter(false);
    s_fall.Tell(false);
}
