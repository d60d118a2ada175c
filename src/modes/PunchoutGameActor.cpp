#include "modes/PunchoutGameActor.h"

#include "modes/PunchoutGameActorState.h"

CLASS(PunchoutGameActor, OrvikBehaviour, HealthBarUI, StarsUI, Opponent, Health);

void PunchoutGameActor::SetState(PunchoutGameActorState* value) {
    const Ref<PunchoutGameActorState> next = value;
    if (m_state) m_state->Stop();
    m_state = next;
    if (!next) return;
    next->Actor = this;
    next->Start();
}
void PunchoutGameActor::ManualUpdate() { NotBuiltYet(); }
void PunchoutGameActor::Play(const std::string& name) { NotBuiltYet(); }
void PunchoutGameActor::Play(const std::string& name, bool isLeft) { NotBuiltYet(); }
void PunchoutGameActor::PlayAniForNet(const std::string& name, float facingDirection) { NotBuiltYet(); }
