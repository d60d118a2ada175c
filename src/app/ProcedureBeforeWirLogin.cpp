/*
 * Checks IsOpenLoginFoyer at each update and changes to ProcedureLogin once it is set.
 */
#include "app/Procedures.h"

#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/ProcedureLogin.h"
#include "run/DataCenterComponent.h"

CLASS(ProcedureBeforeWirLogin, ProcedureCoreBase);

void ProcedureBeforeWirLogin::OnUpdate(Fsm<ProcedureComponent>* fsm) {
    if (GameEntry::DataCenter()->IsOpenLoginFoyer) fsm->ChangeState<ProcedureLogin>();
}
