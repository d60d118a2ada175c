#include "app/ProcedureComponent.h"

CLASS(ProcedureComponent, ComponentBase, m_StartProcedure);

void ProcedureComponent::OnUpdate(float deltaTime, float realDeltaTime) {
    if (m_fsm) m_fsm->Update(deltaTime, realDeltaTime);
}

void ProcedureComponent::OnStart() { NotBuiltYet(); }
