#include "app/ProcedureBeforeWirLogin.h"

CLASS(ProcedureBeforeWirLogin, ProcedureCoreBase);

void ProcedureBeforeWirLogin::OnUpdate(Fsm<ProcedureComponent>* fsm) { NotBuiltYet(); }
