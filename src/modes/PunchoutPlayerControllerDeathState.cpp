#include "modes/PunchoutPlayerControllerDeathState.h"

#include "actors/AIAnimator.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutPlayerController.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"

CLASS(PunchoutPlayerControllerDeathState, PunchoutGameActorState);

static bool HasPartner() { return GameNetPortal::IsMultiplayerMode() && !GameNetPortal::IsNet_1_Player_Game(); }

static void TellPartner(bool isStart) {
    PlayerStateNbe* state = HasPartner() ? PunchoutGameActor::NetState() : nullptr;
    if (state) state->SendMouseFailAniSync(isStart);
}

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
    TellPartner(true);
}

void PunchoutPlayerControllerDeathState::Update() {
    const float waitingTime = GameNetPortal::IsNet_2_Player_Game() ? 6 : 3;
    if (m_hasEnded) return;
    m_timer += Time::UnscaledDeltaTime();
    constexpr float kSlowTime = 2;
    if (m_timer > kSlowTime)
        OrvikTime::SetTimeScaleMultiplier(Mathf::Lerp(0.25f, 1, m_timer - kSlowTime), Actor->gameObject());
    if (m_timer >= waitingTime) End();
}

void PunchoutPlayerControllerDeathState::End() {
    m_hasEnded = true;
    OrvikTime::ClearMultiplier(Actor->gameObject());
    if (HasPartner()) {
        Actor->aiAnimator()->StopVfx("death");
        if (PlayerStateNbe* state = PunchoutGameActor::NetState())
            state->SendFailChangePlayerSync(Actor->Opponent->Health);
    } else if (PunchoutController* match = PunchoutController::Instance()) {
        match->DoLoseFade(false);
    }
}

void PunchoutPlayerControllerDeathState::Stop() {
    PunchoutGameActorState::Stop();
    Actor->aiAnimator()->StopVfx("death");
    OrvikTime::ClearMultiplier(Actor->gameObject());
    ActorPlayer()->SetVfxIsAboveCharacter(false);
    TellPartner(false);
}
