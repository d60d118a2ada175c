/*
 * Gives the procedures their common start: the machine's owner is remembered on init and again on
 * entry, and each entry is logged under the subclass's Name.
 */
#include "app/ProcedureCoreBase.h"

#include "app/ProcedureComponent.h"

CLASS(ProcedureCoreBase, Object);

void ProcedureCoreBase::OnInit(Fsm<ProcedureComponent>* fsm) { m_owner = fsm->Owner(); }

void ProcedureCoreBase::OnEnter(Fsm<ProcedureComponent>* fsm, Object*) {
    m_owner = fsm->Owner();
    LogInfo("进入 => " + Name());
}

void ProcedureCoreBase::LogInfo(const std::string& msg) { Log::Message("<color=green>{0}</color>", msg); }
