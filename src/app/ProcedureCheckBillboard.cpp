#include "app/ProcedureCheckBillboard.h"

CLASS(ProcedureCheckBillboard, ProcedureCoreBase);

void ProcedureCheckBillboard::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) { NotBuiltYet(); }
