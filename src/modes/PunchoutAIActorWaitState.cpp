/*
 * Ends the taunt together with the wait, so that "rat_taunt" does not play on.
 */
#include "modes/PunchoutAIActorReactions.h"

#include "actors/AIAnimator.h"
#include "modes/PunchoutGameActor.h"

CLASS(PunchoutAIActorWaitState, PunchoutGameActorState);

void PunchoutAIActorWaitState::Stop() {
    PunchoutGameActorState::Stop();
    Actor->aiAnimator()->EndAnimationIf("rat_taunt");
}
