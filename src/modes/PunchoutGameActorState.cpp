#include "modes/PunchoutGameActorState.h"

#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutPlayerController.h"

CLASS(PunchoutGameActorState, Object);

PunchoutPlayerController* PunchoutGameActorState::ActorPlayer() const {
    return dynamic_cast<PunchoutPlayerController*>(Actor.Get());
}
PunchoutAIActor* PunchoutGameActorState::ActorEnemy() const { return dynamic_cast<PunchoutAIActor*>(Actor.Get()); }
void PunchoutGameActorState::Start() { NotBuiltYet(); }
void PunchoutGameActorState::Update() { NotBuiltYet(); }
void PunchoutGameActorState::Stop() { NotBuiltYet(); }
