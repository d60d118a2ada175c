#include "app/ProcedureCheckFriendRequest.h"

CLASS(ProcedureCheckFriendRequest, ProcedureCoreBase);

void ProcedureCheckFriendRequest::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) { NotBuiltYet(); }
void ProcedureCheckFriendRequest::OnUpdate(Fsm<ProcedureComponent>* fsm) { NotBuiltYet(); }
void ProcedureCheckFriendRequest::CompleteHandle() { NotBuiltYet(); }
