#include "app/ProcedureLaunch.h"

CLASS(ProcedureLaunch, ProcedureCoreBase);

void ProcedureLaunch::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) { NotBuiltYet(); }
void ProcedureLaunch::OnUpdate(Fsm<ProcedureComponent>* fsm) { NotBuiltYet(); }
