#include "app/ProcedureModeSelect.h"

CLASS(ProcedureModeSelect, ProcedureCoreBase);

void ProcedureModeSelect::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) { NotBuiltYet(); }
void ProcedureModeSelect::OnLeave(Fsm<ProcedureComponent>* fsm) { NotBuiltYet(); }
void ProcedureModeSelect::EnterGame() { NotBuiltYet(); }
