#include "app/ProcedureJoinInvite.h"

CLASS(ProcedureJoinInvite, ProcedureCoreBase);

void ProcedureJoinInvite::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) { NotBuiltYet(); }
void ProcedureJoinInvite::OnLeave(Fsm<ProcedureComponent>* fsm) { NotBuiltYet(); }
void ProcedureJoinInvite::EnterGame() { NotBuiltYet(); }
