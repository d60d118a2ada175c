#include "app/ProcedureOfflineContinue.h"

CLASS(ProcedureOfflineContinue, ProcedureCoreBase);

void ProcedureOfflineContinue::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) { NotBuiltYet(); }
void ProcedureOfflineContinue::OnLeave(Fsm<ProcedureComponent>* fsm) { NotBuiltYet(); }
void ProcedureOfflineContinue::ChangeNextProcedure() { NotBuiltYet(); }
