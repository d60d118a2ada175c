#include "app/ProcedureLogin.h"

CLASS(ProcedureLogin, ProcedureCoreBase);

void ProcedureLogin::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) { NotBuiltYet(); }
void ProcedureLogin::OnLoginClick() { NotBuiltYet(); }
void ProcedureLogin::OnGuestClick() { NotBuiltYet(); }
void ProcedureLogin::OnLogoutClick() { NotBuiltYet(); }
