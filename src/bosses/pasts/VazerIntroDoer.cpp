/*
 * Turns the boss to face down and locks it so when a player walks in, then frees it and ends its
 * animation with the intro.
 */
#include "bosses/pasts/VazerIntroDoer.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "bosses/common/BossScenes.h"

CLASS(VazerIntroDoer, SpecificIntroDoer);

void VazerIntroDoer::PlayerWalkedIn(PlayerController*, Animators&) {
    constexpr float kDown = -90;
    aiAnimator()->LockFacingDirection = true;
    aiAnimator()->SetFacingDirection(kDown);
    LetTorchesPass(aiActor()->parentRoom);
}

void VazerIntroDoer::EndIntro() {
    aiAnimator()->LockFacingDirection = false;
    aiAnimator()->EndAnimation();
}
