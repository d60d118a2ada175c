/*
 * Creates one object for each creatable class derived from ProcedureCoreBase, hands them to one
 * machine and starts it in the class that m_StartProcedure names. The machine is built only at the
 * end of a frame, so until then m_fsm is null and updates do nothing.
 */
#include "app/ProcedureComponent.h"

CLASS(ProcedureComponent, ComponentBase, m_StartProcedure);

void ProcedureComponent::OnUpdate(float deltaTime, float realDeltaTime) {
    if (m_fsm) m_fsm->Update(deltaTime, realDeltaTime);
}

void ProcedureComponent::OnStart() { StartRoutine(Begin()); }

// When the shell and everything else in the first scene has started.
Routine ProcedureComponent::Begin() {
    co_await FrameEnd();
    std::vector<Ref<IFsmState<ProcedureComponent>>> procedures;
    for (const ClassInfo* type : Classes::DerivedFrom(ClassInfoOf<ProcedureCoreBase>))
        if (type->create) procedures.push_back(As<ProcedureCoreBase>(NewByName(type->name)));
    m_fsm = New<::Fsm<ProcedureComponent>>(this, procedures, "Procedure");
    // Each OnInit runs before the first OnEnter, so ProcedureLogin hears the platform's callbacks
    // long before it is entered.
    for (const auto& procedure : procedures) procedure->OnInit(m_fsm);
    if (const ClassInfo* first = Classes::Find(m_StartProcedure))
        m_fsm->Start(*first);
    else
        Log::Error("There is no procedure '{0}' to begin with", m_StartProcedure);
}
