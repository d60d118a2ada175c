#include "app/ProcedureGame.h"

CLASS(ProcedureGame, ProcedureCoreBase);

void ProcedureGame::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) { NotBuiltYet(); }
